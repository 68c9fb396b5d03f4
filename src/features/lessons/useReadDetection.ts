import { computed, watch, type Ref } from 'vue'
import { usePageTimeout, type PagedListState } from '@/composables'
import { onPageScroll, onShow, usePage } from '@/navigation'

/** Until the position of the target is measured, the page counts as read only if it is scrolled further than this. */
const DEFAULT_POSITION_PX = 10_000
/** After the messages are loaded, pictures above them may still change the height of the page. */
const LAYOUT_DELAY_MS = 1000
/** On some screens, a page can't be scrolled to its very end. */
const END_TOLERANCE_PX = 2

/**
 * Finds out whether the user has read the lesson. Calls `onRead` when they have scrolled down to `target`, usually the
 * messages, or to the end of the page. This happens once each time that the page is shown.
 */
export function useReadDetection(
  target: Readonly<Ref<HTMLElement | null>>,
  messages: Pick<PagedListState<unknown>, 'isFetching' | 'errorMessage'>,
  onRead: () => unknown,
) {
  const page = usePage()
  const runLater = usePageTimeout(page)
  /** How far the page has to be scrolled until the target is in the middle of the screen. */
  let targetPosition = DEFAULT_POSITION_PX
  let isReported = false

  onShow(() => {
    targetPosition = DEFAULT_POSITION_PX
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
      if (element) runLater(LAYOUT_DELAY_MS, measurePosition)
    },
    { flush: 'post' },
  )
  function measurePosition() {
    const { scroller } = page
    if (!target.value || !scroller) return
    const top = target.value.getBoundingClientRect().top - scroller.getBoundingClientRect().top
    targetPosition = scroller.scrollTop + top - scroller.clientHeight / 2
    // A page that fits on the screen can't be scrolled.
    if (scroller.scrollHeight <= scroller.clientHeight) reportOnce()
  }

  onPageScroll(({ scrollTop }) => {
    if (scrollTop > targetPosition || isAtEnd()) reportOnce()
  })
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
