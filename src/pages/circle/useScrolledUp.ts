import { readonly, shallowRef } from 'vue'
import { debounce } from '@/composables'
import { onPageScroll } from '@/navigation'

/** Closer to the top than this, the page counts as being at the top. */
const TOP_AREA_PX = 30
/** The user has stopped scrolling after this time without a scroll event. */
const SCROLL_END_MS = 100
const RESET_DELAY_MS = 5000

/** Becomes true for a few seconds after the user has scrolled up. It stays false if that has brought them to the top. */
export function useScrolledUp() {
  const hasScrolledUp = shallowRef(false)
  /** Where the user began to scroll. */
  let startTop: number | undefined

  const resetWhenIdle = debounce(() => {
    hasScrolledUp.value = false
  }, RESET_DELAY_MS)
  const onScrollEnd = debounce((scrollTop: number) => {
    const previousTop = startTop ?? scrollTop
    startTop = undefined
    if (scrollTop < TOP_AREA_PX || previousTop < scrollTop) hasScrolledUp.value = false
    else if (previousTop > scrollTop) hasScrolledUp.value = true
    resetWhenIdle()
  }, SCROLL_END_MS)
  onPageScroll(({ scrollTop }) => {
    startTop ??= scrollTop
    resetWhenIdle.cancel()
    onScrollEnd(scrollTop)
  })

  return readonly(hasScrolledUp)
}
