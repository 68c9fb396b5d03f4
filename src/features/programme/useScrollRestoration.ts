import { watch } from 'vue'
import { onPageScroll, scrollPageTo, usePage } from '@/navigation'

/**
 * Scrolls a page back to where it was after it has temporarily lost its content, for example because the login had
 * ended. Call the returned function when other content is loaded, which starts at the top.
 */
export function useScrollRestoration(hasContent: () => boolean): () => void {
  const page = usePage()
  let lastPosition = 0
  onPageScroll(({ scrollTop }) => {
    if (hasContent() && page.view.isVisible) lastPosition = scrollTop
  })
  watch(
    hasContent,
    (hasContentNow) => {
      if (hasContentNow) scrollPageTo(page, lastPosition, false)
    },
    { flush: 'post' }, // The page can only scroll this far once the content is rendered.
  )
  return function forgetPosition() {
    lastPosition = 0
  }
}
