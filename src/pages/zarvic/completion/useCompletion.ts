import { ref, watch } from 'vue'
import {
  AUTH_REQUIRED,
  CLASS_NOT_READY,
  getErrorCode,
  PERIOD_ACCESS_CODES,
  toastError,
} from '@/features/programme/errors'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useScrollRestoration } from '@/features/programme/useScrollRestoration'
import { parseValidIds } from '@/features/programme/values'
import { useAction } from '@/composables'
import { onPullDownRefresh, onReachBottom, type Query } from '@/navigation'
import { appendNextPage, getFilters, hasMorePages, loadPages, type ZarvicCompletionFilters } from './completion'

const FORBIDDEN_CODES = [...PERIOD_ACCESS_CODES, CLASS_NOT_READY, 'ZV_COMPLETION_FORBIDDEN']
/** The chosen day or assignment isn't available any more. */
const INVALID_FILTER_CODES = ['ZV_COMPLETION_FILTER_INVALID', 'ZV_CONTENT_NOT_OPEN']
const LOAD_FAILED = '暂时无法加载完成情况'
const GO_BACK = '请返回当前班级重新进入'

/** The list of students who have, or haven't, completed an assignment. */
export function useCompletion(query: Query) {
  const scope = parseValidIds(query, 'activityId')
  let filters: ZarvicCompletionFilters = {}
  /** A reload requests as many pages as the user has scrolled through. */
  let pageCount = 1
  const hasMoreFailed = ref(false)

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
  const { data, pageState, isFetching } = page
  const forgetScrollPosition = useScrollRestoration(() => !pageState.value)

  watch(
    data,
    (completion) => {
      if (!completion) return
      filters = getFilters(completion) // The server may have chosen the day and the assignment.
      pageCount = completion.page
      hasMoreFailed.value = false
    },
    { flush: 'sync' },
  )

  /**
   * Loads the list again while the older one is shown. If a filter has become invalid, that error replaces the list.
   */
  async function refresh() {
    try {
      await page.getFreshData()
    } catch (error) {
      if (!INVALID_FILTER_CODES.includes(getErrorCode(error))) throw error
      page.showError(error)
    }
  }

  /** Loads the first page, with other filters if some are given. */
  async function loadFirstPage(newFilters?: ZarvicCompletionFilters) {
    filters = { ...filters, ...newFilters }
    pageCount = 1
    forgetScrollPosition()
    if (newFilters || pageState.value) {
      await page.reload({ clear: true })
      return
    }
    try {
      await refresh()
    } catch (error) {
      if (!pageState.value) toastError(error, LOAD_FAILED)
    }
  }

  const loadMore = useAction(async () => {
    const completion = data.value
    if (!completion || pageState.value || isFetching.value || !hasMorePages(completion)) return
    const isOutdated = () => data.value !== completion || isFetching.value || Boolean(pageState.value)
    hasMoreFailed.value = false
    try {
      const extended = await appendNextPage(completion)
      if (isOutdated()) return
      if (extended) data.value = extended
      else await refresh()
    } catch (error) {
      if (isOutdated()) return
      const isForbidden = [...FORBIDDEN_CODES, AUTH_REQUIRED].includes(getErrorCode(error))
      if (isForbidden) page.showError(error)
      else hasMoreFailed.value = true
    }
  })

  function runStateAction() {
    if (pageState.value?.state === 'error') {
      // The filters may have caused the error, so the server chooses again.
      filters = {}
      pageCount = 1
      forgetScrollPosition()
    }
    return page.runStateAction()
  }

  onPullDownRefresh(() => loadFirstPage())
  onReachBottom(() => loadMore())
  return { data, pageState, isFetching, runStateAction, loadFirstPage, loadMore, hasMoreFailed }
}
