import { onScopeDispose } from 'vue'
import { onPageScroll, onShow, topPage, usePage } from '@/navigation'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { player } from '@/store/player'

/**
 * Collapses the mini player while the user scrolls down the page or types, so that it covers nothing, and expands it
 * when they scroll up. While it is collapsed, the mini player is invisible.
 */
export function useAutoCollapse() {
  const page = usePage()
  function expand() {
    player.collapsed = false
  }
  onShow(expand)
  // A mini player that is rendered after the page's content has loaded misses the first `onShow`.
  if (page.view.isVisible) expand()

  // By then, the user may also have scrolled already.
  onPageScroll(useCollapseOnScroll(page.scroller?.scrollTop))
  useCollapseOnSwipe()

  const stopListening = onKeyboardHeightChange((height) => {
    const isKeyboardOpen = height > 0
    if (topPage.value === page) player.collapsed = isKeyboardOpen
  })
  onScopeDispose(stopListening)
}

/** After a pause of this length, the scrolling counts as finished. */
export const SCROLL_END_MS = 100

/**
 * Returns a listener for the scroll events of one element: the page, or a list that scrolls by itself. The listener
 * collapses the mini player when the user has scrolled down, and expands it when they have scrolled up. `scrollTop` is
 * the element's present position.
 */
export function useCollapseOnScroll(scrollTop = 0) {
  const page = usePage()
  /** Where the user has begun to scroll. Undefined while they don't. */
  let startScrollTop: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function handleScrollEnd(distance: number) {
    startScrollTop = undefined
    const hasUserLeft = topPage.value !== page
    if (!player.item || hasUserLeft || distance === 0) return
    player.collapsed = distance > 0
  }

  return (scrolled: { scrollTop: number }) => {
    // The first event comes when the element has already moved, so the user has begun at the previous position.
    startScrollTop ??= scrollTop
    scrollTop = scrolled.scrollTop
    const distance = scrollTop - startScrollTop
    clearTimeout(timer)
    timer = setTimeout(() => handleScrollEnd(distance), SCROLL_END_MS)
  }
}

const MIN_SWIPE_PX = 30

/**
 * Collapses the mini player when the user swipes up on the page, and expands it when they swipe down. For pages that are
 * too short to scroll, and so send no scroll events.
 */
function useCollapseOnSwipe() {
  const page = usePage()
  /** Undefined if the touch began elsewhere, such as on the mini player or on another page. */
  let start: Touch | undefined
  function handleTouchStart({ target, changedTouches }: TouchEvent) {
    start = page.scroller?.contains(target as Node) ? changedTouches[0] : undefined
  }
  function handleTouchEnd({ changedTouches }: TouchEvent) {
    if (!start || !player.item) return
    const end = changedTouches[0]
    const deltaX = end.clientX - start.clientX
    const deltaY = end.clientY - start.clientY
    const isVerticalSwipe = Math.abs(deltaY) > Math.max(MIN_SWIPE_PX, Math.abs(deltaX))
    if (isVerticalSwipe) player.collapsed = deltaY < 0
  }

  const abortController = new AbortController()
  const options = { passive: true, signal: abortController.signal }
  window.addEventListener('touchstart', handleTouchStart, options)
  window.addEventListener('touchend', handleTouchEnd, options)
  onScopeDispose(() => abortController.abort())
}
