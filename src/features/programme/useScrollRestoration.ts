import { watch } from 'vue'
import { onPageScroll, scrollPageTo, usePage } from '@/navigation'

/**
 * For pages that temporarily lose their content, for example because the login has ended. When the content is back, the
 * page scrolls to where it was before. Call the returned function when other content is loaded, which starts at the
 * top.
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
