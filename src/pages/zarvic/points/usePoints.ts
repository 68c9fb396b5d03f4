import { shallowRef } from 'vue'
import type { ZarvicPointsRecord } from '@/apis/records/achievements'
import { usePagedList } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import { describePeriodError } from '@/features/programme/errorState'
import { leaveProgrammePage } from '@/features/programme/routes'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { loadPointsPage, INVALID_POINTS, type ZarvicPointsPage } from './points'

const LOAD_FAILED = '暂时无法加载积分'

/**
 * Loads the student's points, and page by page the history of how the student earned them. Each response also contains
 * the current number of points.
 */
export function usePoints(activityId: number) {
  const latestResponse = shallowRef<ZarvicPointsPage>()

  const list = usePagedList<ZarvicPointsRecord>({
    async load({ page, size, isLatest }) {
      const previousResponse = page > 1 ? latestResponse.value : undefined
      const newResponse = await loadPointsPage(activityId, previousResponse?.nextCursor, size)
      // Another student may have logged in since the previous page was loaded. The list must not mix their points.
      const isOtherStudent = previousResponse !== undefined && previousResponse.myStudentId !== newResponse.myStudentId
      if (isOtherStudent) throw new ZarvicError(INVALID_POINTS)
      if (isLatest()) latestResponse.value = newResponse
      return { rows: newResponse.records, hasMore: newResponse.hasMore }
    },
    getKey: ({ id }) => id,
    size: 20,
    // Loads one page after the other, because each request needs the cursor from the previous response.
    loadsInSequence: true,
    immediate: false, // `useProgrammePage` loads the first page.
  })

  const { pageState, runStateAction } = useProgrammePage({
    scope: activityId || null, // The id is 0 if the link contains no valid one.
    async load() {
      await list.reload() // Never rejects, but sets `error`.
      if (list.error.value) throw list.error.value
      return 'loaded' // Nobody reads this value, but without one, `pageState` would stay in the state "loading".
    },
    invalidEntry: { title: '请从本期学习积分入口重新进入' },
    loggedOut: { title: '登录后查看学习积分' },
    describeError: (code) => describePeriodError(code, LOAD_FAILED),
    failed: { title: LOAD_FAILED },
    leavePage: leaveProgrammePage,
    reloadOnReturn: true,
  })

  return { latestResponse, list, pageState, runStateAction }
}
