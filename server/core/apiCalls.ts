import { assertAccountIsKept, deleteDueAccounts } from './accountDeletion'
import type { Database } from './database'
import { ApiError, rejectWithCode, RESPONSE_CODE, type Call, type Handler, type RawHandler } from './endpoints'
import { toWebRequest, type HttpResponse, type ReceivedRequest } from './http'
import type { ResponseOverride } from './overrides'
import type { Route } from './routes'
import { computeSignature, type SignatureSettings } from './signature'
import { getUsers } from './users'

/**
 * All responses of the API have this format and the HTTP status 200. Only `code` says whether the call was rejected.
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

/** Returns a function that runs the handler of a request, and creates the response. */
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
    // Of the options that replace or change the data of a response, `transform` is the only one that works here.
    const type = headers.get('content-type') ?? 'text/plain'
    if (override.transform && type.includes('json')) {
      return { status, headers, type, body: JSON.stringify(override.transform(await response.json())) }
    }
    return { status, headers, type, body: Buffer.from(await response.arrayBuffer()) }
  }

  /**
   * Checks the signature, the login and the account of a call, and rejects it if one of them isn't valid. A raw handler
   * passes `fields` if it has read them itself.
   */
  function authenticate(request: ReceivedRequest, pathParam: string, fields = request.fields): Call {
    const call = createCall(request, pathParam, fields)
    if (fields.sign !== computeSignature(fields, signatureSettings)) {
      rejectWithCode(RESPONSE_CODE.WRONG_SIGNATURE, '签名错误')
    }
    if (fields.token && !call.user) rejectWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '登录已过期，请重新登录')
    // There is no timer that deletes accounts when they are due, so this happens before the next call.
    deleteDueAccounts(db)
    assertAccountIsKept(db, call.user, request.path)
    return call
  }

  function createCall(request: ReceivedRequest, pathParam: string, fields = request.fields): Call {
    const { all, tokens } = getUsers(db)
    const userId = tokens.get(fields.token ?? '')
    const user = all.find((account) => account.userId === userId)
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
