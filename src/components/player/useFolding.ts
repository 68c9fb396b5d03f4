import { onScopeDispose } from 'vue'
import { onPageScroll, onShow, topPage, usePage } from '@/navigation'
import { onKeyboardHeight } from '@/platform/keyboard'
import { player } from '@/store/player'

const STILL_MS = 100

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

/** The mini player makes room while its page is scrolled down or written on. */
export function useFolding() {
  const page = usePage()
  onPageScroll(foldWhileScrolling())
  onShow(() => {
    player.collapsed = false
  })
  onScopeDispose(
    onKeyboardHeight((height) => {
      if (topPage.value === page) player.collapsed = height > 0
    }),
  )
}
