import { onScopeDispose } from 'vue'
import { onPageScroll, onShow, topPage, usePage, type Page } from '@/navigation'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { player } from '@/store/player'

/**
 * Collapses the mini player while the user scrolls down the page or types, so that it covers nothing, and expands it
 * when they scroll up. While it is collapsed, the mini player is invisible.
 */
export function useAutoCollapse() {
  const page = usePage()
  onPageScroll(createCollapsingScrollListener())
  collapseOrExpandOnSwipe(page)

  function expand() {
    player.collapsed = false
  }
  onShow(expand)
  // A mini player that is rendered after the page's content has loaded misses the first `onShow`.
  if (page.view.isVisible) expand()

  const stopListening = onKeyboardHeightChange((height) => {
    const isKeyboardOpen = height > 0
    if (topPage.value === page) player.collapsed = isKeyboardOpen
  })
  onScopeDispose(stopListening)
}

const SCROLL_END_MS = 100

/**
 * Returns a listener for the scroll events of one element: the page, or a list that scrolls by itself. The listener
 * collapses the mini player when the user has scrolled down, and expands it when they have scrolled up.
 */
export function createCollapsingScrollListener() {
  const page = usePage()
  let scrollTop = 0
  let startScrollTop: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function handleScrollEnd() {
    const distance = scrollTop - startScrollTop!
    startScrollTop = undefined
    const hasLeftPage = topPage.value !== page
    if (!player.item || hasLeftPage || distance === 0) return
    player.collapsed = distance > 0
  }

  return (scrolled: { scrollTop: number }) => {
    startScrollTop ??= scrollTop
    scrollTop = scrolled.scrollTop
    clearTimeout(timer)
    timer = setTimeout(handleScrollEnd, SCROLL_END_MS)
  }
}

const MIN_SWIPE_PX = 30

/**
 * Does the same for vertical swipes, since a page that is too short to scroll sends no scroll events: swiping up
 * collapses the mini player, and swiping down expands it.
 */
function collapseOrExpandOnSwipe(page: Page) {
  let start: Touch | undefined
  function handleTouchStart({ target, changedTouches }: TouchEvent) {
    start = page.scroller?.contains(target as Node) ? changedTouches[0] : undefined
  }
  function handleTouchEnd({ changedTouches: [end] }: TouchEvent) {
    if (!start || !player.item) return
    const deltaX = end.clientX - start.clientX
    const deltaY = end.clientY - start.clientY
    const isVerticalSwipe = Math.abs(deltaY) > Math.max(MIN_SWIPE_PX, Math.abs(deltaX))
    if (isVerticalSwipe) player.collapsed = deltaY < 0
  }

  const abortController = new AbortController()
  const options = { passive: true, signal: abortController.signal }
  addEventListener('touchstart', handleTouchStart, options)
  addEventListener('touchend', handleTouchEnd, options)
  onScopeDispose(() => abortController.abort())
}
