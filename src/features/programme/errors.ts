import { isHandledByApp, RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { isRecord } from '@/utils/json'

/**
 * The errors of the class programme. The server's messages are codes such as `ZV_SCOPE_REQUIRED`, which users never
 * see. The pages show texts of their own instead.
 */

export const AUTH_REQUIRED = 'ZV_AUTH_REQUIRED'
/** The period, which is one run of a class, belongs to an ordinary practical class. Such classes have other pages. */
export const SCOPE_REQUIRED = 'ZV_SCOPE_REQUIRED'
export const ACCESS_DENIED = 'ZV_PERIOD_ACCESS_DENIED'
export const CLASS_NOT_READY = 'ZV_CLASS_NOT_READY'

/** The user has no access to the period. */
export const PERIOD_ACCESS_CODES = [SCOPE_REQUIRED, ACCESS_DENIED]
/** The user has no access to a classmate. */
export const CLASS_ACCESS_CODES = [...PERIOD_ACCESS_CODES, CLASS_NOT_READY, 'ZV_STUDENT_NOT_FOUND']

/** Shown if the user has submitted the same form on another phone before. The server accepts only one submission. */
export const ALREADY_SUBMITTED_MESSAGE = '此前已提交，以先前的内容为准'
/** Shown if a draft can't be stored. */
export const STORAGE_FULL_MESSAGE = '手机存储空间不足，关闭应用后这些内容会丢失'

const DEFAULT_MESSAGE = '暂时无法完成，请重试'

/** An error that the app itself detects, such as an invalid response. The message is a code or a Chinese text. */
export class ZarvicError extends RequestError {
  override get userMessage(): string {
    return isMeantForUsers(this) ? super.userMessage : DEFAULT_MESSAGE
  }
}

/** Returns the error's own message if it is meant for users, otherwise `fallback`. */
export const getUserMessage = (error: unknown, fallback = DEFAULT_MESSAGE): string =>
  error instanceof RequestError && isMeantForUsers(error) ? error.userMessage : fallback

function isMeantForUsers(error: RequestError): boolean {
  const isTechnical = Boolean(error.status || getErrorCode(error))
  const isChinese = /[\u4e00-\u9fff]/.test(error.msg)
  return isChinese && !isTechnical
}

/**
 * Returns the server's message if the server has rejected the request. For other errors, such as a lost connection,
 * returns `fallback`.
 */
export const getRejectionMessage = (error: unknown, fallback: string) =>
  error instanceof RequestError && error.code ? getUserMessage(error, fallback) : fallback

/** Shows `message`, unless the app as a whole already reacts to the error. */
export function toastError(error: unknown, message = getUserMessage(error)) {
  if (!isHandledByApp(error)) toast(message)
}

/** Returns the first code such as `ZV_SCOPE_REQUIRED` in an error, or an empty string. */
export const getErrorCode = (error: unknown) => /ZV_[A-Z_]+/.exec(getErrorText(error))?.[0] ?? ''

function getErrorText(error: unknown): string {
  const texts = isRecord(error) ? [error.msg, error.message, error.code] : [error]
  return texts.filter(Boolean).join(' ')
}

export type LearningErrorKind = 'outOfScope' | 'forbidden' | 'unauthenticated' | 'network'

/** For example `请先登录`, `无token信息`, `Token 已过期`, or the code 401. */
const MISSING_LOGIN = /ZV_AUTH_REQUIRED|未登录|请先登录|无\s*token|token.*(失效|过期)|unauth|\b401\b/i

export function resolveZarvicLearningErrorKind(error: unknown): LearningErrorKind {
  const code = getErrorCode(error)
  if (code === SCOPE_REQUIRED) return 'outOfScope'
  if (code === ACCESS_DENIED) return 'forbidden'
  return MISSING_LOGIN.test(getErrorText(error)) ? 'unauthenticated' : 'network'
}

/** Whether to open the period with the pages of an ordinary practical class. */
export const shouldFallbackToLegacyPractice = (error: unknown) => getErrorCode(error) === SCOPE_REQUIRED

/** Returns what a page shows if the user has no access to its period. `undefined` for all other codes. */
export function describePeriodError(code: string, title: string) {
  if (!PERIOD_ACCESS_CODES.includes(code)) return undefined
  const description = code === SCOPE_REQUIRED ? '当前期次不属于Zarvic' : '您暂时无法访问此期次'
  return { state: 'forbidden', title, description } as const
}
