import { computed, watch, type Ref } from 'vue'
import { usePageTimeout, type PagedListState } from '@/composables'
import { onPageScroll, onShow, usePage } from '@/navigation'

/** Until the target is measured, a user who has scrolled this far counts as having read the lesson. */
const POSITION_BEFORE_MEASURING_PX = 10_000

/** After the messages are loaded, pictures above them may still change the height of the page. */
const LAYOUT_DELAY_MS = 1000

/** On some screens, a page can't be scrolled to its very end. */
const END_TOLERANCE_PX = 2

/**
 * Finds out whether the user has read the lesson. Calls `onRead` when they have scrolled down to `target`, usually the
 * messages, or to the end of the page. This happens at most once each time that the page is shown.
 */
export function useReadDetection(
  target: Readonly<Ref<HTMLElement | null>>,
  messages: Pick<PagedListState<unknown>, 'isFetching' | 'errorMessage'>,
  onRead: () => unknown,
) {
  const page = usePage()
  const runLater = usePageTimeout(page)
  /** How far the page has to be scrolled until the target is in the middle of the screen. */
  let targetPosition = POSITION_BEFORE_MEASURING_PX
  let isReported = false

  // After a return, the target is only measured again if the messages are loaded again. If they aren't, the user has to
  // scroll far down, or to the end of the page.
  onShow(() => {
    targetPosition = POSITION_BEFORE_MEASURING_PX
    isReported = false
  })

  /**
   * The target, or `null` while the messages are loading, because the page changes its height then. So this value
   * changes with each reload, and the target is measured again.
   */
  const measurableTarget = computed(() => {
    const areMessagesLoaded = !messages.isFetching.value && !messages.errorMessage.value
    return areMessagesLoaded ? target.value : null
  })
  watch(
    measurableTarget,
    (element) => {
      if (element) runLater(LAYOUT_DELAY_MS, measureTarget)
    },
    { flush: 'post' },
  )
  onPageScroll(({ scrollTop }) => {
    if (scrollTop > targetPosition || isAtEnd()) reportOnce()
  })

  function measureTarget() {
    const { scroller } = page
    if (!target.value || !scroller) return
    targetPosition = measurePosition(target.value, scroller)
    const fitsOnScreen = scroller.scrollHeight <= scroller.clientHeight
    // The user can't scroll such a page, so there won't be a scroll event.
    if (fitsOnScreen) reportOnce()
  }

  /**
   * Whether the user has scrolled to the end of the page. With few or no messages, the page is too short to bring the
   * target up to the middle of the screen, so its end also counts.
   */
  function isAtEnd() {
    const { scroller } = page
    if (!scroller || !target.value || messages.isFetching.value) return false
    return scroller.scrollTop + scroller.clientHeight >= scroller.scrollHeight - END_TOLERANCE_PX
  }

  function reportOnce() {
    if (isReported) return
    isReported = true
    onRead()
  }
}

/** Returns how far `scroller` has to be scrolled until the top of `element` is in its middle. */
function measurePosition(element: HTMLElement, scroller: HTMLElement): number {
  const distanceFromTop = element.getBoundingClientRect().top - scroller.getBoundingClientRect().top
  return scroller.scrollTop + distanceFromTop - scroller.clientHeight / 2
}
