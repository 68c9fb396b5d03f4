import { computed, ref, watch } from 'vue'
import { useAction } from '@/composables'
import { getProgrammeErrorCode } from '@/features/programme/errors'
import { onReachBottom } from '@/navigation'
import { hasMorePages, loadExtendedList } from './completion'
import { ACCESS_LOST_CODES } from './errorCodes'
import type { CompletionState } from './useCompletion'

/** Loads more students when the user scrolls to the end of the list, or taps the button there. */
export function useNextPages({
  completionList,
  pageState,
  isFetching,
  reloadInBackground,
  showError,
}: CompletionState) {
  /** Whether the next page of the current list couldn't be loaded. */
  const hasFailed = ref(false)
  watch(completionList, () => {
    hasFailed.value = false
  })

  /** Whether the page shows something else in place of the list, or is about to replace the list by a newer one. */
  const isListUnavailable = () => pageState.value !== undefined || isFetching.value

  const loadNextPage = useAction(async () => {
    const currentList = completionList.value
    if (!currentList || isListUnavailable() || !hasMorePages(currentList)) return
    /** Whether the list was replaced or hidden while its next page was loading. */
    const isOutdated = () => completionList.value !== currentList || isListUnavailable()
    try {
      const extendedList = await loadExtendedList(currentList)
      if (isOutdated()) return
      if (extendedList) {
        completionList.value = extendedList // `useCompletion` watches this, and remembers the number of pages.
      } else {
        // The list has changed since the earlier pages were loaded, so all pages are loaded again.
        await reloadInBackground()
      }
    } catch (error) {
      if (isOutdated()) return
      const hasLostAccess = ACCESS_LOST_CODES.includes(getProgrammeErrorCode(error))
      if (hasLostAccess) showError(error)
      else hasFailed.value = true
    }
  })
  onReachBottom(loadNextPage)

  const nextPageLabel = computed(() => {
    if (loadNextPage.isLocked.value) return '正在加载…'
    return hasFailed.value ? '加载失败，点击重试' : '加载更多'
  })
  return { loadNextPage, isLoadingNextPage: loadNextPage.isLocked, nextPageLabel }
}
