/** Runs the handlers of endpoints, and turns their results into responses. */

import { deleteDueAccounts, rejectDuringDeletion } from './accountDeletion'
import type { Database } from './database'
import {
  ApiError,
  throwRejectionWithCode,
  RESPONSE_CODE,
  type Call,
  type Handler,
  type RawHandler,
  type UnsignedHandler,
} from './endpoints'
import { toWebRequest, type HttpResponse, type ReceivedRequest } from './http'
import type { ResponseOverride } from './overrides'
import type { RouteMatch } from './routes'
import { computeSignature, type SignatureSettings } from './signature'
import { findUser, getLoginTokens } from './users'

/**
 * The format of all API responses. Their HTTP status is always 200: only `code` says whether the request was rejected.
 */
interface Envelope {
  code: number
  msg: string
  data: unknown
}

/** An HTTP response, and the code in its envelope if there is one. */
type ApiResponse = HttpResponse & { code?: number }

interface Options {
  db: Database
  signatureSettings: SignatureSettings
  log(line: string): void
  /** Runs if no endpoint has the requested path. */
  onMissingHandler(path: string): void
}

/** Returns a function that runs the handler of an endpoint, and resolves with the response. */
export function createApiCaller({ db, signatureSettings, log, onMissingHandler }: Options) {
  async function callEndpoint(
    route: RouteMatch | undefined,
    request: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<ApiResponse> {
    const { handler, pathParam = '' } = route ?? {}
    if (handler && 'raw' in handler) return callRawHandler(handler, pathParam, request, override)
    const envelope = await toEnvelope(loadData(handler, pathParam, request, override))
    return {
      status: 200,
      type: 'application/json; charset=utf-8',
      body: JSON.stringify(envelope),
      code: envelope.code,
    }
  }

  /**
   * Resolves with the result of the handler. Tests can use `override` to reject the request, or to change the result.
   */
  async function loadData(
    handler: Handler | UnsignedHandler | undefined,
    pathParam: string,
    request: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<unknown> {
    if (override.code) throwRejectionWithCode(override.code, override.msg ?? '操作失败', override.data)
    // If a test sets the data, the handler doesn't run, and nothing checks the signature and the login.
    const data = 'data' in override ? override.data : await runHandler(handler, pathParam, request)
    return override.transform ? override.transform(data) : data
  }

  function runHandler(
    handler: Handler | UnsignedHandler | undefined,
    pathParam: string,
    request: ReceivedRequest,
  ): unknown {
    if (!handler) {
      onMissingHandler(request.path)
      return throwRejectionWithCode(RESPONSE_CODE.UNKNOWN_ENDPOINT, `接口不存在：${request.path}`)
    }
    if ('unsigned' in handler) return handler.unsigned(createCallForRequest(request, pathParam))
    return handler(createAuthenticatedCall(request, pathParam))
  }

  async function callRawHandler(
    handler: RawHandler,
    pathParam: string,
    request: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<ApiResponse> {
    const call = createCallForRequest(request, pathParam)
    // Raw handlers read the fields of an upload by themselves. With this function, they can then check the login.
    const authenticate = (fields: Call['fields']) => createAuthenticatedCall(request, pathParam, fields)
    const response = await handler.raw(toWebRequest(request), call, authenticate)
    const { status, headers } = response
    const type = headers.get('content-type') ?? 'text/plain'
    // Of the options that concern the data, only `transform` works here. `code`, `msg` and `data` are for envelopes.
    if (override.transform && type.includes('json')) {
      return { status, headers, type, body: JSON.stringify(override.transform(await response.json())) }
    }
    return { status, headers, type, body: Buffer.from(await response.arrayBuffer()) }
  }

  /** Rejects the request if its signature or login is invalid, or if the user has asked to delete the account. */
  function createAuthenticatedCall(request: ReceivedRequest, pathParam: string, fields = request.fields): Call {
    const call = createCallForRequest(request, pathParam, fields)
    if (fields.sign !== computeSignature(fields, signatureSettings)) {
      throwRejectionWithCode(RESPONSE_CODE.WRONG_SIGNATURE, '签名错误')
    }
    if (fields.token && !call.user) throwRejectionWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '登录已过期，请重新登录')
    deleteDueAccounts(db)
    rejectDuringDeletion(db, call.user, request.path)
    return call
  }

  function createCallForRequest(request: ReceivedRequest, pathParam: string, fields = request.fields): Call {
    const user = findUser(db, getLoginTokens(db).get(fields.token))
    return createCall({ db, fields, user, pathParam, origin: `http://${request.headers.host}`, log })
  }

  return callEndpoint
}

/** Creates the argument of a handler. `user` is `undefined` for a guest. */
export const createCall = (details: Omit<Call, 'requireUser' | 'platform'>): Call => ({
  ...details,
  requireUser: () => details.user ?? throwRejectionWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '请先登录'),
  platform: details.fields.sourceType === 'I' ? 'I' : 'A',
})

/**
 * Resolves with the response for a handler's result. If the handler has rejected the request with an `ApiError`, the
 * response contains the error.
 */
async function toEnvelope(result: Promise<unknown>): Promise<Envelope> {
  try {
    const data = await result
    return { code: RESPONSE_CODE.SUCCESS, msg: 'success', data: data ?? null }
  } catch (error) {
    if (!(error instanceof ApiError)) throw error
    return { code: error.code, msg: error.msg, data: error.data ?? null }
  }
}
