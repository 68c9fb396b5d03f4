import { computed, ref, watch } from 'vue'
import { useAction } from '@/composables'
import { getProgrammeErrorCode } from '@/features/programme/errors'
import { onReachBottom } from '@/navigation'
import { hasMorePages, loadWithNextPage } from './completion'
import { ACCESS_LOST_CODES } from './errorCodes'
import type { CompletionState } from './useCompletion'

/** Loads more students when the user scrolls to the end of the list, or taps the button there. */
export function useNextPages({ completionList, pageState, isFetching, replaceList, showError }: CompletionState) {
  const hasFailed = ref(false)
  watch(completionList, () => {
    hasFailed.value = false
  })

  /** Whether the list is on screen, and not about to be replaced by a newer one. */
  const isListReady = () => !pageState.value && !isFetching.value

  const loadNextPage = useAction(async () => {
    const currentList = completionList.value
    if (!currentList || !isListReady() || !hasMorePages(currentList)) return
    const isOutdated = () => completionList.value !== currentList || !isListReady()
    hasFailed.value = false
    try {
      const extendedList = await loadWithNextPage(currentList)
      if (isOutdated()) return
      if (extendedList) {
        completionList.value = extendedList
      } else {
        // The list has changed since the earlier pages were loaded, so all pages are loaded again.
        await replaceList()
      }
    } catch (error) {
      if (isOutdated()) return
      const hasLostAccess = ACCESS_LOST_CODES.includes(getProgrammeErrorCode(error))
      if (hasLostAccess) showError(error)
      else hasFailed.value = true
    }
  })
  onReachBottom(() => loadNextPage())

  const nextPageLabel = computed(() => {
    if (loadNextPage.isRunning.value) return '正在加载…'
    return hasFailed.value ? '加载失败，点击重试' : '加载更多'
  })
  return { loadNextPage, isLoadingNextPage: loadNextPage.isRunning, nextPageLabel }
}
