import { computed, watch, type Ref } from 'vue'
import { usePageTimeout, type PagedListState } from '@/composables'
import { onPageScroll, onShow, usePage } from '@/navigation'

/**
 * Stands for the position of the target until it is measured. Hardly any page is long enough to be scrolled this far.
 */
const UNMEASURED_POSITION_PX = 10_000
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
  let targetPosition = UNMEASURED_POSITION_PX
  let isReported = false

  // When the user returns to the page and the messages aren't loaded again, the target isn't measured again either.
  // Then only the end of the page counts.
  onShow(() => {
    targetPosition = UNMEASURED_POSITION_PX
    isReported = false
  })

  /** The target, as soon as the messages are loaded. Before that, the page is too short to measure anything. */
  const measurableTarget = computed(() => {
    const areMessagesLoaded = !messages.isFetching.value && !messages.errorMessage.value
    return areMessagesLoaded ? target.value : null
  })
  watch(
    measurableTarget,
    (element) => {
      if (element) runLater(LAYOUT_DELAY_MS, onLayoutComplete)
    },
    { flush: 'post' },
  )
  onPageScroll(({ scrollTop }) => {
    if (scrollTop > targetPosition || isAtEnd()) reportOnce()
  })

  function onLayoutComplete() {
    const { scroller } = page
    if (!target.value || !scroller) return
    targetPosition = measurePosition(target.value, scroller)
    const fitsOnScreen = scroller.scrollHeight <= scroller.clientHeight
    // The user can't scroll such a page, so there won't be a scroll event.
    if (fitsOnScreen) reportOnce()
  }

  /** With few messages, the page is too short to bring the target up to the middle of the screen. */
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
