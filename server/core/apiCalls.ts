/** Runs the handlers of endpoints, and turns their results into responses. */

import { enforceAccountDeletion } from './accountDeletion'
import type { Database } from './database'
import { ApiError, rejectWithCode, RESPONSE_CODE, type Call, type Handler, type RawHandler } from './endpoints'
import { toWebRequest, type HttpResponse, type ReceivedRequest } from './http'
import type { ResponseOverride } from './overrides'
import type { Route } from './routes'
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

/** Returns the function `callEndpoint`, which runs the handler of a route and resolves with the response. */
export function createApiCaller({ db, signatureSettings, log, onMissingHandler }: Options) {
  async function callEndpoint(
    route: Route | undefined,
    request: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<ApiResponse> {
    if (route && 'raw' in route.handler) return callRawHandler(route.handler, route.pathParam, request, override)
    const envelope = await createEnvelope(route, request, override)
    return {
      status: 200,
      type: 'application/json; charset=utf-8',
      body: JSON.stringify(envelope),
      code: envelope.code,
    }
  }

  /** Puts the result of the handler into an envelope, or the `ApiError` that it has thrown. */
  async function createEnvelope(
    route: Route | undefined,
    request: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<Envelope> {
    try {
      if (override.code) rejectWithCode(override.code, override.msg ?? '操作失败', override.data)
      // If a test sets the data, the handler doesn't run, and nothing checks the signature and the login.
      const result = 'data' in override ? override.data : await runHandler(route, request)
      const data = override.transform ? override.transform(result) : result
      return { code: RESPONSE_CODE.SUCCESS, msg: 'success', data: data ?? null }
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      return { code: error.code, msg: error.msg, data: error.data ?? null }
    }
  }

  function runHandler(route: Route | undefined, request: ReceivedRequest): unknown {
    if (!route) {
      onMissingHandler(request.path)
      return rejectWithCode(RESPONSE_CODE.UNKNOWN_ENDPOINT, `接口不存在：${request.path}`)
    }
    const { handler, pathParam } = route
    if ('unsigned' in handler) return handler.unsigned(createCall(request, pathParam))
    // `callEndpoint` has already handled raw handlers, so this one is a function.
    return (handler as Handler)(authenticate(request, pathParam))
  }

  async function callRawHandler(
    handler: RawHandler,
    pathParam: string,
    request: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<ApiResponse> {
    const response = await handler.raw(toWebRequest(request), createCall(request, pathParam), (fields) =>
      authenticate(request, pathParam, fields),
    )
    const { status, headers } = response
    const type = headers.get('content-type') ?? 'text/plain'
    // Of the options that concern the data, only `transform` works here. `code`, `msg` and `data` are for envelopes.
    if (override.transform && type.includes('json')) {
      return { status, headers, type, body: JSON.stringify(override.transform(await response.json())) }
    }
    return { status, headers, type, body: Buffer.from(await response.arrayBuffer()) }
  }

  /**
   * Returns the call for a handler. Rejects the request if its signature or login is invalid, or if the user has asked
   * to delete the account. `fields` is for raw handlers, which read the fields by themselves.
   */
  function authenticate(request: ReceivedRequest, pathParam: string, fields = request.fields): Call {
    const call = createCall(request, pathParam, fields)
    if (fields.sign !== computeSignature(fields, signatureSettings)) {
      rejectWithCode(RESPONSE_CODE.WRONG_SIGNATURE, '签名错误')
    }
    if (fields.token && !call.user) rejectWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '登录已过期，请重新登录')
    enforceAccountDeletion(db, call.user, request.path)
    return call
  }

  function createCall(request: ReceivedRequest, pathParam: string, fields = request.fields): Call {
    const user = findUser(db, getLoginTokens(db).get(fields.token))
    return {
      db,
      fields,
      user,
      requireUser: () => user ?? rejectWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '请先登录'),
      platform: fields.sourceType === 'I' ? 'I' : 'A',
      pathParam,
      origin: `http://${request.headers.host}`,
      log,
    }
  }

  return callEndpoint
}
