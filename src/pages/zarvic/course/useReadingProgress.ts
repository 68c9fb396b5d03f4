import type { Ref } from 'vue'
import { onPageScroll } from '@/navigation'

/** The height of the footer, which covers the end of the text. */
const FOOTER_HEIGHT_PX = 88

interface ReadingProgressOptions {
  lessonElement: Readonly<Ref<HTMLElement | null>>
  /** The element at the end of the text. */
  endMarker: Readonly<Ref<HTMLElement | null>>
  isLessonShown(): boolean
  /** Set to true as soon as the end of the text is visible. */
  hasReachedEnd: Ref<boolean>
}

/**
 * Finds out whether the student has read a text to its end. Checks this while the page scrolls. Call the returned
 * function when the height of the text may have changed, for example after an image has loaded.
 */
export function useReadingProgress({ lessonElement, endMarker, isLessonShown, hasReachedEnd }: ReadingProgressOptions) {
  function checkReadPosition() {
    if (!isLessonShown() || hasReachedEnd.value || !endMarker.value || hasLoadingImages()) return
    hasReachedEnd.value = endMarker.value.getBoundingClientRect().top <= innerHeight - FOOTER_HEIGHT_PX
  }

  /** Images have no height until they are loaded, so the end of the text is still too far up. */
  function hasLoadingImages(): boolean {
    const images = lessonElement.value!.querySelectorAll<HTMLImageElement>('.rich img')
    return [...images].some((image) => !image.complete)
  }

  onPageScroll(checkReadPosition)
  return checkReadPosition
}
