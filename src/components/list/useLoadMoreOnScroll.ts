import { nextTick, onBeforeUnmount, watch, type Ref } from 'vue'
import type { PagedListState } from '@/composables'

/** Further rows are loaded when the end of the list is this close to the visible part. */
const LOAD_AHEAD_PX = 600
const MIN_RETRY_SWIPE_PX = 30

/**
 * Loads more rows when the user scrolls near the end of a list. After an error it stops, until the user swipes up near
 * the end to retry. The caller passes its touch events to the returned functions. `sentinel` is an element below the
 * last row.
 */
export function useLoadMoreOnScroll<T>(
  list: PagedListState<T>,
  sentinel: Readonly<Ref<HTMLElement | null>>,
  getScroller: () => HTMLElement,
) {
  let observer: IntersectionObserver | undefined
  let isNearEnd = false
  let touchStartY = 0

  // `loadMore` does nothing while the list is loading, or if there are no more rows.
  function loadMoreIfNearEnd({ isRetry }: { isRetry: boolean }) {
    const hasRows = list.rows.value.length > 0
    const hasFailed = Boolean(list.errorMessage.value)
    if (isNearEnd && hasRows && hasFailed === isRetry) void list.loadMore()
  }

  function onIntersectionChange(entries: IntersectionObserverEntry[]) {
    isNearEnd = entries[entries.length - 1].isIntersecting
    loadMoreIfNearEnd({ isRetry: false })
  }
  // The sentinel may appear late, for example if the code of a component around it has to be loaded first.
  watch(
    sentinel,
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
  // The observer reports only changes. If the new rows are too few to push the sentinel out of view, it reports nothing
  // until it is restarted.
  watch(list.rows, async () => {
    await nextTick()
    if (!observer || !sentinel.value) return
    observer.unobserve(sentinel.value)
    observer.observe(sentinel.value)
  })
  onBeforeUnmount(() => observer?.disconnect())

  return {
    onTouchStart({ changedTouches }: TouchEvent) {
      touchStartY = changedTouches[0].clientY
    },
    onTouchEnd({ changedTouches }: TouchEvent) {
      const hasSwipedUp = touchStartY - changedTouches[0].clientY > MIN_RETRY_SWIPE_PX
      if (hasSwipedUp) loadMoreIfNearEnd({ isRetry: true })
    },
  }
}
