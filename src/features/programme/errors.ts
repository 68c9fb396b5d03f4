/**
 * The errors of the class programme, which the server calls Zarvic. The messages are codes such as `ZV_SCOPE_REQUIRED`,
 * which users must never see.
 *
 * To show an error, use `toastError`, or `getUserMessage` if the page shows the text itself. To react to a certain
 * error, compare `getProgrammeErrorCode` with the constants below.
 */

import { isHandledByApp, RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { isRecord } from '@/utils/json'

export const AUTH_REQUIRED = 'ZV_AUTH_REQUIRED'

/** The period isn't one of the programme, but of an ordinary practical class, which has other pages. */
export const NOT_A_PROGRAMME_PERIOD = 'ZV_SCOPE_REQUIRED'
export const PERIOD_ACCESS_DENIED = 'ZV_PERIOD_ACCESS_DENIED'
export const CLASS_NOT_READY = 'ZV_CLASS_NOT_READY'

/** The codes for users who have no access to the period. */
export const PERIOD_ACCESS_DENIED_CODES = [NOT_A_PROGRAMME_PERIOD, PERIOD_ACCESS_DENIED]

/** The codes for users who have no access to a classmate. */
export const CLASS_ACCESS_DENIED_CODES = [...PERIOD_ACCESS_DENIED_CODES, CLASS_NOT_READY, 'ZV_STUDENT_NOT_FOUND']

/** The app throws this instead of sending an invalid id. */
export const INVALID_REQUEST = 'ZV_REQUEST_INVALID'

/** The app throws this if a response is incomplete, or doesn't belong to the request. */
export const INVALID_RESPONSE = 'ZV_RESPONSE_INVALID'

/** Shown if the user has submitted the same form on another phone before. The server accepts only one submission. */
export const ALREADY_SUBMITTED_MESSAGE = '此前已提交，以先前的内容为准'

/** Shown if a draft can't be stored. */
export const STORAGE_FULL_MESSAGE = '手机存储空间不足，关闭应用后这些内容会丢失'

const DEFAULT_MESSAGE = '暂时无法完成，请重试'

/** An error that the app itself detects, such as an invalid response. The message is a code or a Chinese text. */
export class ZarvicError extends RequestError {
  /** Shared parts of the app show this text to users, so it must never be a code such as `ZV_SCOPE_REQUIRED`. */
  override get userMessage(): string {
    return isMeantForUsers(this) ? super.userMessage : DEFAULT_MESSAGE
  }
}

/** Returns the error's own message if it is meant for users, otherwise `fallback`. */
export const getUserMessage = (error: unknown, fallback = DEFAULT_MESSAGE): string =>
  error instanceof RequestError && isMeantForUsers(error) ? error.userMessage : fallback

/**
 * Whether users may see the message of an error. The server's messages for users are in Chinese. All others are codes
 * or technical.
 */
function isMeantForUsers(error: RequestError): boolean {
  const isChinese = /[\u4e00-\u9fff]/.test(error.msg)
  // Some technical messages are in Chinese, too: those of errors with an HTTP status, such as `HTTP:状态码异常！`.
  const isTechnical = error.status !== undefined || getProgrammeErrorCode(error) !== ''
  return isChinese && !isTechnical
}

/**
 * Returns the server's message if the server has rejected the request and the message is meant for users. Otherwise,
 * for example after a lost connection, returns `fallback`.
 */
export const getRejectionMessage = (error: unknown, fallback: string) =>
  error instanceof RequestError && error.code ? getUserMessage(error, fallback) : fallback

/** Shows `message`, unless the app already reacts to the error everywhere, for example by opening the login page. */
export function toastError(error: unknown, message = getUserMessage(error)) {
  if (!isHandledByApp(error)) toast(message)
}

/**
 * Returns the first code such as `ZV_SCOPE_REQUIRED` in the texts of an error, or an empty string. This isn't the
 * error's `code`, which is a number.
 */
export const getProgrammeErrorCode = (error: unknown) => /ZV_[A-Z_]+/.exec(getErrorText(error))?.[0] ?? ''

/** Joins all texts of an error, and its numeric `code`. */
export function getErrorText(error: unknown): string {
  const texts = isRecord(error) ? [error.msg, error.message, error.code] : [error]
  return texts.filter(Boolean).join(' ')
}

/** Whether the period belongs to an ordinary practical class, so that it has to open with the pages of such a class. */
export const belongsToOrdinaryClass = (error: unknown) => getProgrammeErrorCode(error) === NOT_A_PROGRAMME_PERIOD

// The platform's name for this function.
export { belongsToOrdinaryClass as shouldFallbackToLegacyPractice }
