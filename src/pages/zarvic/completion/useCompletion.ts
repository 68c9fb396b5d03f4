import { watch } from 'vue'
import { getProgrammeErrorCode, toastError } from '@/features/programme/errors'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useScrollRestoration } from '@/features/programme/useScrollRestoration'
import { parseIds } from '@/features/programme/values'
import { onPullDownRefresh, type Query } from '@/navigation'
import { getFilters, loadPages, type CompletionFilters } from './completion'
import { FORBIDDEN_CODES, INVALID_FILTER_CODES } from './errorCodes'

const LOAD_FAILED = '暂时无法加载完成情况'
const REOPEN_FROM_CLASS = '请返回当前班级重新进入'

/**
 * The list of the students who have completed an assignment, or of those who haven't. The user selects the assignment.
 */
export function useCompletion(query: Query) {
  const scope = parseIds(query, 'activityId')
  /** The filters of the next request. They follow the loaded list, because the server may have selected some. */
  let filters: CompletionFilters = {}
  /** How many pages the user has loaded by scrolling. A reload requests as many. */
  let loadedPageCount = 1

  const programmePage = useProgrammePage({
    scope,
    load: (ids) => loadPages({ ...ids, ...filters }, loadedPageCount),
    invalidEntry: { title: '完成情况入口无效', description: '请从当前班级重新进入' },
    loginExpired: { title: '请先登录', description: REOPEN_FROM_CLASS },
    forbidden: { title: '暂无本班完成情况查看权限', description: REOPEN_FROM_CLASS },
    forbiddenCodes: FORBIDDEN_CODES,
    describeError(code) {
      if (!INVALID_FILTER_CODES.includes(code)) return undefined
      return { state: 'error', title: LOAD_FAILED, description: '学习安排已变化，重新加载后选择' }
    },
    failed: { title: LOAD_FAILED },
    actionLabels: { back: '返回班级' },
    leavePage: () => backFromZarvic(resolveZarvicTabRoute('class', scope?.activityId)),
    reloadOnReturn: true,
  })
  // `useNextPages` replaces the value of `completionList` by a list with further pages.
  const { data: completionList, pageState, isFetching, showError } = programmePage
  const isListShown = () => !pageState.value
  const forgetScrollPosition = useScrollRestoration(isListShown)

  watch(
    completionList,
    (newList) => {
      if (!newList) return
      filters = getFilters(newList)
      loadedPageCount = newList.page
    },
    // Another request may start immediately, and has to use the new filters.
    { flush: 'sync' },
  )

  function resetToFirstPage() {
    loadedPageCount = 1
    forgetScrollPosition()
  }

  /** Loads the list for another day, assignment, group or status. Until it has arrived, the page shows no list. */
  async function changeFilters(newFilters: CompletionFilters) {
    filters = { ...filters, ...newFilters }
    resetToFirstPage()
    await programmePage.reload({ clear: true })
  }

  /** Loads the first page again. Meanwhile, the older list stays on screen. */
  async function refresh() {
    resetToFirstPage()
    if (!isListShown()) {
      await programmePage.reload({ clear: true })
      return
    }
    try {
      await replaceList()
    } catch (error) {
      // If the user has lost access, the page already shows that in place of the list.
      if (!isListShown()) return
      toastError(error, LOAD_FAILED)
      // The older list stays on screen with all its pages, so the next reload has to request them all.
      loadedPageCount = completionList.value?.page ?? 1
    }
  }

  /**
   * Loads the list again. If a filter has become invalid, the page shows that in place of the list. Rejects after all
   * other errors.
   */
  async function replaceList() {
    try {
      await programmePage.getFreshData()
    } catch (error) {
      if (!INVALID_FILTER_CODES.includes(getProgrammeErrorCode(error))) throw error
      showError(error)
    }
  }

  /** For the button that the page shows in place of the list. */
  function runStateAction() {
    if (pageState.value?.state === 'error') {
      // A filter may have caused the error, so the server selects the day and the assignment again.
      filters = {}
      resetToFirstPage()
    }
    return programmePage.runStateAction()
  }

  onPullDownRefresh(refresh)
  return { completionList, pageState, isFetching, runStateAction, changeFilters, refresh, replaceList, showError }
}
export type CompletionState = ReturnType<typeof useCompletion>
