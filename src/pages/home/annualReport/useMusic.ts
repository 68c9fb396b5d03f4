import { readonly, ref } from 'vue'
import { usePageTimeout } from '@/composables'
import { getPictureUrl } from '@/config'
import { onHide, onUnload } from '@/navigation'
import { createLoopingSound, type Sound } from '@/platform/sound'
import { closePlayer } from '@/store/player'

/** The music starts when the page has appeared. */
const START_DELAY_MS = 500

/**
 * The background music of the yearly report. It closes the player with the user's lesson, and pauses when the page is
 * hidden.
 */
export function useMusic() {
  const runLater = usePageTimeout()
  /** Already true before the music starts, so that the user can switch it off in time. */
  const isPlaying = ref(true)
  let sound: Sound | undefined

  function play() {
    isPlaying.value = true
    // The phone may also pause the sound, for example during a call. `pause` then updates the music button.
    sound ??= createLoopingSound(getPictureUrl('/static/annual/annual_audio_2023.mp3'), pause)
    sound.play()
  }
  function pause() {
    isPlaying.value = false
    sound?.pause()
  }
  function restart() {
    sound?.rewind()
    play()
  }

  closePlayer()
  runLater(START_DELAY_MS, () => {
    if (isPlaying.value) play()
  })
  onHide(pause)
  onUnload(() => sound?.release())

  return { isPlaying: readonly(isPlaying), play, pause, restart }
}
