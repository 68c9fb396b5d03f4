import { readonly, ref } from 'vue'
import { usePageTimeout } from '@/composables'
import { getPictureUrl } from '@/config'
import { onHide, onUnload } from '@/navigation'
import { createLoopingSound, type Sound } from '@/platform/sound'
import { closePlayer } from '@/store/player'

/** The background music of the report. It ends the lesson that is playing, and pauses while the page is hidden. */
export function useMusic() {
  const runLater = usePageTimeout()
  const isPlaying = ref(true)
  let sound: Sound | undefined

  function play() {
    isPlaying.value = true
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
  runLater(500, () => {
    // The user may have switched the music off meanwhile.
    if (isPlaying.value) play()
  })
  onHide(pause)
  onUnload(() => sound?.release())

  return { isPlaying: readonly(isPlaying), play, pause, restart }
}
