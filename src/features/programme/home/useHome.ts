import { computed, ref } from 'vue'
import { onlinePracticeSignIn, updateZarvicContentProgress } from '@/apis/practice'
import type { ZarvicLearningOverview } from '@/apis/records/programme'
import { useAction } from '@/habits'
import { onReturn, push, type Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { learningOverview } from '../clock'
import { isCompleted, isProgrammePeriod, isZarvicContentOpen } from '../contents'
import { resolveZarvicLearningErrorKind, toastFailure, wordsOf, ZarvicError, type LearningErrorKind } from '../errors'
import { isMeeting } from '../meeting'
import { backFromZarvic, openZarvicTab, type TabKey } from '../routes'
import { useClock } from '../useClock'
import { useProgrammePage, type Failing } from '../useProgrammePage'
import { idOf } from '../values'
import { routeOf, type Row } from './rows'

const LOGIN = '登录后继续学习'
const FAILURES: Record<LearningErrorKind, Failing> = {
  unauthenticated: { state: 'unauthenticated', title: LOGIN, description: '登录状态已失效，请重新登录后继续。' },
  forbidden: { state: 'forbidden', title: '当前期次暂不可进入', description: '您当前没有这个期次的有效学员身份。' },
  outOfScope: {
    state: 'outOfScope',
    title: '请从原实战班进入',
    description: '当前期次使用原实战班学习页面，请返回后重新进入。',
  },
  network: { state: 'error', title: '学习内容暂时没有准备好' },
}

export function useHome(query: Query) {
  const activityId = idOf(query.activityId || storage.get('activityId'))
  const tab = ref<'learning' | 'course'>(query.tab === 'course' ? 'course' : 'learning')
  const now = useClock(1000)
  /** The record that starting will write: empty when the student has started, unknown until the first overview. */
  const onboardingKey = ref<string>()

  function keyToStart(overview: ZarvicLearningOverview): string {
    const studentId = idOf(overview.studentId || storage.get('studentId'))
    const key = `zarvic:onboarding:v1:${idOf(overview.activityId) || activityId}:${studentId}`
    return studentId && !storage.get(key) ? key : ''
  }

  /** On every visit after the first; the day's lessons don't wait for it. */
  function signInAgain() {
    onlinePracticeSignIn({ activityId }, { ignoreToast: true }).catch((error) =>
      toastFailure(error, '今日签到未完成，再次进入时会重试'),
    )
  }

  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const overview = await learningOverview(activityId)
      if (!isProgrammePeriod(overview)) throw new ZarvicError('当前期次未启用Zarvic学习模式。')
      if (overview.studentId) storage.set('studentId', overview.studentId)
      onboardingKey.value ??= keyToStart(overview)
      if (!onboardingKey.value) signInAgain()
      return overview
    },
    entry: { title: '未找到学习期次', description: '没有读取到当前期次，请返回后重新进入。' },
    guest: { title: LOGIN, description: '登录后即可继续当前期次的学习。' },
    explain: (_, failure) => ({
      description: wordsOf(failure, '网络连接异常，请稍后重试。'),
      ...FAILURES[resolveZarvicLearningErrorKind(failure)],
    }),
    labels: { login: '登录后继续', back: '返回上一页' },
    leave: backFromZarvic,
    daily: true,
  })
  const onboarding = computed(() => Boolean(onboardingKey.value))
  onReturn(() => {
    const missing = page.panel.value?.state === 'error' // such as what the day's change has taken away
    if (missing || (page.data.value && !onboarding.value)) void page.reload()
  })

  const context = computed(() => ({
    activityId: page.data.value?.activityId || activityId,
    studentId: page.data.value?.studentId,
  }))

  const beginLearning = useAction(async () => {
    try {
      await onlinePracticeSignIn({ activityId })
    } catch (error) {
      return toastFailure(error, '签到未完成，请重试开始学习')
    }
    storage.set(onboardingKey.value!, '1')
    tab.value = 'learning'
    onboardingKey.value = ''
  })

  const openContent = useAction(async (row: Row) => {
    const { content, homework } = row
    const route = routeOf(row, { ...context.value, now: now.value })
    if (!route) return toast(isZarvicContentOpen(content, now.value) ? '该内容入口正在配置中' : '内容尚未开放')
    // The lesson doesn't wait for this, and opens whatever becomes of it.
    if (!homework && !isMeeting(content) && !isCompleted(content))
      updateZarvicContentProgress(content.id, { activityId, completionStatus: 'IN_PROGRESS' }).catch(() => undefined)
    await push(route)
  })

  function selectTab(key: TabKey) {
    if (key === 'learning' || key === 'course') tab.value = key
    else openZarvicTab(key, activityId)
  }

  return { ...page, activityId, tab, now, context, onboarding, beginLearning, openContent, selectTab }
}
