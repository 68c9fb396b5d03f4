import { config } from '@/config'
import { appConfig } from '@/navigation/appConfig'
import { toast } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import { getDate } from '@/utils/dates'
import { generateSignature, textOf } from './signature'

export type Fields = Record<string, unknown>
export interface Envelope<T = unknown> {
  code: number
  msg: string
  data: T
}
export interface RequestOptions {
  /** Resolve with the whole envelope whatever its code; no toast, no rejection. */
  isRes?: boolean
  ignoreToast?: boolean
  /** Messages that aren't shown; the call still rejects. */
  silentErrorMessages?: string[]
  /** Fields of the answer where `null` says something else than a missing key. */
  keepNulls?: string[]
  /** Gives the call up, which then fails like one whose answer was lost. */
  signal?: AbortSignal
}

/** Why a call failed. A `code` is the server's own, a `status` the transport's; without either there was no answer. */
export class RequestError extends Error {
  code?: number
  status?: number
  data?: unknown
  /** The server's words were shown, or the caller wanted them kept quiet. */
  told = false
  /** The app as a whole answers this: pages clear their flags and say nothing. */
  handled = false
  /** The server said neither yes nor no, and may have done what it was asked. */
  lost = false
  constructor(
    public msg: string,
    more: Partial<RequestError> = {},
  ) {
    super(msg)
    Object.assign(this, more)
  }
  /** The message as a member may read it. */
  get words(): string {
    if (lacksToken(this.msg)) return '请先登录'
    return !this.msg || isBareCode(this.msg) ? '暂时无法完成，请重试' : this.msg
  }
  /** Only a login helps. */
  get asksForLogin(): boolean {
    return this.code === RESPONSE_CODE.UNAUTHORIZED || lacksToken(this.msg)
  }
}

/** Some services say so in place of `UNAUTHORIZED`. */
const lacksToken = (msg: string) => msg.includes('无token')

/** The class programme refuses with codes in place of words; they are for its pages, never for members. */
const isBareCode = (msg: string) => /ZV_[A-Z_]+/.test(msg)

export const RESPONSE_CODE = {
  SUCCESS: 0,
  NO_PHONE: 201,
  UNAUTHORIZED: 403,
  LOGOUT_CALM: 203,
  PHONE_BOUND: 205,
  USER_LOGOUT: 202,
  CIRCLE_CLOSED: 204,
  GOAL_EXPIRED: 380012,
  /** A text holds words that the platform doesn't allow. Its draft names them. */
  REFUSED_WORDS: 370042,
} as const
const APP_WIDE = new Set<number>([203, 205, 202, 204, 403, 380012])
const ENDS_LOGIN = new Set<number>([403, 202, 205])

/** Endpoints whose success resolves with the whole envelope, told by the last segment of their path. */
const RAW_ENVELOPE_URLS = new Set([
  'saveMemberFriend',
  'applyWithdrawal',
  'updateStudentRole',
  'sendFish',
  'givingLesson',
  'teamGivingLesson',
])

/** What the floors above lend to the request layer. */
const app = {
  token: () => '',
  /** A code that concerns the whole app, or "maintenance" for a server that is down; `sent` is when the call went out. */
  react: (_what: number | 'maintenance', _msg: string, _sent?: number) => {},
  /** The server knows the login that a call came with. */
  known: () => {},
  /** The message of a call that was to fail in silence. */
  overheard: (_msg: string) => {},
  /** A call goes out; what this answers is called when it has ended. */
  began: () => () => {},
}
export const configureHttp = (parts: Partial<typeof app>) => {
  Object.assign(app, parts)
}

const BROKEN = '服务器返回的数据有误，请稍后再试'

/** Ends one thing with another; answers how to untie them. */
export function follow(signal: AbortSignal | undefined, late: AbortController): () => void {
  const abort = () => late.abort()
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  return () => signal?.removeEventListener('abort', abort)
}

const sourceType = () => (isAndroid() ? 'A' : 'I')

function signed(data: Fields, token: string): URLSearchParams {
  const fields: Record<string, string> = {}
  for (const [name, value] of Object.entries(data))
    if (value !== undefined && value !== null) fields[name] = textOf(value)
  fields.sign = generateSignature(fields, token, config.salt)
  if (token) Object.assign(fields, { postTime: getDate(Date.now()), token })
  fields.sourceType = sourceType()
  return new URLSearchParams(fields)
}

/**
 * The server says "nothing" in two ways. Here a field that is `null` becomes one that is left out,
 * so that the records' optional fields and every default hold for both.
 */
function dropNulls(value: unknown, keep: string[] = []) {
  if (typeof value !== 'object' || value === null) return
  const record = value as Fields
  for (const name in record) {
    if (record[name] === null && !Array.isArray(value) && !keep.includes(name)) delete record[name]
    else dropNulls(record[name], keep)
  }
}

async function send(
  method: 'GET' | 'POST',
  url: string,
  body: URLSearchParams,
  signal?: AbortSignal,
): Promise<Envelope> {
  const headers: Record<string, string> = { 'x-unified-version': config.unifiedVersion }
  if (method === 'POST') headers['content-type'] = 'application/x-www-form-urlencoded;charset=UTF-8'
  const late = new AbortController()
  const timer = setTimeout(() => late.abort(), appConfig.networkTimeout)
  const undo = follow(signal, late)
  const ended = app.began()
  let answer: Response
  let text: string
  try {
    answer = await fetch(method === 'GET' ? `${url}?${body}` : url, {
      method,
      headers,
      body: method === 'GET' ? undefined : body.toString(),
      signal: late.signal,
    })
    text = await answer.text()
  } catch {
    throw new RequestError('网络异常，请稍后再试!', { lost: true })
  } finally {
    clearTimeout(timer)
    undo()
    ended()
  }
  if (answer.status === 502) {
    app.react('maintenance', '')
    throw new RequestError('系统正在升级维护中…', { status: 502, handled: true, lost: true })
  }
  if (answer.status !== 200) throw new RequestError('HTTP:状态码异常！', { status: answer.status, lost: true })
  try {
    const envelope = JSON.parse(text) as Envelope
    // The learning circle also writes its codes as texts.
    if (/^-?\d+$/.test(String(envelope?.code)))
      return { ...envelope, code: Number(envelope.code), msg: String(envelope.msg ?? '').trim() }
  } catch {
    /* said below */
  }
  throw new RequestError(BROKEN, { status: 200, lost: true })
}

async function request<T>(
  method: 'GET' | 'POST',
  path: string,
  data: Fields = {},
  options: RequestOptions = {},
): Promise<T> {
  const url = path.startsWith('/') ? config.API + path : path
  const login = app.token()
  const sent = Date.now()
  // Whoever logs in, or asks for a code for that, isn't logged in yet, whatever is stored.
  const token = /login/i.test(path) ? '' : login
  const envelope = await send(method, url, signed(data, token), options.signal)
  const { code, msg } = envelope
  dropNulls(envelope.data, options.keepNulls)

  if (APP_WIDE.has(code)) {
    // The answer to an earlier login says nothing about the present one.
    if (!ENDS_LOGIN.has(code) || login === app.token()) app.react(code, msg, sent)
    throw new RequestError(msg, { code, handled: true })
  }
  if (token && token === app.token()) app.known()
  if (options.isRes) return envelope as T
  if (code === RESPONSE_CODE.SUCCESS)
    return (RAW_ENVELOPE_URLS.has(url.slice(url.lastIndexOf('/') + 1)) ? envelope : envelope.data) as T

  // That a login is missing, or a refusal without words, is news only to whoever waits for the answer.
  const refusal = new RequestError(msg, { code, data: envelope.data, told: !lacksToken(msg) })
  if (code !== RESPONSE_CODE.NO_PHONE && !lacksToken(msg)) {
    if (options.ignoreToast || options.silentErrorMessages?.includes(msg)) app.overheard(msg)
    else if (!msg || isBareCode(msg)) refusal.told = false
    else toast(msg)
  }
  throw refusal
}

export const POST = <T = unknown>(path: string, data?: Fields, options?: RequestOptions) =>
  request<T>('POST', path, data, options)
export const GET = <T = unknown>(path: string, data?: Fields, options?: RequestOptions) =>
  request<T>('GET', path, data, options)

/** For a call that is no use without its answer: a success that brings nothing fails like a broken one. */
export function required<T>(answer: T): NonNullable<T> {
  if (answer === undefined || answer === null) throw new RequestError(BROKEN, { status: 200, lost: true })
  return answer
}

/** The words for a failure that nobody has told the member yet; nothing for all others. */
export function untold(error: unknown): string {
  if (!(error instanceof RequestError)) return '操作失败，请稍后再试'
  return error.handled || error.told ? '' : error.words
}

/** Tells of a refusal without words before the page says what it knows of it: that is what stays. */
export function tellIfWordless(error: unknown) {
  if (!(error instanceof RequestError) || error.msg) return
  toast(untold(error))
  error.told = true
}

/**
 * The server itself said no. A lost network, a broken answer, a missing login or a code for the whole app says nothing about
 * the matter.
 */
export const isRefusal = (error: unknown): error is RequestError =>
  error instanceof RequestError && error.code !== undefined && !error.handled && !error.asksForLogin

export const isUnanswered = (error: unknown) => error instanceof RequestError && error.lost && !error.handled
