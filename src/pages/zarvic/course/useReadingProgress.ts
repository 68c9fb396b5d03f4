import type { Ref } from 'vue'
import { onPageScroll } from '@/navigation'

/** The height of the footer, which covers the end of the text. */
const FOOTER_HEIGHT_PX = 88

interface ReadingProgressOptions {
  lessonElement: Readonly<Ref<HTMLElement | null>>
  /** The element at the end of the text. Missing for videos and for completed lessons, which aren't checked. */
  endMarker: Readonly<Ref<HTMLElement | null>>
  isLessonShown(): boolean
  /** Runs once, as soon as the end of the text is visible. */
  onEndReached(): void
}

/**
 * Finds out whether the student has read a text to its end. Checks this while the page scrolls. Call the returned
 * function when the height of the text may have changed, for example after an image has loaded.
 */
export function useReadingProgress({ lessonElement, endMarker, isLessonShown, onEndReached }: ReadingProgressOptions) {
  let hasReachedEnd = false

  function checkReadPosition() {
    if (hasReachedEnd || !isLessonShown() || !endMarker.value || hasLoadingImages()) return
    const visibleBottom = innerHeight - FOOTER_HEIGHT_PX
    hasReachedEnd = endMarker.value.getBoundingClientRect().top <= visibleBottom
    if (hasReachedEnd) onEndReached()
  }

  /** Whether images are still loading. They have no height until then, so the end of the text is still too far up. */
  function hasLoadingImages(): boolean {
    const images = lessonElement.value!.querySelectorAll<HTMLImageElement>('.rich img')
    return [...images].some((image) => !image.complete)
  }

  onPageScroll(checkReadPosition)
  return checkReadPosition
}
