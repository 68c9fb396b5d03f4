import { watch } from 'vue'
import type { Posts } from '@/components/posts/usePosts'
import { useLater } from '@/habits'
import { onPageScroll, onShow, usePage } from '@/navigation'

const FAR = 10_000, SETTLE_MS = 1000

/** Somebody who has scrolled down to the messages has read the lesson: told once a show. */
export function useStudyMark(board: () => HTMLElement | null | undefined, { busy, failed }: Pick<Posts, 'busy' | 'failed'>, tell: () => unknown) {
  const page = usePage(), later = useLater(page)
  let mark = FAR, told = false

  onShow(() => {
    mark = FAR
    told = false
  })
  watch(busy, (loading) => {
    if (!loading && !failed.value) later(SETTLE_MS, measure) // pictures above them have found their place by then
  })
  function measure() {
    const top = board()?.getBoundingClientRect().top, box = page.scroller
    if (top !== undefined && box) mark = box.scrollTop + top - box.clientHeight / 2
  }
  onPageScroll(({ scrollTop }) => {
    if (told || scrollTop <= mark) return
    told = true
    tell()
  })
}
