import { watch, type Ref } from 'vue'
import { useLater, type Paged } from '@/habits'
import { onPageScroll, onShow, usePage } from '@/navigation'

const FAR = 10_000
const SETTLE_MS = 1000
/** Some screens stop a fraction of a px before the end. */
const ALMOST = 2

/** Somebody who has scrolled down to the messages, or to the end, has read the lesson: told once a show. */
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
    const box = page.scroller
    if (!board.value || !box) return
    const top = board.value.getBoundingClientRect().top - box.getBoundingClientRect().top
    mark = box.scrollTop + top - box.clientHeight / 2
    // Where everything fits on the screen nobody can scroll.
    if (box.scrollHeight <= box.clientHeight) reached()
  }

  /** Few or no messages leave the page too short to bring them up to the middle. */
  const atEnd = ({ scrollTop, clientHeight, scrollHeight }: HTMLElement) =>
    board.value !== null && !busy.value && scrollTop + clientHeight >= scrollHeight - ALMOST
  onPageScroll(({ scrollTop }) => {
    if (scrollTop > mark || (page.scroller && atEnd(page.scroller))) reached()
  })
  function reached() {
    if (told) return
    told = true
    tell()
  }
}
