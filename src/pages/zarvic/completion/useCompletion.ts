import { watch } from 'vue'
import { getProgrammeErrorCode, toastError } from '@/features/programme/errors'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useScrollRestoration } from '@/features/programme/useScrollRestoration'
import { parseStorableIds } from '@/features/programme/values'
import { onPullDownRefresh, type Query } from '@/navigation'
import { getFilters, loadPages, type ZarvicCompletionFilters } from './completion'
import { FORBIDDEN_CODES, INVALID_FILTER_CODES } from './errorCodes'

const LOAD_FAILED = '暂时无法加载完成情况'
const GO_BACK = '请返回当前班级重新进入'

/**
 * The list of the students who have completed an assignment, or of those who haven't. The user selects the assignment.
 */
export function useCompletion(query: Query) {
  const scope = parseStorableIds(query, 'activityId')
  let filters: ZarvicCompletionFilters = {}
  /** How many pages the user has loaded by scrolling. A reload requests as many. */
  let pageCount = 1

  const page = useProgrammePage({
    scope,
    load: (ids) => loadPages({ ...ids, ...filters }, pageCount),
    invalidEntry: { title: '完成情况入口无效', description: '请从当前班级重新进入' },
    loginExpired: { title: '请先登录', description: GO_BACK },
    forbidden: { title: '暂无本班完成情况查看权限', description: GO_BACK, codes: FORBIDDEN_CODES },
    describeError(code) {
      if (!INVALID_FILTER_CODES.includes(code)) return undefined
      return { state: 'error', title: LOAD_FAILED, description: '学习安排已变化，重新加载后选择' }
    },
    failed: { title: LOAD_FAILED },
    actionLabels: { back: '返回班级' },
    leavePage: () => backFromZarvic(resolveZarvicTabRoute('class', scope?.activityId)),
    reloadOnReturn: true,
  })
  // `useNextPages` adds the students of further pages to `completion`.
  const { data: completion, pageState, isFetching, showError } = page
  const forgetScrollPosition = useScrollRestoration(() => !pageState.value)

  watch(
    completion,
    (newCompletion) => {
      if (!newCompletion) return
      filters = getFilters(newCompletion)
      pageCount = newCompletion.page
    },
    // Another request may start immediately, and has to use the new filters.
    { flush: 'sync' },
  )

  function resetToFirstPage() {
    pageCount = 1
    forgetScrollPosition()
  }

  /** Loads the list for another day, assignment or group. Until it has arrived, the page shows no list. */
  async function changeFilters(newFilters: ZarvicCompletionFilters) {
    filters = { ...filters, ...newFilters }
    resetToFirstPage()
    await page.reload({ clear: true })
  }

  /** Loads the first page again. Meanwhile, the older list stays on screen. */
  async function refresh() {
    resetToFirstPage()
    if (pageState.value) {
      await page.reload({ clear: true })
      return
    }
    try {
      await replaceList()
    } catch (error) {
      if (!pageState.value) toastError(error, LOAD_FAILED)
    }
  }

  /** Loads the list again. Rejects if that fails, except for an invalid filter: then the error replaces the list. */
  async function replaceList() {
    try {
      await page.getFreshData()
    } catch (error) {
      if (!INVALID_FILTER_CODES.includes(getProgrammeErrorCode(error))) throw error
      showError(error)
    }
  }

  function runStateAction() {
    if (pageState.value?.state === 'error') {
      // A filter may have caused the error, so the server selects the day and the assignment again.
      filters = {}
      resetToFirstPage()
    }
    return page.runStateAction()
  }

  onPullDownRefresh(refresh)
  return { completion, pageState, isFetching, runStateAction, changeFilters, refresh, replaceList, showError }
}
export type CompletionState = ReturnType<typeof useCompletion>
