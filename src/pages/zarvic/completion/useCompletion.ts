import { ref, watch } from 'vue'
import { AUTH_REQUIRED, CLASS_NOT_READY, errorCode, NOT_IN_PERIOD, toastFailure } from '@/features/programme/errors'
import { backFromZarvic, resolveZarvicTabRoute } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { useScrollMemory } from '@/features/programme/useScrollMemory'
import { validIdsOf } from '@/features/programme/values'
import { useAction } from '@/habits'
import { onPullDownRefresh, onReachBottom, type Query } from '@/navigation'
import { filtersOf, hasMore, loadPages, withNextPage, type ZarvicCompletionFilters } from './completion'

const FORBIDDEN = [...NOT_IN_PERIOD, CLASS_NOT_READY, 'ZV_COMPLETION_FORBIDDEN']
const OUTDATED = ['ZV_COMPLETION_FILTER_INVALID', 'ZV_CONTENT_NOT_OPEN']
const FAILED = '暂时无法加载完成情况'
const GO_BACK = '请返回当前班级重新进入'

export function useCompletion(query: Query) {
  const scope = validIdsOf(query, 'activityId')
  let filters: ZarvicCompletionFilters = {}
  let pages = 1
  const moreFailed = ref(false)

  const page = useProgrammePage({
    scope,
    load: (ids) => loadPages({ ...ids, ...filters }, pages),
    entry: { title: '完成情况入口无效', description: '请从当前班级重新进入' },
    expired: { title: '请先登录', description: GO_BACK },
    forbidden: { title: '暂无本班完成情况查看权限', description: GO_BACK, codes: FORBIDDEN },
    explain: (code) =>
      OUTDATED.includes(code) && { state: 'error', title: FAILED, description: '学习安排已变化，重新加载后选择' },
    error: { title: FAILED },
    labels: { back: '返回班级' },
    leave: () => backFromZarvic(resolveZarvicTabRoute('class', scope?.activityId)),
    onReturn: 'refresh',
  })
  const { data, panel, busy } = page
  const forgetPosition = useScrollMemory(() => !panel.value)
  // The server's choice of day and assignment becomes the filter.
  watch(
    data,
    (held) => {
      if (!held) return
      filters = filtersOf(held)
      pages = held.page
      moreFailed.value = false
    },
    { flush: 'sync' },
  )

  /** Reads the list again behind what is shown. A filter that no longer holds takes it away; other failures reject. */
  const readAgain = () =>
    page.readAgain().catch((error) => {
      if (!OUTDATED.includes(errorCode(error))) throw error
      page.fail(error)
    })

  /** From the first page. Without a change, what is shown stays until the answer is there. */
  async function show(change?: ZarvicCompletionFilters) {
    filters = { ...filters, ...change }
    pages = 1
    forgetPosition()
    if (change || panel.value) await page.reload({ anew: true })
    else await readAgain().catch((error) => panel.value || toastFailure(error, FAILED))
  }

  const loadMore = useAction(async () => {
    const held = data.value
    if (!held || panel.value || busy.value || !hasMore(held)) return
    const current = () => data.value === held && !busy.value && !panel.value
    moreFailed.value = false
    try {
      const longer = await withNextPage(held)
      if (!current()) return
      if (longer) data.value = longer
      else await readAgain()
    } catch (error) {
      if (!current()) return
      if ([...FORBIDDEN, AUTH_REQUIRED].includes(errorCode(error))) page.fail(error)
      else moreFailed.value = true
    }
  })

  /** A retry lets the server choose again: the filter may be what failed. */
  function act() {
    if (panel.value?.state === 'error') {
      filters = {}
      pages = 1
      forgetPosition()
    }
    return page.act()
  }

  onPullDownRefresh(() => show())
  onReachBottom(() => loadMore())
  return { data, panel, busy, act, show, loadMore, moreFailed }
}
