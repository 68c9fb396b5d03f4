import { onScopeDispose, watch, type Ref } from 'vue'
import { onHide, onUnload, topPage } from '@/navigation'
import { onPlayerStart, pause as pauseAudioPlayer } from '@/store/player'

/** Pauses the videos and audio in `container` when the user leaves the page, and when anything else starts to play. */
export function usePausedMedia(container: Readonly<Ref<HTMLElement | null>>) {
  const pauseMedia = (selector?: string) => findMedia(container.value, selector).forEach((media) => media.pause())

  // When the user opens another page.
  watch(topPage, () => pauseMedia())
  // Only videos, because this also runs when the app goes to the background, where audio may continue.
  onHide(() => pauseMedia('video'))
  // When the page closes. It stays in the document until it has slid out.
  onUnload(() => pauseMedia())
  // When the app's own audio player starts.
  onPlayerStart(() => pauseMedia())

  /**
   * Pauses all other videos and audio when one starts, in this container or elsewhere, because only one may play at a
   * time.
   */
  function pauseOtherMedia({ target: startedMedia }: Event) {
    const hasStartedHere = Boolean(container.value?.contains(startedMedia as Node))
    if (hasStartedHere) pauseAudioPlayer()
    // Media outside the container may not listen for others, so they are paused here, too.
    const mediaToPause = findMedia(hasStartedHere ? document : container.value)
    for (const media of mediaToPause) {
      if (media !== startedMedia) media.pause()
    }
  }
  // `play` events don't bubble, so the document only receives them in the capture phase.
  document.addEventListener('play', pauseOtherMedia, { capture: true })
  onScopeDispose(() => document.removeEventListener('play', pauseOtherMedia, { capture: true }))
}

function findMedia(parent: ParentNode | null, selector = 'video, audio') {
  if (!parent) return []
  return [...parent.querySelectorAll<HTMLMediaElement>(selector)]
}
