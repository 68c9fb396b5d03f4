import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { INVALID_RESPONSE, PERIOD_ACCESS_DENIED_CODES, ZarvicError } from './errors'
import { loadLearningOverview } from './learningOverview'
import type { FindContent, ZarvicRouteScope } from './lookup'
import { backFromZarvic, getZarvicRoute } from './routes'
import { useProgrammePage, type ProgrammePageOptions } from './useProgrammePage'

interface LoadedContent {
  scope: ZarvicRouteScope
  content: ZarvicContent
  overview: ZarvicLearningOverview
}

type PageOptions<T> = ProgrammePageOptions<ZarvicRouteScope, T>
/** `useContentPage` itself sets the omitted options. */
interface ContentPageOptions<T> extends Omit<PageOptions<T>, 'load' | 'leavePage' | 'actionLabels' | 'loginExpired'> {
  /** One of the functions in `lookup.ts`. */
  findContent: FindContent
  /** Loads what else the page needs, and returns the data of the page. */
  load(loadedContent: LoadedContent): Promise<T> | T
}

const INVALID_CONTENT = 'ZV_CONTENT_INVALID'
const FORBIDDEN_CODES = [...PERIOD_ACCESS_DENIED_CODES, 'ZV_CONTENT_LOCKED', INVALID_CONTENT]

/**
 * Messages after which these pages offer the login. Unlike the home page, they do so for every message that mentions a
 * token, such as `Token 错误`.
 */
const MENTIONS_LOGIN = /未登录|token|unauth|401|ZV_AUTH_REQUIRED/i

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
  const loginExpiredState = {
    state: 'unauthenticated',
    title: options.loggedOut?.title,
    description: '登录状态已失效，请重新登录',
  } as const

  const page = useProgrammePage({
    ...options,
    async load(pageScope) {
      const overview = await loadLearningOverview(pageScope.activityId)
      // Every practical class has a delivery mode, so the response is incomplete.
      if (!overview?.deliveryMode) throw new ZarvicError(INVALID_RESPONSE)
      const content = options.findContent(overview, pageScope)
      if (!content) throw new ZarvicError(INVALID_CONTENT)
      return options.load({ scope: pageScope, content, overview })
    },
    forbidden: { ...options.forbidden, codes: FORBIDDEN_CODES },
    describeError(code, error) {
      // Without a message, the code may still be 401.
      if (MENTIONS_LOGIN.test(String(error.msg || error.code))) return loginExpiredState
      return options.describeError?.(code, error)
    },
    actionLabels: { login: '登录后继续', back: '返回学习' },
    leavePage,
  })
  return { ...page, leavePage }
}
