import { watch } from 'vue'
import { onPageScroll, scrollPageTo, usePage } from '@/navigation'

/**
 * Some pages lose their content for a while, for example when the login ends. Once such a page has content again, this
 * scrolls to where it was before. Returns a function that forgets the position, for when other content is loaded.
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
    { flush: 'post' },
  )
  return function forgetPosition() {
    lastPosition = 0
  }
}
