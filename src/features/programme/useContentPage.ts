import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { storage } from '@/platform/storage'
import { learningOverview } from './clock'
import { NOT_IN_PERIOD, ZarvicError } from './errors'
import type { ZarvicRouteScope } from './lookup'
import { backFromZarvic, zarvicRoute } from './routes'
import { useProgrammePage, type ProgrammePage } from './useProgrammePage'

interface Found {
  scope: ZarvicRouteScope
  content: ZarvicContent
  overview: ZarvicLearningOverview
}
interface ContentPage<T> extends Omit<ProgrammePage<ZarvicRouteScope, T>, 'load' | 'leave' | 'labels' | 'expired'> {
  find(overview: ZarvicLearningOverview | null, scope: ZarvicRouteScope): ZarvicContent | null
  /** What the page needs beyond the content. */
  load(found: Found): Promise<T> | T
}

const LOGIN_WORDS = /未登录|token|unauth|401|ZV_AUTH_REQUIRED/i
const CLOSED = [...NOT_IN_PERIOD, 'ZV_CONTENT_LOCKED', 'ZV_CONTENT_INVALID']

/** A lesson, a meeting or a homework: it shows only what the student's overview holds as open. */
export function useContentPage<T>(page: ContentPage<T>) {
  const { scope } = page
  // The player and the practical class's pages read these.
  if (scope) {
    storage.set('activityId', scope.activityId)
    storage.set('studentId', scope.studentId)
  }
  const leave = () =>
    backFromZarvic(zarvicRoute('home/Index', { activityId: scope?.activityId ?? '', tab: 'learning' }))
  const expired = {
    state: 'unauthenticated',
    title: page.guest?.title,
    description: '登录状态已失效，请重新登录',
  } as const

  const state = useProgrammePage({
    ...page,
    async load(scope) {
      const overview = await learningOverview(scope.activityId)
      if (!overview?.deliveryMode) throw new ZarvicError('ZV_RESPONSE_INVALID')
      const content = page.find(overview, scope)
      if (!content) throw new ZarvicError('ZV_CONTENT_INVALID')
      return page.load({ scope, content, overview })
    },
    forbidden: { ...page.forbidden, codes: CLOSED },
    explain: (code, failure) =>
      LOGIN_WORDS.test(String(failure.msg || failure.code)) ? expired : page.explain?.(code, failure),
    labels: { login: '登录后继续', back: '返回学习' },
    leave,
  })
  return { ...state, leave }
}
