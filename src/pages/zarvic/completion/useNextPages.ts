import { computed, ref, watch } from 'vue'
import { useAction } from '@/composables'
import { getProgrammeErrorCode } from '@/features/programme/errors'
import { onReachBottom } from '@/navigation'
import { appendNextPage, hasMorePages } from './completion'
import { ACCESS_LOST_CODES } from './errorCodes'
import type { CompletionState } from './useCompletion'

/** Loads more students when the user scrolls to the end of the list, or taps the button there. */
export function useNextPages({ completion, pageState, isFetching, replaceList, showError }: CompletionState) {
  const hasFailed = ref(false)
  watch(completion, () => {
    hasFailed.value = false
  })

  const loadNextPage = useAction(async () => {
    const currentCompletion = completion.value
    const canLoad = currentCompletion && !pageState.value && !isFetching.value && hasMorePages(currentCompletion)
    if (!canLoad) return
    const isOutdated = () => completion.value !== currentCompletion || isFetching.value || pageState.value !== undefined
    hasFailed.value = false
    try {
      const extendedCompletion = await appendNextPage(currentCompletion)
      if (isOutdated()) return
      if (extendedCompletion) completion.value = extendedCompletion
      else await replaceList()
    } catch (error) {
      if (isOutdated()) return
      const hasLostAccess = ACCESS_LOST_CODES.includes(getProgrammeErrorCode(error))
      if (hasLostAccess) showError(error)
      else hasFailed.value = true
    }
  })
  onReachBottom(() => loadNextPage())

  const label = computed(() => {
    if (loadNextPage.isRunning.value) return '正在加载…'
    return hasFailed.value ? '加载失败，点击重试' : '加载更多'
  })
  return { loadNextPage, label }
}
