import { readonly, ref } from 'vue'
import { usePageTimeout } from '@/composables'
import { getPictureUrl } from '@/config'
import { onHide, onUnload } from '@/navigation'
import { createLoopingSound, type Sound } from '@/platform/sound'
import { closePlayer } from '@/store/player'

/** The music starts when the page has appeared. */
const START_DELAY_MS = 500

/**
 * The background music of the yearly report. It pauses when the page is hidden. After that, it stays off until the user
 * switches it on, opens the report or starts it again.
 */
export function useMusic() {
  const runLater = usePageTimeout()
  /** Whether the music is switched on. Already true before it starts, so that the user can switch it off in time. */
  const isOn = ref(true)
  let sound: Sound | undefined

  function play() {
    isOn.value = true
    // The phone may also pause the sound, for example during a call. `pause` then updates the music button.
    sound ??= createLoopingSound(getPictureUrl('/static/annual/annual_audio_2023.mp3'), pause)
    sound.play()
  }
  function pause() {
    isOn.value = false
    sound?.pause()
  }
  function toggle() {
    if (isOn.value) pause()
    else play()
  }
  function restart() {
    sound?.rewind()
    play()
  }

  closePlayer() // Without this, the user's lesson and the music would play at the same time.
  runLater(START_DELAY_MS, () => {
    if (isOn.value) play()
  })
  onHide(pause)
  onUnload(() => sound?.release())

  return { isOn: readonly(isOn), play, toggle, restart }
}
