import { toast } from '@/platform/feedback'

/**
 * Codes in the server's responses. All others mean that the server has rejected the
 * request, and only some pages know them.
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
  UNAUTHORIZED: 403,
  /** A text contains words that the platform doesn't allow. The server's draft of the text lists them. */
  SENSITIVE_WORDS: 370042,
  GOAL_EXPIRED: 380012,
} as const

/** Why a request failed, and what that means for the caller. */
export type FailureReason =
  /**
   * The server has rejected the request, and `code` says why. The user has usually seen the server's message: see
   * `isSilent`.
   */
  | 'rejected'
  /**
   * No valid response arrived. The server may have done what was requested, so the caller has to find that
   * out before it sends the request again.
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
  /** The app itself has found an obstacle, such as a missing field in the response. The caller shows the message. */
  | 'other'

/** Every request that fails rejects with this error. The functions below say what the error means for its caller. */
export class RequestError extends Error {
  /** The code in the server's response, if there was a valid one. */
  code?: number
  /** The HTTP status, if the response was invalid. */
  status?: number
  /** The data in the server's response. */
  data?: unknown
  /** No page shows the message, because the user has already seen it or the caller has asked for silence. */
  isSilent = false

  constructor(
    /** The server's message, which may be empty or a code for the pages. Users see `userMessage`. */
    public msg: string,
    public reason: FailureReason = 'other',
    details: Partial<Pick<RequestError, 'code' | 'status' | 'data' | 'isSilent'>> = {},
  ) {
    super(msg)
    Object.assign(this, details)
  }

  get userMessage(): string {
    return toUserMessage(this.msg)
  }
}

/** Creates the error for a response whose code isn't `SUCCESS`. */
export function createRejection({ code, msg, data }: { code: number; msg: string; data?: unknown }): RequestError {
  const needsLogin = code === RESPONSE_CODE.UNAUTHORIZED || isLoginMissing(msg)
  const reason = needsLogin ? 'loginMissing' : 'rejected'
  return new RequestError(msg, reason, { code, data })
}

/**
 * For a failure that the user already knows about, for example because they have
 * canceled the request. Pages don't show it.
 */
export const createSilentError = (msg = '') => new RequestError(msg, 'other', { isSilent: true })

/** Some services answer with such a message instead of the code `UNAUTHORIZED`. */
const isLoginMissing = (msg: string) => msg.includes('无token')

/**
 * The server's message may be empty, or a code such as `ZV_SCOPE_REQUIRED` that the class programme sends to its pages.
 */
export const isReadableMessage = (msg: string) => Boolean(msg) && !/ZV_[A-Z_]+/.test(msg)

/** Replaces messages of the server that a user wouldn't understand. */
export function toUserMessage(msg: string): string {
  if (isLoginMissing(msg)) return '请先登录'
  return isReadableMessage(msg) ? msg : '暂时无法完成，请重试'
}

const hasReason = (error: unknown, ...reasons: FailureReason[]): boolean =>
  error instanceof RequestError && reasons.includes(error.reason)

export const isRejection = (error: unknown): error is RequestError => hasReason(error, 'rejected')

/**
 * For requests that the server rejects if the user has no such record, for example no unpaid order. Other errors are
 * thrown, because they don't tell whether the record exists.
 */
export async function undefinedIfRejected<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    return await request
  } catch (error) {
    if (isRejection(error)) return undefined
    throw error
  }
}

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

/** The message that the page still has to show for an error. Empty if there is nothing left to show. */
export function getUnshownMessage(error: unknown): string {
  if (!(error instanceof RequestError)) return '操作失败，请稍后再试'
  return error.isSilent || isHandledByApp(error) ? '' : error.userMessage
}

/**
 * For pages that don't show rejections, since the user has already seen the server's message. If the server sent no
 * message, this shows a general one.
 */
export function toastIfMessageEmpty(error: unknown) {
  if (!(error instanceof RequestError) || error.msg) return
  toast(getUnshownMessage(error))
  error.isSilent = true
}

/** For a request whose caller can't go on without data: a successful response without any becomes an error. */
export function requireData<T>(data: T): NonNullable<T> {
  if (data === undefined || data === null) throw createInvalidResponseError()
  return data
}

export const createInvalidResponseError = () =>
  new RequestError('服务器返回的数据有误，请稍后再试', 'responseLost', { status: 200 })
