import { config } from '@/config'
import { appConfig } from '@/navigation/appConfig'
import { toast } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import { getDate } from '@/utils/dates'
import { generateSignature, serializeField } from './signature'

export type Fields = Record<string, unknown>

/** Every response of the platform's server has this form. */
export interface Envelope<T = unknown> {
  code: number
  msg: string
  data: T
}

export interface RequestOptions {
  /** Resolve with the whole envelope, whatever its code. Only app-wide codes still reject. */
  isRes?: boolean
  /** Don't show the server's message if it rejects the request. */
  ignoreToast?: boolean
  /** Messages that aren't shown. The request rejects all the same. */
  silentErrorMessages?: string[]
  /** Names of fields in which `null` means something other than a missing field. */
  keepNulls?: string[]
  /** Aborts the request, which then fails as if the response had been lost. */
  signal?: AbortSignal
}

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

/** Endpoints that always resolve with the whole envelope, by the last segment of their path. */
const RAW_ENVELOPE_URLS = new Set([
  'saveMemberFriend',
  'applyWithdrawal',
  'updateStudentRole',
  'sendFish',
  'givingLesson',
  'teamGivingLesson',
])

const INVALID_RESPONSE = '服务器返回的数据有误，请稍后再试'

/**
 * Why a request failed. `code` is set if the server rejected the request, and `status` (of HTTP) if its response was
 * unusable. Without either there was no response.
 */
export class RequestError extends Error {
  code?: number
  status?: number
  data?: unknown
  /** The user has seen the message, or the caller asked not to show it. */
  wasShown = false
  /** The app as a whole reacts to this error. The page only resets its own state. */
  isHandled = false
  /** There was no valid response, so the server may or may not have done what was requested. */
  isOutcomeUnknown = false

  constructor(
    public msg: string,
    details: Partial<RequestError> = {},
  ) {
    super(msg)
    Object.assign(this, details)
  }

  /** The message in a form that can be shown to the user. */
  get userMessage(): string {
    if (isTokenMissing(this.msg)) return '请先登录'
    if (!this.msg || isInternalCode(this.msg)) return '暂时无法完成，请重试'
    return this.msg
  }

  /** The request can succeed only after a new login. */
  get requiresLogin(): boolean {
    return this.code === RESPONSE_CODE.UNAUTHORIZED || isTokenMissing(this.msg)
  }
}

/** Some services answer with this message instead of the code `UNAUTHORIZED`. */
const isTokenMissing = (msg: string) => msg.includes('无token')

/** The class programme sends codes such as `ZV_SCOPE_REQUIRED` as its message. They are meant for the pages, not for users. */
const isInternalCode = (msg: string) => /ZV_[A-Z_]+/.test(msg)

/** For a request whose caller can't go on without data: a successful response without any becomes an error. */
export function requireData<T>(data: T): NonNullable<T> {
  if (data === undefined || data === null) {
    throw new RequestError(INVALID_RESPONSE, { status: 200, isOutcomeUnknown: true })
  }
  return data
}

/** The message that the page still has to show for an error. Empty if the user has seen it, or if the app reacts to the error. */
export function unshownMessage(error: unknown): string {
  if (!(error instanceof RequestError)) return '操作失败，请稍后再试'
  return error.isHandled || error.wasShown ? '' : error.userMessage
}

/** Shows a general message if the server rejected the request without one. */
export function toastIfMessageEmpty(error: unknown) {
  if (!(error instanceof RequestError) || error.msg) return
  toast(unshownMessage(error))
  error.wasShown = true
}

/** The server has rejected this very request. A lost response, a missing login or an app-wide code doesn't count. */
export const isRejection = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.code !== undefined && !error.isHandled && !error.requiresLogin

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

/** There was no valid response, so the server may or may not have done what was requested. */
export const hasUnknownOutcome = (error: unknown) =>
  error instanceof RequestError && error.isOutcomeUnknown && !error.isHandled

/** What the rest of the app does for the request layer, which must not import from there. */
const hooks = {
  getToken: () => '',
  /** The server sent an app-wide code, or is down for maintenance. `requestedAt` is when the request was sent. */
  onAppWideCode: (_code: number | 'maintenance', _msg: string, _requestedAt?: number) => {},
  /** The server has accepted the present login. */
  onTokenAccepted: () => {},
  /** The server rejected a request with a message that isn't shown. */
  onSilencedMessage: (_msg: string) => {},
  /** A request is sent. The returned function is called when it has ended. */
  onRequestStart: () => () => {},
}
export function configureHttp(newHooks: Partial<typeof hooks>) {
  Object.assign(hooks, newHooks)
}

export const POST = <T = unknown>(path: string, data?: Fields, options?: RequestOptions) =>
  request<T>('POST', path, data, options)

export const GET = <T = unknown>(path: string, data?: Fields, options?: RequestOptions) =>
  request<T>('GET', path, data, options)

async function request<T>(
  method: 'GET' | 'POST',
  path: string,
  data: Fields = {},
  options: RequestOptions = {},
): Promise<T> {
  const url = path.startsWith('/') ? config.API + path : path
  const requestedAt = Date.now()
  const storedToken = hooks.getToken()
  // A request for a new login must not carry the old one.
  const token = /login/i.test(path) ? '' : storedToken
  const envelope = await send(method, url, signFields(data, token), options.signal)
  const { code, msg } = envelope
  removeNulls(envelope.data, options.keepNulls)

  if (APP_WIDE_CODES.has(code)) {
    // If the user has logged in again meanwhile, the end of the old login doesn't matter.
    const isOutdated = LOGIN_ENDED_CODES.has(code) && storedToken !== hooks.getToken()
    if (!isOutdated) hooks.onAppWideCode(code, msg, requestedAt)
    throw new RequestError(msg, { code, isHandled: true })
  }
  if (token && token === hooks.getToken()) hooks.onTokenAccepted()

  if (options.isRes) return envelope as T
  if (code !== RESPONSE_CODE.SUCCESS) throw createRejection(envelope, options)
  const endpointName = url.slice(url.lastIndexOf('/') + 1)
  return (RAW_ENVELOPE_URLS.has(endpointName) ? envelope : envelope.data) as T
}

/** Sends a request. Rejects if there is no valid response, but not if the server rejects the request. */
async function send(
  method: 'GET' | 'POST',
  url: string,
  fields: URLSearchParams,
  signal?: AbortSignal,
): Promise<Envelope> {
  const { status, text } = await fetchText(method, url, fields, signal)
  if (status === 502) {
    hooks.onAppWideCode('maintenance', '')
    throw new RequestError('系统正在升级维护中…', { status, isHandled: true, isOutcomeUnknown: true })
  }
  if (status !== 200) throw new RequestError('HTTP:状态码异常！', { status, isOutcomeUnknown: true })
  const envelope = parseEnvelope(text)
  if (!envelope) throw new RequestError(INVALID_RESPONSE, { status, isOutcomeUnknown: true })
  return envelope
}

async function fetchText(method: 'GET' | 'POST', url: string, fields: URLSearchParams, signal?: AbortSignal) {
  const headers: Record<string, string> = { 'x-unified-version': config.unifiedVersion }
  if (method === 'POST') headers['content-type'] = 'application/x-www-form-urlencoded;charset=UTF-8'
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), appConfig.networkTimeout)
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
    throw new RequestError('网络异常，请稍后再试!', { isOutcomeUnknown: true })
  } finally {
    clearTimeout(timer)
    stopForwarding()
    onRequestEnd()
  }
}

function parseEnvelope(text: string): Envelope | undefined {
  try {
    const envelope = JSON.parse(text) as Envelope | null
    // The learning circle sends its codes as texts.
    if (!envelope || !/^-?\d+$/.test(String(envelope.code))) return undefined
    return { ...envelope, code: Number(envelope.code), msg: String(envelope.msg ?? '').trim() }
  } catch {
    return undefined
  }
}

/** Shows the server's message, unless the caller will do so, and returns the error for the caller. */
function createRejection({ code, msg, data }: Envelope, options: RequestOptions): RequestError {
  const rejection = new RequestError(msg, { code, data, wasShown: true })
  if (isTokenMissing(msg)) {
    rejection.wasShown = false
    return rejection
  }
  if (code === RESPONSE_CODE.NO_PHONE) return rejection // the page asks for the phone number instead

  if (options.ignoreToast || options.silentErrorMessages?.includes(msg)) hooks.onSilencedMessage(msg)
  else if (!msg || isInternalCode(msg)) rejection.wasShown = false
  else toast(msg)
  return rejection
}

/** Turns the fields into the texts that are sent, and adds the signature and the login. */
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

/** The server leaves a field out or sends it as `null`. Removing the `null` lets optional fields and defaults work for both. */
function removeNulls(value: unknown, keptFields: string[] = []) {
  if (typeof value !== 'object' || value === null) return
  const record = value as Fields
  for (const name in record) {
    const isNullField = record[name] === null && !Array.isArray(value)
    if (isNullField && !keptFields.includes(name)) delete record[name]
    else removeNulls(record[name], keptFields)
  }
}

/** Aborts `controller` when `signal` aborts. Returns a function that ends this. */
export function forwardAbort(signal: AbortSignal | undefined, controller: AbortController): () => void {
  const abort = () => controller.abort()
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  return () => signal?.removeEventListener('abort', abort)
}
