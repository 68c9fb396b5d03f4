/**
 * Sends requests to the platform's server. If the server rejects one, the user sees the server's message at once,
 * unless the caller suppresses it. Every failure rejects with a `RequestError`, whose `reason` says what is left for
 * the caller to do.
 */

import { config } from '@/config'
import { appConfig } from '@/navigation/appConfig'
import { toast } from '@/platform/feedback'
import { forwardAbort } from '@/utils/abort'
import { parseJson, removeNulls } from '@/utils/json'
import {
  createInvalidResponseError,
  createRejection,
  isReadableMessage,
  RequestError,
  RESPONSE_CODE,
} from './requestError'
import { signFields } from './signature'

// Callers import everything about requests from here.
export * from './requestError'
export * from './responses'

export type Fields = Record<string, unknown>

/** Every response of the platform's server has this form. */
export interface Envelope<T = unknown> {
  code: number
  msg: string
  data: T
}

export interface RequestOptions {
  /**
   * Resolve with the whole envelope instead of its data, even if the server rejects the request. This is for pages that
   * react to several codes. Only app-wide codes still reject.
   */
  isRes?: boolean
  /** Don't show the server's message if the server rejects the request. */
  ignoreToast?: boolean
  /** Like `ignoreToast`, but only for these messages. */
  silentErrorMessages?: string[]
  /** Send the request without the login token, because the user is logging in. */
  isAnonymous?: boolean
  /** Names of fields in which `null` doesn't mean a missing field. All other `null` fields are removed. */
  keepNulls?: string[]
  /** Aborts the request, which then fails as if the response had been lost. */
  signal?: AbortSignal
}

type Method = 'GET' | 'POST'

/** The server sends these codes if it no longer accepts the login. */
const LOGIN_ENDED_CODES = new Set<number>([
  RESPONSE_CODE.UNAUTHORIZED,
  RESPONSE_CODE.USER_LOGOUT,
  RESPONSE_CODE.PHONE_BOUND,
])

/** The app as a whole reacts to these codes, whichever request they answer: see `app/appWideCodes.ts`. */
const APP_WIDE_CODES = new Set<number>([
  ...LOGIN_ENDED_CODES,
  RESPONSE_CODE.LOGOUT_CALM,
  RESPONSE_CODE.CIRCLE_CLOSED,
  RESPONSE_CODE.GOAL_EXPIRED,
])

/**
 * The endpoints that resolve with the whole envelope instead of its data, by the last segment of their path. Unlike
 * with `isRes`, the request still rejects if the server rejects it.
 */
const RAW_ENVELOPE_URLS = new Set([
  'saveMemberFriend',
  'applyWithdrawal',
  'updateStudentRole',
  'sendFish',
  'givingLesson',
  'teamGivingLesson',
])

/** The HTTP status of every response while the server is down for maintenance. */
const MAINTENANCE_STATUS = 502

/** `src/app` replaces these functions, because this layer must not import from there. */
const hooks = {
  getToken: () => '',
  /**
   * Called if the server sends an app-wide code or is down for maintenance. `requestedAt` is when the request was sent,
   * in ms. After the user has left the login page, earlier requests don't open it again.
   */
  onAppWideCode: (_code: number | 'maintenance', _msg: string, _requestedAt?: number) => {},
  /** Called if the server has accepted the current login. */
  onTokenAccepted: () => {},
  /** Called with the message of a rejection that the user doesn't see because of the request's options. */
  onSilencedMessage: (_msg: string) => {},
  /** Called before each request. The returned function is called when the request has ended. */
  onRequestStart: () => () => {},
}
export function configureHttp(newHooks: Partial<typeof hooks>) {
  Object.assign(hooks, newHooks)
}

export const POST = <T = unknown>(path: string, fields?: Fields, options?: RequestOptions) =>
  request<T>('POST', path, fields, options)

export const GET = <T = unknown>(path: string, fields?: Fields, options?: RequestOptions) =>
  request<T>('GET', path, fields, options)

async function request<T>(method: Method, path: string, fields: Fields = {}, options: RequestOptions = {}): Promise<T> {
  const requestedAt = Date.now()
  const storedToken = hooks.getToken()
  const sentToken = options.isAnonymous ? '' : storedToken
  const envelope = await send(method, path, signFields(fields, sentToken), options.signal)
  // The server leaves an empty field out, or sends it as `null`. Now pages can treat both in the same way.
  removeNulls(envelope.data, options.keepNulls)
  if (APP_WIDE_CODES.has(envelope.code)) throw reportAppWideCode(envelope, storedToken, requestedAt)

  const rejection = envelope.code === RESPONSE_CODE.SUCCESS ? undefined : createRejection(envelope)
  if (rejection?.reason !== 'loginMissing') reportAcceptedToken(sentToken)

  if (options.isRes) return envelope as T
  if (rejection) {
    rejection.needsNoMessage = showServerMessage(rejection, options)
    throw rejection
  }
  const lastPathSegment = path.slice(path.lastIndexOf('/') + 1)
  return (RAW_ENVELOPE_URLS.has(lastPathSegment) ? envelope : envelope.data) as T
}

function reportAcceptedToken(sentToken: string) {
  // The user may have logged in again since the request was sent.
  const isCurrentToken = sentToken === hooks.getToken()
  if (sentToken && isCurrentToken) hooks.onTokenAccepted()
}

/** Tells the app about an app-wide code, and returns the error with which the request rejects. */
function reportAppWideCode({ code, msg }: Envelope, storedToken: string, requestedAt: number): RequestError {
  // If the user has logged in again since the request was sent, the end of the earlier login doesn't matter.
  const isOutdated = LOGIN_ENDED_CODES.has(code) && storedToken !== hooks.getToken()
  if (!isOutdated) hooks.onAppWideCode(code, msg, requestedAt)
  // Pages can offer a new login after an expired one. After all other codes, the app opens another page.
  const reason = code === RESPONSE_CODE.UNAUTHORIZED ? 'loginExpired' : 'redirected'
  return new RequestError(msg, reason, { code })
}

/**
 * Shows the server's message about a rejection, if the user should read it. Returns false if the page still has to show
 * a message of its own.
 */
function showServerMessage({ reason, code, msg }: RequestError, options: RequestOptions): boolean {
  if (reason === 'loginMissing') return false // The page asks the user to log in.
  if (code === RESPONSE_CODE.NO_PHONE) return true // The page asks for the phone number instead.
  if (options.ignoreToast || options.silentErrorMessages?.includes(msg)) {
    hooks.onSilencedMessage(msg)
    return true
  }
  if (!isReadableMessage(msg)) return false
  toast(msg)
  return true
}

/** Sends a request. Rejects if there is no valid response, but not if the server rejects the request. */
async function send(method: Method, path: string, fields: URLSearchParams, signal?: AbortSignal): Promise<Envelope> {
  const { status, text } = await fetchText(method, config.API + path, fields, signal)
  if (status === MAINTENANCE_STATUS) {
    hooks.onAppWideCode('maintenance', '')
    throw new RequestError('系统正在升级维护中…', 'maintenance', { status })
  }
  if (status !== 200) throw new RequestError('HTTP:状态码异常！', 'responseLost', { status })
  const envelope = parseEnvelope(text)
  if (!envelope) throw createInvalidResponseError()
  return envelope
}

async function fetchText(method: Method, url: string, fields: URLSearchParams, signal?: AbortSignal) {
  const headers: Record<string, string> = { 'x-unified-version': config.unifiedVersion }
  if (method === 'POST') headers['content-type'] = 'application/x-www-form-urlencoded;charset=UTF-8'
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), appConfig.networkTimeoutMs)
  const stopForwarding = forwardAbort(signal, controller)
  const onRequestEnd = hooks.onRequestStart()
  try {
    const response = await fetch(method === 'GET' ? `${url}?${fields}` : url, {
      method,
      headers,
      body: method === 'GET' ? undefined : fields.toString(),
      signal: controller.signal,
    })
    return { status: response.status, text: await response.text() }
  } catch {
    throw new RequestError('网络异常，请稍后再试!', 'responseLost')
  } finally {
    clearTimeout(timer)
    stopForwarding()
    onRequestEnd()
  }
}

/** Returns `undefined` if the text isn't a valid response of the platform's server. */
function parseEnvelope(text: string): Envelope | undefined {
  const envelope = parseJson<Envelope>(text)
  // The learning circle sends its codes as strings.
  const hasCode = /^-?\d+$/.test(String(envelope?.code))
  if (!envelope || !hasCode) return undefined
  return { ...envelope, code: Number(envelope.code), msg: String(envelope.msg ?? '').trim() }
}
