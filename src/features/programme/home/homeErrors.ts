/** What the home page shows after an error. */

import {
  PERIOD_ACCESS_DENIED,
  getErrorText,
  getProgrammeErrorCode,
  getUserMessage,
  NOT_A_PROGRAMME_PERIOD,
} from '../errors'
import type { ErrorState } from '../errorState'

/** `network` stands for all other errors. Most of them are lost connections. */
type LearningErrorKind = 'outOfScope' | 'forbidden' | 'unauthenticated' | 'network'

/**
 * The server has no single code for a missing or expired login. It may also send `请先登录`, `无token信息`, `Token 已过期`, or
 * the code 401.
 */
const MISSING_LOGIN = /ZV_AUTH_REQUIRED|未登录|请先登录|无\s*token|token.*(失效|过期)|unauth|\b401\b/i

export function getErrorKind(error: unknown): LearningErrorKind {
  const code = getProgrammeErrorCode(error)
  if (code === NOT_A_PROGRAMME_PERIOD) return 'outOfScope'
  if (code === PERIOD_ACCESS_DENIED) return 'forbidden'
  return MISSING_LOGIN.test(getErrorText(error)) ? 'unauthenticated' : 'network'
}

export const LOG_IN_TO_STUDY = '登录后继续学习'

export function describeHomeError(error: unknown): ErrorState {
  switch (getErrorKind(error)) {
    case 'unauthenticated':
      return { state: 'unauthenticated', title: LOG_IN_TO_STUDY, description: '登录状态已失效，请重新登录后继续。' }
    case 'forbidden':
      return { state: 'forbidden', title: '当前期次暂不可进入', description: '您当前没有这个期次的有效学员身份。' }
    case 'outOfScope':
      return {
        state: 'outOfScope',
        title: '请从原实战班进入',
        description: '当前期次使用原实战班学习页面，请返回后重新进入。',
      }
    case 'network':
      return {
        state: 'error',
        title: '学习内容暂时没有准备好',
        description: getUserMessage(error, '网络连接异常，请稍后重试。'),
      }
  }
}

// The platform's name for this function.
export { getErrorKind as resolveZarvicLearningErrorKind }
