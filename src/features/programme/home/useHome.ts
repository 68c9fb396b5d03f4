import { computed, ref } from 'vue'
import { updateZarvicContentProgress } from '@/apis/programme'
import { useAction } from '@/composables'
import { onReturn, push, type Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { loadLearningOverview } from '../clock'
import { isContentCompleted, isProgrammePeriod, isZarvicContentOpen } from '../contents'
import { getUserMessage, resolveZarvicLearningErrorKind, ZarvicError, type LearningErrorKind } from '../errors'
import type { ErrorState } from '../errorState'
import { isMeeting } from '../meeting'
import { backFromZarvic, openZarvicTab, type TabKey } from '../routes'
import { useProgrammePage } from '../useProgrammePage'
import { useProgrammeTime } from '../useProgrammeTime'
import { parseId } from '../values'
import { getRowRoute, type ContentRow } from './rows'
import { useOnboarding } from './useOnboarding'

const LOG_IN_TO_STUDY = '登录后继续学习'
const ERROR_STATES: Record<LearningErrorKind, ErrorState> = {
  unauthenticated: {
    state: 'unauthenticated',
    title: LOG_IN_TO_STUDY,
    description: '登录状态已失效，请重新登录后继续。',
  },
  forbidden: { state: 'forbidden', title: '当前期次暂不可进入', description: '您当前没有这个期次的有效学员身份。' },
  outOfScope: {
    state: 'outOfScope',
    title: '请从原实战班进入',
    description: '当前期次使用原实战班学习页面，请返回后重新进入。',
  },
  network: { state: 'error', title: '学习内容暂时没有准备好' },
}

/**
 * The home page of a period, which is one run of the class programme: the tabs "学习" and "课程", or the onboarding page on
 * the first visit.
 */
export function useHome(query: Query) {
  const activityId = parseId(query.activityId || currentActivityId.get())
  const tab = ref<'learning' | 'course'>(query.tab === 'course' ? 'course' : 'learning')
  const now = useProgrammeTime(1000)
  const { isOnboarding, signInUnlessOnboarding, beginLearning } = useOnboarding(activityId, () => {
    tab.value = 'learning'
  })

  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const overview = await loadLearningOverview(activityId)
      if (!isProgrammePeriod(overview)) throw new ZarvicError('当前期次未启用Zarvic学习模式。')
      if (overview.studentId) currentStudentId.set(overview.studentId)
      signInUnlessOnboarding(overview)
      return overview
    },
    invalidEntry: { title: '未找到学习期次', description: '没有读取到当前期次，请返回后重新进入。' },
    loggedOut: { title: LOG_IN_TO_STUDY, description: '登录后即可继续当前期次的学习。' },
    describeError: (_, error) => ({
      description: getUserMessage(error, '网络连接异常，请稍后重试。'),
      ...ERROR_STATES[resolveZarvicLearningErrorKind(error)],
    }),
    actionLabels: { login: '登录后继续', back: '返回上一页' },
    leavePage: backFromZarvic,
    reloadAtMidnight: true,
  })
  const context = computed(() => ({
    activityId: page.data.value?.activityId || activityId,
    studentId: page.data.value?.studentId,
  }))

  onReturn(() => {
    const hasFailed = page.pageState.value?.state === 'error'
    const showsTabs = page.data.value && !isOnboarding.value
    if (hasFailed || showsTabs) void page.reload()
  })

  const openContent = useAction(async (row: ContentRow) => {
    const { content, homework: isHomework } = row
    const route = getRowRoute(row, { ...context.value, now: now.value })
    if (!route) return toast(isZarvicContentOpen(content, now.value) ? '该内容入口正在配置中' : '内容尚未开放')
    const startsContent = !isHomework && !isMeeting(content) && !isContentCompleted(content)
    if (startsContent) {
      // The page opens without waiting for this request, and also if the request fails.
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
