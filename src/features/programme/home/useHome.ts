import { computed, ref } from 'vue'
import { updateZarvicContentProgress } from '@/apis/programme'
import { useAction } from '@/composables'
import { push, type Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { isContentCompleted, isContentOpen } from '../contents'
import type { ContentRow } from '../dayRows'
import { ZarvicError } from '../errors'
import { loadLearningOverview } from '../learningOverview'
import { isMeeting } from '../meeting'
import { isProgrammePeriod } from '../period'
import { leaveProgrammePage, openZarvicTab, type TabKey } from '../routes'
import { useProgrammePage } from '../useProgrammePage'
import { useProgrammeTime } from '../useProgrammeTime'
import { parseId } from '../values'
import { describeHomeError, LOG_IN_TO_STUDY } from './homeErrors'
import { getRowRoute } from './rows'
import { useOnboarding } from './useOnboarding'

/** How often texts such as the time until a meeting are updated. */
const CLOCK_INTERVAL_MS = 1000

/**
 * The home page of a period, which is one run of the class programme: the tabs "学习" and "课程", or the onboarding page on
 * the first visit.
 */
export function useHome(query: Query) {
  const activityId = parseId(query.activityId || currentActivityId.get())
  const tab = ref<'learning' | 'course'>(query.tab === 'course' ? 'course' : 'learning')
  const now = useProgrammeTime(CLOCK_INTERVAL_MS)
  function showLearningTab() {
    tab.value = 'learning'
  }
  const { isOnboarding, checkInUnlessOnboarding, beginLearning } = useOnboarding(activityId, showLearningTab)

  const page = useProgrammePage({
    scope: activityId || null, // Without an id, the page shows `invalidEntry`.
    async load() {
      const overview = await loadLearningOverview(activityId)
      // The user sees this text below the title "学习内容暂时没有准备好".
      if (!isProgrammePeriod(overview)) throw new ZarvicError('当前期次未启用Zarvic学习模式。')
      if (overview.studentId) currentStudentId.set(overview.studentId)
      checkInUnlessOnboarding(overview)
      return overview
    },
    invalidEntry: { title: '未找到学习期次', description: '没有读取到当前期次，请返回后重新进入。' },
    loggedOut: { title: LOG_IN_TO_STUDY, description: '登录后即可继续当前期次的学习。' },
    describeError: (_code, error) => describeHomeError(error),
    actionLabels: { login: '登录后继续', back: '返回上一页' },
    leavePage: () => leaveProgrammePage(),
    reloadOnReturn: true, // The student may have completed something on another page.
    reloadAtMidnight: true,
  })
  /** The ids that the routes to other pages contain. */
  const context = computed(() => ({ activityId, studentId: page.data.value?.studentId }))

  const openContent = useAction(async (row: ContentRow) => {
    const { content, homework: isHomework } = row
    const route = getRowRoute(row, { ...context.value, now: now.value })
    if (!route) return toast(isContentOpen(content, now.value) ? '该内容入口正在配置中' : '内容尚未开放')
    // Meetings have no progress, since nobody checks who has attended them.
    const hasProgress = !isHomework && !isMeeting(content)
    if (hasProgress && !isContentCompleted(content)) {
      // The page opens without waiting for this request, and opens even if the request fails.
      updateZarvicContentProgress(content.id, { activityId, completionStatus: 'IN_PROGRESS' }).catch(() => undefined)
    }
    await push(route)
  })

  function selectTab(key: TabKey) {
    if (key === 'learning' || key === 'course') tab.value = key
    else openZarvicTab(key, activityId)
  }

  return { ...page, activityId, tab, now, context, isOnboarding, beginLearning, openContent, selectTab }
}
