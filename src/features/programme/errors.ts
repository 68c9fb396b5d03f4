import { isHandledByApp, RequestError, toUserMessage } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { isRecord } from '@/utils/json'

/**
 * An error that the app finds by itself, such as an invalid response. Its `msg` may be a code such as
 * `ZV_SCOPE_REQUIRED`, as in errors from the server. Users never see these codes.
 */
export class ZarvicError extends RequestError {
  override get userMessage(): string {
    return getUserMessage(this)
  }
}

export const AUTH_REQUIRED = 'ZV_AUTH_REQUIRED'
/** The period doesn't run as this programme. */
export const SCOPE_REQUIRED = 'ZV_SCOPE_REQUIRED'
export const ACCESS_DENIED = 'ZV_PERIOD_ACCESS_DENIED'
/** With these codes the server rejects every request about a period. */
export const PERIOD_ACCESS_CODES = [SCOPE_REQUIRED, ACCESS_DENIED]

export const CLASS_NOT_READY = 'ZV_CLASS_NOT_READY'
/** With these codes the server rejects every request about a classmate. */
export const CLASS_ACCESS_CODES = [...PERIOD_ACCESS_CODES, CLASS_NOT_READY, 'ZV_STUDENT_NOT_FOUND']

/** Shown when another phone has submitted first, and the server accepts only one submission. */
export const ALREADY_SUBMITTED_MESSAGE = '此前已提交，以先前的内容为准'

/** Shown when a draft can't be stored. */
export const STORAGE_FULL_MESSAGE = '手机存储空间不足，关闭应用后这些内容会丢失'

export type LearningErrorKind = 'outOfScope' | 'forbidden' | 'unauthenticated' | 'network'

const MISSING_LOGIN = /ZV_AUTH_REQUIRED|未登录|请先登录|无\s*token|token.*(失效|过期)|unauth|\b401\b/i

export function resolveZarvicLearningErrorKind(error: unknown): LearningErrorKind {
  const code = getErrorCode(error)
  if (code === SCOPE_REQUIRED) return 'outOfScope'
  if (code === ACCESS_DENIED) return 'forbidden'
  return MISSING_LOGIN.test(getErrorText(error)) ? 'unauthenticated' : 'network'
}

/** Whether to open the period with the pages of the ordinary practical class. */
export const shouldFallbackToLegacyPractice = (error: unknown) => getErrorCode(error) === SCOPE_REQUIRED

/** What a page shows if the student has no access to its period. `undefined` for other codes. */
export function describePeriodError(code: string, title: string) {
  if (!PERIOD_ACCESS_CODES.includes(code)) return undefined
  const description = code === SCOPE_REQUIRED ? '当前期次不属于Zarvic' : '您暂时无法访问此期次'
  return { state: 'forbidden', title, description } as const
}

/** The first code such as `ZV_SCOPE_REQUIRED` in an error, or an empty text. */
export const getErrorCode = (error: unknown) => /ZV_[A-Z_]+/.exec(getErrorText(error))?.[0] ?? ''

function getErrorText(error: unknown): string {
  const texts = isRecord(error) ? [error.msg, error.message, error.code] : [error]
  return texts.filter(Boolean).join(' ')
}

/** Returns the error's own message if it is meant for users, otherwise `fallback`. */
export function getUserMessage(error: unknown, fallback = '暂时无法完成，请重试'): string {
  if (!(error instanceof RequestError) || error.status || getErrorCode(error)) return fallback
  const isChinese = /[\u4e00-\u9fff]/.test(error.msg)
  // `userMessage` of a `ZarvicError` would call this function again.
  return isChinese ? toUserMessage(error.msg) : fallback
}

/**
 * Returns the server's message if it has rejected the request. For other errors, such as a lost connection, returns
 * `fallback`.
 */
export const getRejectionMessage = (error: unknown, fallback: string) =>
  error instanceof RequestError && error.code ? getUserMessage(error, fallback) : fallback

/** Shows `message`, unless the app as a whole already reacts to the error. */
export function toastError(error: unknown, message = getUserMessage(error)) {
  if (!isHandledByApp(error)) toast(message)
}
