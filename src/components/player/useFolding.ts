import { onScopeDispose } from 'vue'
import { onPageScroll, onShow, topPage, usePage, type Page } from '@/navigation'
import { onKeyboardHeight } from '@/platform/keyboard'
import { player } from '@/store/player'

const STILL_MS = 100
const SWIPE_PX = 30

/** Answers the listener for one box that scrolls: the page's, or a list's own. */
export function foldWhileScrolling() {
  let from: number | undefined
  let at = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  return ({ scrollTop }: { scrollTop: number }) => {
    from ??= at
    at = scrollTop
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (player.item && at !== from) player.collapsed = at > from!
      from = undefined
    }, STILL_MS)
  }
}

/** On a page too short to scroll, the finger that tries to is the only sign that the player is in the way. */
function foldOnSwipes(page: Page) {
  let from: Touch | undefined
  function begin({ target, changedTouches }: TouchEvent) {
    from = page.scroller?.contains(target as Node) ? changedTouches[0] : undefined
  }
  function end({ changedTouches: [to] }: TouchEvent) {
    if (!from || !player.item) return
    const down = to.clientY - from.clientY
    if (Math.abs(down) > Math.max(SWIPE_PX, Math.abs(to.clientX - from.clientX))) player.collapsed = down < 0
  }
  const listening = new AbortController()
  addEventListener('touchstart', begin, { passive: true, signal: listening.signal })
  addEventListener('touchend', end, { passive: true, signal: listening.signal })
  onScopeDispose(() => listening.abort())
}

/** The mini player makes room while its page is scrolled down or written on. */
export function useFolding() {
  const page = usePage()
  onPageScroll(foldWhileScrolling())
  foldOnSwipes(page)
  const unfold = () => {
    player.collapsed = false
  }
  if (page.view.shown) unfold() // drawn once the page's record is there, it has missed the first show
  onShow(unfold)
  onScopeDispose(
    onKeyboardHeight((height) => {
      if (topPage.value === page) player.collapsed = height > 0
    }),
  )
}
