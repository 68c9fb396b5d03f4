import { onScopeDispose } from 'vue'
import { onPageScroll, onShow, topPage, usePage, type Page } from '@/navigation'
import { onKeyboardHeightChange } from '@/platform/keyboard'
import { player } from '@/store/player'

/** Hides the mini player while the user scrolls down the page or types, and shows it again when they scroll up. */
export function useAutoCollapse() {
  const page = usePage()
  onPageScroll(createCollapsingScrollListener())
  collapseOnSwipe(page)
  const expand = () => {
    player.collapsed = false
  }
  // A mini player that is drawn after the page's content has loaded misses the first `onShow`.
  if (page.view.isVisible) expand()
  onShow(expand)
  onScopeDispose(
    onKeyboardHeightChange((height) => {
      if (topPage.value === page) player.collapsed = height > 0
    }),
  )
}

const SCROLL_END_MS = 100

/**
 * Returns a listener for the scroll events of one element: the page, or a list that scrolls by itself. It hides the
 * mini player when the user has scrolled down, and shows it when they have scrolled up.
 */
export function createCollapsingScrollListener() {
  let scrollTop = 0
  let startScrollTop: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  function handleScrollEnd() {
    if (player.item && scrollTop !== startScrollTop) player.collapsed = scrollTop > startScrollTop!
    startScrollTop = undefined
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
 * A page that is too short to scroll sends no scroll events. There, a vertical swipe shows that the player is in the
 * way.
 */
function collapseOnSwipe(page: Page) {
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

  const listeners = new AbortController()
  addEventListener('touchstart', handleTouchStart, { passive: true, signal: listeners.signal })
  addEventListener('touchend', handleTouchEnd, { passive: true, signal: listeners.signal })
  onScopeDispose(() => listeners.abort())
}
