import { RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { isRecord } from '@/utils/json'

/** A refusal that the app works out itself. Like the server's, its `msg` may be a code, which no member gets to read. */
export class ZarvicError extends RequestError {
  override get words(): string {
    return wordsOf(this)
  }
}

export const AUTH_REQUIRED = 'ZV_AUTH_REQUIRED'
/** The period isn't run as a programme. */
export const SCOPE_REQUIRED = 'ZV_SCOPE_REQUIRED'
export const ACCESS_DENIED = 'ZV_PERIOD_ACCESS_DENIED'
/** What every page of a period is refused with. */
export const NOT_IN_PERIOD = [SCOPE_REQUIRED, ACCESS_DENIED]

export const CLASS_NOT_READY = 'ZV_CLASS_NOT_READY'
/** What every page about a classmate is refused with. */
export const NOT_IN_CLASS = [...NOT_IN_PERIOD, CLASS_NOT_READY, 'ZV_STUDENT_NOT_FOUND']

/** Why a tab of the period can't be shown. */
export function periodRefusal(code: string, title: string) {
  if (!NOT_IN_PERIOD.includes(code)) return undefined
  const description = code === SCOPE_REQUIRED ? '当前期次不属于Zarvic' : '您暂时无法访问此期次'
  return { state: 'forbidden', title, description } as const
}

/** All that a failure says, in one line. */
function errorText(error: unknown): string {
  return (isRecord(error) ? [error.msg, error.message, error.code] : [error]).filter(Boolean).join(' ')
}

/** The first programme code in a failure, or the empty text. */
export const errorCode = (error: unknown) => /ZV_[A-Z_]+/.exec(errorText(error))?.[0] ?? ''

export type LearningErrorKind = 'outOfScope' | 'forbidden' | 'unauthenticated' | 'network'
const LOGIN_WORDS = /ZV_AUTH_REQUIRED|未登录|请先登录|无\s*token|token.*(失效|过期)|unauth|\b401\b/i

export function resolveZarvicLearningErrorKind(error: unknown): LearningErrorKind {
  const code = errorCode(error)
  if (code === SCOPE_REQUIRED) return 'outOfScope'
  if (code === ACCESS_DENIED) return 'forbidden'
  return LOGIN_WORDS.test(errorText(error)) ? 'unauthenticated' : 'network'
}

/** The period stays on the practical class's own pages. */
export const shouldFallbackToLegacyPractice = (error: unknown) => errorCode(error) === SCOPE_REQUIRED

/** There can be only one, and another phone was first. */
export const EARLIER_STANDS = '此前已提交，以先前的内容为准'

/** A draft that only lasts as long as the app runs. */
export const NO_ROOM = '手机存储空间不足，关闭应用后这些内容会丢失'

/** Tells a failure in these words, unless the app as a whole answers it. */
export function toastFailure(error: unknown, words = wordsOf(error)) {
  if (!(error instanceof RequestError && error.handled)) toast(words)
}

/** What the server refused with, in words; a lost network gets the page's. */
export const refusalWords = (error: unknown, otherwise: string) =>
  error instanceof RequestError && error.code ? wordsOf(error, otherwise) : otherwise

/** A failure's own words where a member can read them, else the page's. */
export function wordsOf(error: unknown, otherwise = '暂时无法完成，请重试'): string {
  if (!(error instanceof RequestError) || error.status || errorCode(error)) return otherwise
  return /[\u4e00-\u9fff]/.test(error.msg) ? new RequestError(error.msg).words : otherwise
}
