import { nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import type { PagedListState } from '@/composables'

/** Further rows are loaded when the end of the list is this close to the visible part. */
const LOAD_AHEAD_PX = 600
const MIN_RETRY_SWIPE_PX = 30

/**
 * Loads more rows when the user scrolls near the end of a list. After an error it stops, until the user swipes up near
 * the end to retry. The caller passes its touch events to the returned functions. `endMarker` is an element below the
 * last row.
 */
export function useLoadMoreOnScroll<T>(
  list: PagedListState<T>,
  endMarker: Readonly<Ref<HTMLElement | null>>,
  getScroller: () => HTMLElement,
) {
  let observer: IntersectionObserver | undefined
  let isNearEnd = false
  let touchStartY = 0

  /**
   * Whether the user is near the end of a list that has rows. `loadMore` itself does nothing while the list is loading,
   * or if there are no more rows.
   */
  const canLoadMore = () => isNearEnd && list.rows.value.length > 0
  const hasFailed = () => Boolean(list.errorMessage.value)

  function onIntersectionChange(entries: IntersectionObserverEntry[]) {
    const latestEntry = entries[entries.length - 1]
    isNearEnd = latestEntry.isIntersecting
    if (canLoadMore() && !hasFailed()) void list.loadMore()
  }
  // The marker may appear late, for example if the code of a component around it has to be loaded first.
  watch(
    endMarker,
    (element) => {
      observer?.disconnect()
      if (!element) return
      observer = new IntersectionObserver(onIntersectionChange, {
        root: getScroller(),
        rootMargin: `0px 0px ${LOAD_AHEAD_PX}px 0px`,
      })
      observer.observe(element)
    },
    { flush: 'post' },
  )
  // The observer reports only changes. If the new rows are too few to push the marker out of view, it reports nothing
  // until it is restarted.
  watch(list.rows, async () => {
    await nextTick()
    if (!observer || !endMarker.value) return
    observer.unobserve(endMarker.value)
    observer.observe(endMarker.value)
  })
  onBeforeUnmount(() => observer?.disconnect())

  return {
    onTouchStart({ changedTouches }: TouchEvent) {
      touchStartY = changedTouches[0].clientY
    },
    onTouchEnd({ changedTouches }: TouchEvent) {
      const hasSwipedUp = touchStartY - changedTouches[0].clientY > MIN_RETRY_SWIPE_PX
      if (hasSwipedUp && canLoadMore() && hasFailed()) void list.loadMore()
    },
  }
}
