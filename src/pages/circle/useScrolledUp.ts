import { readonly, shallowRef } from 'vue'
import { debounce } from '@/composables'
import { onPageScroll } from '@/navigation'

/** Closer to the top than this, the page counts as being at the top. */
const TOP_AREA_PX = 30
/** The user has stopped scrolling after this time without a scroll event. */
const SCROLL_END_MS = 100
const RESET_DELAY_MS = 5000

/**
 * Becomes true for a few seconds after the user has scrolled up, when a button that leads to the top is useful. It
 * stays false if the user has already arrived there.
 */
export function useScrolledUp() {
  const hasScrolledUp = shallowRef(false)
  /** The position where the user began to scroll. Missing while the user doesn't scroll. */
  let startTop: number | undefined

  const resetLater = debounce(() => {
    hasScrolledUp.value = false
  }, RESET_DELAY_MS)

  const onScrollEnd = debounce((endTop: number) => {
    const distance = endTop - (startTop ?? endTop)
    startTop = undefined
    const isAtTop = endTop < TOP_AREA_PX
    if (isAtTop || distance > 0) hasScrolledUp.value = false
    else if (distance < 0) hasScrolledUp.value = true
    resetLater()
  }, SCROLL_END_MS)

  onPageScroll(({ scrollTop }) => {
    startTop ??= scrollTop
    resetLater.cancel()
    onScrollEnd(scrollTop)
  })

  return readonly(hasScrolledUp)
}
