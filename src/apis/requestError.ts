/** The error with which requests fail, and functions that tell callers what an error means for them. */

import { toast } from '@/platform/feedback'

/**
 * The codes in the server's responses that concern more than one subject. All others mean that the server has rejected
 * the request, and only the pages of one subject know them.
 */
export const RESPONSE_CODE = {
  SUCCESS: 0,
  /** The account needs a phone number first. */
  NO_PHONE: 201,
  /** The server has ended this login. The message says why. */
  USER_LOGOUT: 202,
  /** The user has deleted the account, and can still undo that. */
  LOGOUT_CALM: 203,
  CIRCLE_CLOSED: 204,
  /** The account has a new phone number, which requires a new login. */
  PHONE_BOUND: 205,
  /** The login has expired. */
  UNAUTHORIZED: 403,
  /** A text contains words that the platform doesn't allow. The server's draft of the text lists them. */
  SENSITIVE_WORDS: 370042,
  GOAL_EXPIRED: 380012,
} as const

/** Why a request failed, and what that means for the caller. */
export type FailureReason =
  /**
   * The server has rejected the request, and `code` says why. The user has usually seen the server's message: see
   * `needsNoMessage`.
   */
  | 'rejected'
  /**
   * No valid response arrived. The server may have done what was requested. The caller has to find that out before it
   * sends the request again.
   */
  | 'responseLost'
  /** The user isn't logged in. The caller offers the login, for example with `openLoginOnError`. */
  | 'loginMissing'
  /** The user's login has expired. The app as a whole reacts, and the caller only resets its own state. */
  | 'loginExpired'
  /**
   * The app leads the user to another page, for example because the account was deleted. The caller only resets its own
   * state.
   */
  | 'redirected'
  /**
   * The server is down, and the app shows the maintenance page. As with `responseLost`, the server may have done its
   * work.
   */
  | 'maintenance'
  /** The app itself can't go on, for example because an upload has failed. The caller shows the message. */
  | 'other'

/** Every request that fails rejects with this error. The functions below say what the error means for its caller. */
export class RequestError extends Error {
  /** The code in the server's response, if there was a valid one. */
  code?: number
  /** The HTTP status, if the response was invalid. */
  status?: number
  /** The data in the server's response. */
  data?: unknown
  /** The page shows no message: the user has already seen the reason, or isn't meant to see it. */
  needsNoMessage = false

  constructor(
    /** The server's message. It may be empty, or a code for the pages. Users see `userMessage` instead. */
    public msg: string,
    public reason: FailureReason = 'other',
    details: Partial<Pick<RequestError, 'code' | 'status' | 'data' | 'needsNoMessage'>> = {},
  ) {
    super(msg)
    Object.assign(this, details)
  }

  get userMessage(): string {
    return toUserMessage(this.msg)
  }
}

/** The server may send such a message ("no token") with any code, instead of the code `UNAUTHORIZED`. */
const saysLoginMissing = (msg: string) => msg.includes('无token')

/** Creates the error for a response whose code isn't `SUCCESS`. */
export function createRejection({ code, msg, data }: { code: number; msg: string; data?: unknown }): RequestError {
  // `http.ts` handles the code `UNAUTHORIZED` itself, but uploads don't go through it.
  const needsLogin = code === RESPONSE_CODE.UNAUTHORIZED || saysLoginMissing(msg)
  const reason = needsLogin ? 'loginMissing' : 'rejected'
  return new RequestError(msg, reason, { code, data })
}

/**
 * Creates an error for which pages show no message, because the user already knows about the failure. They may have
 * canceled the request themselves.
 */
export const createSilentError = (msg = '') => new RequestError(msg, 'other', { needsNoMessage: true })

/** For a response without the data that the app needs. */
export const createInvalidResponseError = () =>
  new RequestError('服务器返回的数据有误，请稍后再试', 'responseLost', { status: 200 })

const hasReason = (error: unknown, ...reasons: FailureReason[]): boolean =>
  error instanceof RequestError && reasons.includes(error.reason)

export const isRejection = (error: unknown): error is RequestError => hasReason(error, 'rejected')

export const isResponseLost = (error: unknown): error is RequestError => hasReason(error, 'responseLost')

/** Whether the server may have done what was requested, although the request failed. */
export const mayHaveSucceeded = (error: unknown) => hasReason(error, 'responseLost', 'maintenance')

/**
 * Whether the app as a whole reacts to the error. The page that sent the request shows nothing and only resets its own
 * state.
 */
export const isHandledByApp = (error: unknown) => hasReason(error, 'loginExpired', 'redirected', 'maintenance')

/** Whether the request can succeed only after a login. */
export const isLoginRequired = (error: unknown) => hasReason(error, 'loginMissing', 'loginExpired')

/**
 * Whether a user can read the server's message. It may be empty, or a code such as `ZV_SCOPE_REQUIRED`, which the class
 * programme sends to its pages.
 */
export const isReadableMessage = (msg: string) => Boolean(msg) && !/ZV_[A-Z_]+/.test(msg)

/** Replaces messages of the server that a user wouldn't understand. */
export function toUserMessage(msg: string): string {
  if (saysLoginMissing(msg)) return '请先登录'
  return isReadableMessage(msg) ? msg : '暂时无法完成，请重试'
}

/** The message that the page still has to show for an error. Empty if there is nothing left to show. */
export function getMessageToShow(error: unknown): string {
  if (!(error instanceof RequestError)) return '操作失败，请稍后再试'
  if (error.needsNoMessage || isHandledByApp(error)) return ''
  return error.userMessage
}

/**
 * For callers that show no message themselves, because `http.ts` has normally shown the server's. If that was
 * unreadable, this shows a general one instead.
 */
export function toastIfNotShownYet(error: unknown) {
  if (!(error instanceof RequestError) || isReadableMessage(error.msg)) return
  const message = getMessageToShow(error)
  if (!message) return
  toast(message)
  error.needsNoMessage = true
}
