import { watch, type Ref } from 'vue'
import { useLater, type Paged } from '@/habits'
import { onPageScroll, onShow, usePage } from '@/navigation'

const FAR = 10_000
const SETTLE_MS = 1000

/** Somebody who has scrolled down to the messages has read the lesson: told once a show. */
export function useStudyMark(
  board: Readonly<Ref<HTMLElement | null>>,
  { busy, failed }: Pick<Paged<unknown>, 'busy' | 'failed'>,
  tell: () => unknown,
) {
  const page = usePage()
  const later = useLater(page)
  let mark = FAR
  let told = false

  onShow(() => {
    mark = FAR
    told = false
  })
  // They and the text come in any order. Pictures above them have found their place a moment later.
  watch(
    () => !busy.value && !failed.value && board.value,
    (there) => {
      if (there) later(SETTLE_MS, measure)
    },
    { flush: 'post' },
  )
  function measure() {
    const top = board.value?.getBoundingClientRect().top
    const box = page.scroller
    if (top !== undefined && box) mark = box.scrollTop + top - box.clientHeight / 2
  }
  onPageScroll(({ scrollTop }) => {
    if (told || scrollTop <= mark) return
    told = true
    tell()
  })
}
