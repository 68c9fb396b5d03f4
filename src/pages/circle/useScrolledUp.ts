import { readonly, shallowRef } from 'vue'
import { debounce } from '@/composables'
import { onPageScroll } from '@/navigation'

/** Within this distance from the top, the page counts as being at the top. */
const TOP_AREA_PX = 30

/** The user has stopped scrolling after this time without a scroll event. */
const SCROLL_END_MS = 100

/** How long the result stays true after the user has stopped scrolling. */
const RESET_DELAY_MS = 5000

/**
 * Returns whether to offer a button that leads back to the top: true for a few seconds after the user has scrolled up,
 * unless they have already reached the top.
 */
export function useScrolledUp() {
  const hasScrolledUp = shallowRef(false)
  /** Where the user began to scroll. Undefined while the user isn't scrolling. */
  let startTop: number | undefined

  const resetLater = debounce(() => {
    hasScrolledUp.value = false
  }, RESET_DELAY_MS)

  const updateAfterScrolling = debounce((scrolledFrom: number, scrolledTo: number) => {
    startTop = undefined
    const isAtTop = scrolledTo < TOP_AREA_PX
    // A single scroll event means that the page has jumped, for example because its list has become shorter.
    const hasJumped = scrolledTo === scrolledFrom
    if (isAtTop) hasScrolledUp.value = false
    else if (!hasJumped) hasScrolledUp.value = scrolledTo < scrolledFrom
    resetLater()
  }, SCROLL_END_MS)

  onPageScroll(({ scrollTop }) => {
    startTop ??= scrollTop
    resetLater.cancel() // Its time starts again when the user stops scrolling.
    updateAfterScrolling(startTop, scrollTop)
  })

  return readonly(hasScrolledUp)
}
