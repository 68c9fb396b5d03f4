import { nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import type { PagedListState } from '@/composables'

/** Further rows are loaded when the end of the list is this close to the visible part. */
const LOAD_AHEAD_PX = 600
const MIN_RETRY_SWIPE_PX = 30

/**
 * Loads the next rows when the user scrolls near the end of a list. After an error, that happens only when the user
 * swipes up there; for this, the caller passes on its touch events. `endMark` is an element below the last row.
 */
export function useLoadMoreOnScroll<T>(
  list: PagedListState<T>,
  endMark: Readonly<Ref<HTMLElement | null>>,
  getScroller: () => HTMLElement,
) {
  let observer: IntersectionObserver | undefined
  let isNearEnd = false
  const hasRows = () => list.rows.value.length > 0

  function onEndMoved(entries: IntersectionObserverEntry[]) {
    isNearEnd = entries[entries.length - 1].isIntersecting
    if (isNearEnd && hasRows() && !list.errorMessage.value) void list.loadMore()
  }
  // `endMark` may appear late, for example if the code of a component around it has to be loaded first.
  watch(
    endMark,
    (element) => {
      observer?.disconnect()
      if (!element) return
      observer = new IntersectionObserver(onEndMoved, {
        root: getScroller(),
        rootMargin: `0px 0px ${LOAD_AHEAD_PX}px 0px`,
      })
      observer.observe(element)
    },
    { flush: 'post' },
  )
  // The observer reports only changes. If the new rows are too few to push the end out of view, it has to be restarted.
  watch(list.rows, async () => {
    await nextTick()
    if (!observer || !endMark.value) return
    observer.unobserve(endMark.value)
    observer.observe(endMark.value)
  })
  onBeforeUnmount(() => observer?.disconnect())

  let touchStartY = 0
  return {
    onTouchStart({ changedTouches }: TouchEvent) {
      touchStartY = changedTouches[0].clientY
    },
    onTouchEnd({ changedTouches }: TouchEvent) {
      const hasSwipedUp = touchStartY - changedTouches[0].clientY > MIN_RETRY_SWIPE_PX
      if (hasSwipedUp && isNearEnd && hasRows() && list.errorMessage.value) void list.loadMore()
    },
  }
}
