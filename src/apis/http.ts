import { config } from '@/config'
import { appConfig } from '@/navigation/appConfig'
import { toast } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import { forwardAbort } from '@/utils/abort'
import { getDate } from '@/utils/dates'
import {
  createInvalidResponseError,
  createRejection,
  isReadableMessage,
  RequestError,
  RESPONSE_CODE,
} from './requestError'
import { generateSignature, serializeField } from './signature'

/**
 * Sends requests to the platform's server. If the server rejects one, the user sees the server's message
 * at once, unless the caller suppresses it. Every failure rejects with a `RequestError`, whose `reason`
 * says what is left for the caller to do.
 */

// Callers import the errors from here, too.
export * from './requestError'

export type Fields = Record<string, unknown>

/** Every response of the platform's server has this form. */
export interface Envelope<T = unknown> {
  code: number
  msg: string
  data: T
}

export interface RequestOptions {
  /**
   * For pages that react to several codes themselves. The request then resolves with the whole envelope instead of its
   * data, even if the code means a rejection. Only app-wide codes still reject.
   */
  isRes?: boolean
  /** Don't show the server's message if it rejects the request. */
  ignoreToast?: boolean
  /** Messages of the server that aren't shown to the user. The request still rejects. */
  silentErrorMessages?: string[]
  /** Names of fields in which `null` means something other than a missing field. */
  keepNulls?: string[]
  /** Aborts the request, which then fails as if the response had been lost. */
  signal?: AbortSignal
}

type Method = 'GET' | 'POST'

/** The codes after which the login isn't valid any more. */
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

/** Endpoints that resolve with the whole envelope if they succeed, by the last segment of their path. */
const RAW_ENVELOPE_URLS = new Set([
  'saveMemberFriend',
  'applyWithdrawal',
  'updateStudentRole',
  'sendFish',
  'givingLesson',
  'teamGivingLesson',
])

/** `src/app` sets these functions, because this layer must not import from there. */
const hooks = {
  getToken: () => '',
  /**
   * The server sent an app-wide code, or is down for maintenance. `requestedAt` is when the request was sent, in ms.
   */
  onAppWideCode: (_code: number | 'maintenance', _msg: string, _requestedAt?: number) => {},
  /** The server has accepted the current login. */
  onTokenAccepted: () => {},
  /** The server rejected a request, and the caller has suppressed the message. */
  onSilencedMessage: (_msg: string) => {},
  /** A request is sent. The returned function is called when the request has ended. */
  onRequestStart: () => () => {},
}
export function configureHttp(newHooks: Partial<typeof hooks>) {
  Object.assign(hooks, newHooks)
}

export const POST = <T = unknown>(path: string, data?: Fields, options?: RequestOptions) =>
  request<T>('POST', path, data, options)

export const GET = <T = unknown>(path: string, data?: Fields, options?: RequestOptions) =>
  request<T>('GET', path, data, options)

async function request<T>(method: Method, path: string, data: Fields = {}, options: RequestOptions = {}): Promise<T> {
  const url = path.startsWith('/') ? config.API + path : path
  const requestedAt = Date.now()
  const storedToken = hooks.getToken()
  // A request for a new login must not carry the old one.
  const sentToken = /login/i.test(path) ? '' : storedToken
  const envelope = await send(method, url, signFields(data, sentToken), options.signal)
  const { code, msg } = envelope
  removeNulls(envelope.data, options.keepNulls)

  if (APP_WIDE_CODES.has(code)) {
    // If the user has logged in again meanwhile, the end of the old login doesn't matter.
    const isOutdated = LOGIN_ENDED_CODES.has(code) && storedToken !== hooks.getToken()
    if (!isOutdated) hooks.onAppWideCode(code, msg, requestedAt)
    const reason = code === RESPONSE_CODE.UNAUTHORIZED ? 'loginExpired' : 'redirected'
    throw new RequestError(msg, reason, { code })
  }
  if (sentToken && sentToken === hooks.getToken()) hooks.onTokenAccepted()

  if (options.isRes) return envelope as T
  if (code !== RESPONSE_CODE.SUCCESS) {
    const rejection = createRejection(envelope)
    rejection.isSilent = showOrSilence(rejection, options)
    throw rejection
  }
  const endpointName = url.slice(url.lastIndexOf('/') + 1)
  return (RAW_ENVELOPE_URLS.has(endpointName) ? envelope : envelope.data) as T
}

/**
 * Shows the message of a rejection, or does without it. Returns false if the page still has to tell the user something.
 */
function showOrSilence({ reason, code, msg }: RequestError, options: RequestOptions): boolean {
  if (reason === 'loginMissing') return false
  // The page asks for the phone number instead.
  if (code === RESPONSE_CODE.NO_PHONE) return true
  if (options.ignoreToast || options.silentErrorMessages?.includes(msg)) {
    hooks.onSilencedMessage(msg)
    return true
  }
  // The page shows a general message, but only if the user is waiting for the response.
  if (!isReadableMessage(msg)) return false
  toast(msg)
  return true
}

/** Sends a request. Rejects if there is no valid response, but not if the server rejects the request. */
async function send(method: Method, url: string, fields: URLSearchParams, signal?: AbortSignal): Promise<Envelope> {
  const { status, text } = await fetchText(method, url, fields, signal)
  if (status === 502) {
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
  try {
    const envelope = JSON.parse(text) as Envelope | null
    // The learning circle sends its codes as strings.
    const hasCode = /^-?\d+$/.test(String(envelope?.code))
    if (!envelope || !hasCode) return undefined
    return { ...envelope, code: Number(envelope.code), msg: String(envelope.msg ?? '').trim() }
  } catch {
    return undefined
  }
}

/** Turns the fields into the strings that are sent, and adds the signature and the login. */
function signFields(data: Fields, token: string): URLSearchParams {
  const fields: Record<string, string> = {}
  for (const [name, value] of Object.entries(data)) {
    if (value !== undefined && value !== null) fields[name] = serializeField(value)
  }
  fields.sign = generateSignature(fields, token, config.salt)
  if (token) Object.assign(fields, { postTime: getDate(Date.now()), token })
  fields.sourceType = isAndroid() ? 'A' : 'I'
  return new URLSearchParams(fields)
}

/**
 * The server leaves an empty field out, or sends it as `null`. Without the `null`,
 * optional fields and defaults work for both.
 */
function removeNulls(value: unknown, keptFields: string[] = []) {
  if (typeof value !== 'object' || value === null) return
  const record = value as Fields
  for (const name in record) {
    const isNullField = record[name] === null && !Array.isArray(value)
    if (isNullField && !keptFields.includes(name)) delete record[name]
    else removeNulls(record[name], keptFields)
  }
}
