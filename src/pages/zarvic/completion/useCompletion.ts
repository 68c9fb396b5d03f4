import { watch } from 'vue'
import { getProgrammeErrorCode, toastError } from '@/features/programme/errors'
import { leaveProgrammePage, getTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useScrollRestoration } from '@/features/programme/useScrollRestoration'
import { parseIds } from '@/features/programme/values'
import { onPullDownRefresh, type Query } from '@/navigation'
import { getFilters, loadPages, type CompletionFilters } from './completion'
import { FORBIDDEN_CODES, INVALID_FILTER_CODES } from './errorCodes'

const LOAD_FAILED_MESSAGE = '暂时无法加载完成情况'
const REOPEN_FROM_CLASS_MESSAGE = '请返回当前班级重新进入'

/**
 * The list of the students who have completed an assignment, or of those who haven't. The user selects the assignment.
 */
export function useCompletion(query: Query) {
  const scope = parseIds(query, 'activityId')
  /** The filters of the next request. They follow the loaded list, because the server may have selected some. */
  let filters: CompletionFilters = {}
  /** How many pages the next request loads. After a return to the page, these are all that the user had loaded. */
  let pagesToLoad = 1

  const programmePage = useProgrammePage({
    scope,
    load: (ids) => loadPages({ ...ids, ...filters }, pagesToLoad),
    invalidEntry: { title: '完成情况入口无效', description: '请从当前班级重新进入' },
    loginExpired: { title: '请先登录', description: REOPEN_FROM_CLASS_MESSAGE },
    forbidden: { title: '暂无本班完成情况查看权限', description: REOPEN_FROM_CLASS_MESSAGE },
    forbiddenCodes: FORBIDDEN_CODES,
    describeError(code) {
      if (!INVALID_FILTER_CODES.includes(code)) return undefined
      return { state: 'error', title: LOAD_FAILED_MESSAGE, description: '学习安排已变化，重新加载后选择' }
    },
    failed: { title: LOAD_FAILED_MESSAGE },
    actionLabels: { back: '返回班级' },
    leavePage: () => leaveProgrammePage(getTabRoute('class', scope?.activityId)),
    reloadOnReturn: true,
  })
  // When the user scrolls to the end, `useNextPages` replaces `completionList` by a list with one more page.
  const { data: completionList, pageState, isFetching, showError } = programmePage
  const isListShown = () => !pageState.value
  const forgetScrollPosition = useScrollRestoration(isListShown)

  watch(
    completionList,
    (newList) => {
      if (!newList) return
      filters = getFilters(newList)
      pagesToLoad = newList.page
    },
    // Another request may start immediately, and has to use the new filters.
    { flush: 'sync' },
  )

  function resetToFirstPage() {
    pagesToLoad = 1
    forgetScrollPosition()
  }

  // `changeFilters` hides the list until the new one has arrived. `refresh` keeps it on screen. Both start again with
  // the first page, while `reloadInBackground` loads as many pages as before.

  /** Loads the list for another day, assignment, group or status. */
  async function changeFilters(newFilters: CompletionFilters) {
    filters = { ...filters, ...newFilters }
    resetToFirstPage()
    await programmePage.reload({ clear: true })
  }

  async function refresh() {
    if (!isListShown()) {
      await changeFilters({})
      return
    }
    resetToFirstPage()
    try {
      await reloadInBackground()
    } catch (error) {
      // If the user has lost access, the page already shows that in place of the list.
      if (!isListShown()) return
      toastError(error, LOAD_FAILED_MESSAGE)
      // The older list stays on screen with all its pages, so the next reload has to request them all.
      pagesToLoad = completionList.value?.page ?? 1
    }
  }

  /**
   * Loads the list again while it stays on screen. If a filter has become invalid, the page shows that in place of the
   * list. Any other error is thrown.
   */
  async function reloadInBackground() {
    try {
      await programmePage.getFreshData()
    } catch (error) {
      if (!INVALID_FILTER_CODES.includes(getProgrammeErrorCode(error))) throw error
      showError(error)
    }
  }

  /** Runs when the user taps the button that the page shows in place of the list. */
  function runStateAction() {
    if (pageState.value?.state === 'error') {
      // A filter may have caused the error. Without filters, the server selects a day and an assignment that exist.
      filters = {}
      resetToFirstPage()
    }
    return programmePage.runStateAction()
  }

  onPullDownRefresh(refresh)
  return {
    completionList,
    pageState,
    isFetching,
    runStateAction,
    changeFilters,
    refresh,
    reloadInBackground,
    showError,
  }
}
export type CompletionState = ReturnType<typeof useCompletion>
