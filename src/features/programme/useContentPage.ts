import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { currentActivityId, currentStudentId } from '@/store/currentClass'
import { INVALID_RESPONSE, PERIOD_ACCESS_DENIED_CODES, ZarvicError } from './errors'
import { loadLearningOverview } from './learningOverview'
import type { FindContent, ZarvicRouteScope } from './lookup'
import { leaveProgrammePage, getZarvicRoute } from './routes'
import { useProgrammePage, type ProgrammePageOptions } from './useProgrammePage'

interface LoadedContent {
  scope: ZarvicRouteScope
  content: ZarvicContent
  overview: ZarvicLearningOverview
}

/** The omitted options are the same for all these pages. */
interface ContentPageOptions<T> extends Omit<
  ProgrammePageOptions<ZarvicRouteScope, T>,
  'load' | 'leavePage' | 'actionLabels' | 'loginExpired' | 'forbiddenCodes'
> {
  /** One of the functions in `lookup.ts`. */
  findContent: FindContent
  /** Loads what else the page needs, and returns the data of the page. */
  load(loadedContent: LoadedContent): Promise<T> | T
}

const INVALID_CONTENT = 'ZV_CONTENT_INVALID'
const FORBIDDEN_CODES = [...PERIOD_ACCESS_DENIED_CODES, 'ZV_CONTENT_LOCKED', INVALID_CONTENT]

/**
 * The server has no single code for a missing or expired login. These pages offer the login if its message contains one
 * of these words, as in `Token 错误`.
 */
const MENTIONS_LOGIN = /未登录|token|unauth|401|ZV_AUTH_REQUIRED/i

/**
 * Loads the data for the page of a lesson, a meeting or homework, with `useProgrammePage`. These pages only show
 * content items that are in the student's learning overview.
 */
export function useContentPage<T>(options: ContentPageOptions<T>) {
  const { findContent, load: loadPageData, describeError, ...pageOptions } = options
  const { scope, loggedOut } = pageOptions
  // The player, and pages whose links don't contain these ids, use the stored ones.
  if (scope) {
    currentActivityId.set(scope.activityId)
    currentStudentId.set(scope.studentId)
  }
  const homeRoute = getZarvicRoute('home/Index', { activityId: scope?.activityId ?? '', tab: 'learning' })
  const leavePage = () => leaveProgrammePage(homeRoute)
  const loginExpiredState = {
    state: 'unauthenticated',
    title: loggedOut?.title,
    description: '登录状态已失效，请重新登录',
  } as const

  const page = useProgrammePage({
    ...pageOptions,
    async load(validScope) {
      const overview = await loadLearningOverview(validScope.activityId)
      // Every period has a delivery mode. Without one, the response is incomplete.
      if (!overview?.deliveryMode) throw new ZarvicError(INVALID_RESPONSE)
      const content = findContent(overview, validScope)
      if (!content) throw new ZarvicError(INVALID_CONTENT)
      return loadPageData({ scope: validScope, content, overview })
    },
    forbiddenCodes: FORBIDDEN_CODES,
    describeError(code, error) {
      const messageOrCode = String(error.msg || error.code) // The code may be 401.
      if (MENTIONS_LOGIN.test(messageOrCode)) return loginExpiredState
      return describeError?.(code, error)
    },
    actionLabels: { login: '登录后继续', back: '返回学习' },
    leavePage,
  })
  return { ...page, leavePage }
}
