import { readonly, ref } from 'vue'
import { picture } from '@/config'
import { useLater } from '@/habits'
import { onHide, onUnload } from '@/navigation'
import { openLoop, type Sound } from '@/platform/sound'
import { closePlayer } from '@/store/player'

/** The report's music. It takes the place of whatever lesson is playing, and rests while the page is out of sight. */
export function useMusic() {
  const later = useLater()
  const playing = ref(true)
  let sound: Sound | undefined

  function play() {
    playing.value = true
    sound ??= openLoop(picture('/static/annual/annual_audio_2023.mp3'), pause)
    sound.play()
  }
  function pause() {
    playing.value = false
    sound?.pause()
  }
  function restart() {
    sound?.rewind()
    play()
  }

  closePlayer()
  later(500, () => playing.value && play())
  onHide(pause)
  onUnload(() => sound?.release())
  return { playing: readonly(playing), play, pause, restart }
}
