import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { loadLearningOverview } from './clock'
import { PERIOD_ACCESS_CODES, ZarvicError } from './errors'
import type { ZarvicRouteScope } from './lookup'
import { backFromZarvic, getZarvicRoute } from './routes'
import { useProgrammePage, type ProgrammePageOptions } from './useProgrammePage'

interface LoadedContent {
  scope: ZarvicRouteScope
  content: ZarvicContent
  overview: ZarvicLearningOverview
}

type PageOptions<T> = ProgrammePageOptions<ZarvicRouteScope, T>
interface ContentPageOptions<T> extends Omit<PageOptions<T>, 'load' | 'leavePage' | 'actionLabels' | 'loginExpired'> {
  /** Finds the content item in the learning overview. Returns `null` if the student can't open it. */
  findContent(overview: ZarvicLearningOverview | null, scope: ZarvicRouteScope): ZarvicContent | null
  /** Loads what else the page needs, and returns the data of the page. */
  load(loadedContent: LoadedContent): Promise<T> | T
}

/** These pages offer the login for every message that mentions a token, whatever else the message says. */
const MISSING_LOGIN = /未登录|token|unauth|401|ZV_AUTH_REQUIRED/i
const FORBIDDEN_CODES = [...PERIOD_ACCESS_CODES, 'ZV_CONTENT_LOCKED', 'ZV_CONTENT_INVALID']

/**
 * `useProgrammePage` for the pages of lessons, meetings and homework. They only show content items that are in the
 * student's learning overview.
 */
export function useContentPage<T>(options: ContentPageOptions<T>) {
  const { scope } = options
  // Pages whose links don't contain these ids use the stored ones.
  if (scope) {
    currentActivityId.set(scope.activityId)
    currentStudentId.set(scope.studentId)
  }
  const homeRoute = getZarvicRoute('home/Index', { activityId: scope?.activityId ?? '', tab: 'learning' })
  const leavePage = () => backFromZarvic(homeRoute)
  const loginExpired = {
    state: 'unauthenticated',
    title: options.loggedOut?.title,
    description: '登录状态已失效，请重新登录',
  } as const

  const page = useProgrammePage({
    ...options,
    async load(pageScope) {
      const overview = await loadLearningOverview(pageScope.activityId)
      if (!overview?.deliveryMode) throw new ZarvicError('ZV_RESPONSE_INVALID')
      const content = options.findContent(overview, pageScope)
      if (!content) throw new ZarvicError('ZV_CONTENT_INVALID')
      return options.load({ scope: pageScope, content, overview })
    },
    forbidden: { ...options.forbidden, codes: FORBIDDEN_CODES },
    describeError(code, error) {
      if (MISSING_LOGIN.test(String(error.msg || error.code))) return loginExpired
      return options.describeError?.(code, error)
    },
    actionLabels: { login: '登录后继续', back: '返回学习' },
    leavePage,
  })
  return { ...page, leavePage }
}
