import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { checkAccountDeletion } from './accountDeletion'
import { Database } from './database'
import { ApiError, RESPONSE_CODE, rejectWithCode, type Call, type Handler, type RawHandler } from './endpoints'
import { readPlaylist, serveFile, serveMedia } from './files'
import { isMediaUrlValid, signMediaUrls } from './mediaUrls'
import { createOverrides, type ResponseOverride } from './overrides'
import { drawPicture } from './pictures'
import { loadRoutes, type Route } from './routes'
import { computeSignature } from './signature'
import { MISSING_AVATAR, users } from './users'

/** The mock server stands in for the platform's servers: its API, web pages, pictures and media files. */
export interface MockServer {
  db: Database
  /** All API calls that the server has received. */
  requests: ReceivedRequest[]
  /** Calls without a handler, and handlers that have thrown an unexpected error. */
  errors: string[]
  /** Changes the next responses for a path, or for all paths with this ending. Returns a function that stops it. */
  overrideResponse(path: string, override: ResponseOverride, count?: number): () => void
  /** Answers an HTTP request. Resolves with false if it isn't for the mock server, but for the app's own files. */
  handle(request: IncomingMessage, response: ServerResponse): Promise<boolean>
}

interface ReceivedRequest {
  method: string
  path: string
  fields: Record<string, string>
  headers: IncomingMessage['headers']
}

interface Envelope {
  code: number
  msg: string
  data: unknown
}

interface RawRoute extends Route {
  handler: RawHandler
}

/** An HTTP response. */
interface Reply {
  status: number
  type: string
  body: string | Buffer
  headers?: Headers
  /** The code in the envelope, for the log. */
  code?: number
}

interface Settings {
  /** The app signs its requests with `salt` and `digest`. */
  salt: string
  digest: string
  log?: (line: string) => void
  /** The folder of a built app that the server should send as well. */
  app?: string
}

const CORS_HEADERS = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': '*',
  'access-control-allow-methods': '*',
  'cross-origin-resource-policy': 'cross-origin',
}
const PLAIN_TEXT = 'text/plain; charset=utf-8'
/** Types of responses that can contain the URLs of media files. */
const TYPES_WITH_URLS = /json|html|mpegurl/
/** The picture that is sent as the frame of any video. */
const VIDEO_FRAME = '/static/cover/family-1.png'
/** Paths of the platform's API. Any other GET request without a handler is for a file of the app. */
const API_PATH = /^\/(vlmr|practice|web)\//

export async function createMockServer(settings: Settings): Promise<MockServer> {
  const findRoute = await loadRoutes()
  const db = new Database()
  const requests: ReceivedRequest[] = []
  const errors: string[] = []
  const overrides = createOverrides()
  const log = settings.log ?? (() => {})

  async function handle(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    try {
      return await handleRequest(request, response)
    } catch (error) {
      // An invalid request or a closed connection must not stop the server.
      log(`${request.method} ${request.url} → ${(error as Error).message}`)
      if (!response.headersSent) response.writeHead(400, CORS_HEADERS)
      response.end()
      return true
    }
  }

  async function handleRequest(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    const { method } = request
    const url = new URL(`http://mock-server${request.url}`)
    const path = decodeURI(url.pathname)
    const route = findRoute(path)

    if (method === 'OPTIONS') {
      response.writeHead(204, CORS_HEADERS).end()
      return true
    }
    if (method === 'HEAD') {
      await sendHead(path, isRaw(route), response)
      return true
    }
    if (method === 'GET') {
      // With this query, the platform's storage sends a frame of a video instead of the video.
      const isVideoFrame = url.search.includes('?vframe/')
      if (isVideoFrame || (path.startsWith('/static/') && !isRaw(route))) {
        await sendPicture(isVideoFrame ? VIDEO_FRAME : path, path, response)
        return true
      }
      if (path.startsWith('/media/') && !isRaw(route)) {
        sendMedia(url, path, request, response)
        return true
      }
      if (!route && !API_PATH.test(path)) return settings.app ? serveFile(settings.app, path, response) : false
    }
    await handleApiRequest(request, response, { url, path, route })
    return true
  }

  /** The app sends HEAD requests to check whether a web site can be reached. */
  async function sendHead(path: string, isWebPage: boolean, response: ServerResponse) {
    const override = await applyOverride(path, response)
    if (override.dropRequest) return
    const status = isWebPage || path === '/' ? 200 : 404
    send(response, { status: override.status ?? status, type: 'text/plain', body: '' })
  }

  async function sendPicture(picture: string, path: string, response: ServerResponse) {
    const override = await applyOverride(path, response)
    if (override.dropRequest) return
    if (picture === MISSING_AVATAR) return send(response, { status: 404, type: 'text/plain', body: '' })
    response.setHeader('cache-control', 'max-age=86400')
    send(response, { status: 200, ...drawPicture(picture) })
  }

  function sendMedia(url: URL, path: string, request: IncomingMessage, response: ServerResponse) {
    if (!isMediaUrlValid(url, db)) {
      const body = '<Error><Code>AccessDenied</Code></Error>'
      return send(response, { status: 403, type: 'application/xml', body })
    }
    const playlist = path.endsWith('.m3u8') ? readPlaylist(path) : undefined
    if (playlist) send(response, { status: 200, type: 'application/vnd.apple.mpegurl', body: playlist })
    else serveMedia(path, request, response, CORS_HEADERS)
  }

  async function handleApiRequest(
    request: IncomingMessage,
    response: ServerResponse,
    { url, path, route }: { url: URL; path: string; route: Route | undefined },
  ) {
    const startedAt = Date.now()
    const body = await readBody(request)
    const received = toReceivedRequest(request, url, path, body)
    requests.push(received)
    const logResult = (result: string | number) =>
      log(`${received.method} ${path} → ${result} (${Date.now() - startedAt} ms)`)

    const override = await applyOverride(path, response)
    if (override.dropRequest) return logResult('request dropped')
    if (override.status || override.body !== undefined) {
      const { status = 200 } = override
      send(response, { status, type: PLAIN_TEXT, body: override.body ?? '' })
      return logResult(status)
    }

    try {
      const reply = isRaw(route)
        ? await callRawHandler(route, received, toWebRequest(received, url, body), override)
        : await callHandler(route, received, override)
      if (override.dropResponse) {
        breakOffResponse(response)
        return logResult('response dropped')
      }
      send(response, reply)
      logResult(reply.code ?? reply.status)
    } catch (error) {
      const { stack } = error as Error
      log(String(stack))
      errors.push(`${path}: ${stack}`)
      const message = 'The mock server failed. Its log contains the error.'
      send(response, { status: 500, type: PLAIN_TEXT, body: message })
      logResult(500)
    }
  }

  /** Calls the handler of an endpoint, and puts its result or its `ApiError` into an envelope. */
  async function callHandler(
    route: Route | undefined,
    received: ReceivedRequest,
    override: ResponseOverride,
  ): Promise<Reply> {
    let envelope: Envelope
    try {
      if (override.code) rejectWithCode(override.code, override.msg ?? '操作失败', override.data)
      const data = 'data' in override ? override.data : await runEndpoint(route, received)
      envelope = {
        code: RESPONSE_CODE.SUCCESS,
        msg: 'success',
        data: (override.transform ? override.transform(data) : data) ?? null,
      }
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      envelope = { code: error.code, msg: error.msg, data: error.data ?? null }
    }
    const body = JSON.stringify(envelope)
    return { status: 200, type: 'application/json; charset=utf-8', body, code: envelope.code }
  }

  function runEndpoint(route: Route | undefined, received: ReceivedRequest): unknown {
    if (!route) {
      errors.push(`${received.path} has no handler.`)
      return rejectWithCode(RESPONSE_CODE.UNKNOWN_ENDPOINT, `接口不存在：${received.path}`)
    }
    const { handler, pathParam } = route
    if ('unsigned' in handler) return handler.unsigned(createCall(received, pathParam))
    return (handler as Handler)(authenticate(received, pathParam))
  }

  async function callRawHandler(
    { handler, pathParam }: RawRoute,
    received: ReceivedRequest,
    webRequest: Request,
    override: ResponseOverride,
  ): Promise<Reply> {
    const response = await handler.raw(webRequest, createCall(received, pathParam), (fields) =>
      authenticate(received, pathParam, fields),
    )
    const { status, headers } = response
    const type = headers.get('content-type') ?? 'text/plain'
    if (override.transform && type.includes('json')) {
      return { status, headers, type, body: JSON.stringify(override.transform(await response.json())) }
    }
    return { status, headers, type, body: Buffer.from(await response.arrayBuffer()) }
  }

  /** `fields` differ from those of the request if a raw handler has read them itself. */
  function createCall(received: ReceivedRequest, pathParam: string, fields = received.fields): Call {
    const { all, tokens } = users(db)
    const user = all.find(({ userId }) => userId === tokens.get(fields.token ?? ''))
    return {
      db,
      fields,
      user,
      requireUser: () => user ?? rejectWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '请先登录'),
      platform: fields.sourceType === 'I' ? 'I' : 'A',
      pathParam,
      origin: `http://${received.headers.host}`,
      log,
    }
  }

  /** Checks the signature and the login of a call. */
  function authenticate(received: ReceivedRequest, pathParam: string, fields = received.fields): Call {
    const call = createCall(received, pathParam, fields)
    if (fields.sign !== computeSignature(fields, settings)) rejectWithCode(RESPONSE_CODE.WRONG_SIGNATURE, '签名错误')
    if (fields.token && !call.user) rejectWithCode(RESPONSE_CODE.LOGIN_REQUIRED, '登录已过期，请重新登录')
    checkAccountDeletion(db, call.user, received.path)
    return call
  }

  /** Waits or breaks the connection, if a test wants that. What else the override changes is up to the caller. */
  async function applyOverride(path: string, response: ServerResponse): Promise<ResponseOverride> {
    const override = overrides.take(path) ?? {}
    if (override.delayMs) await wait(override.delayMs)
    if (override.dropRequest) response.destroy()
    return override
  }

  function send(response: ServerResponse, { status, type, body, headers }: Reply) {
    headers?.forEach((value, name) => response.setHeader(name, signMediaUrls(value, db)))
    const signedBody = TYPES_WITH_URLS.test(type) ? signMediaUrls(String(body), db) : body
    response.writeHead(status, { ...CORS_HEADERS, 'content-type': type }).end(signedBody)
  }

  return { db, requests, errors, handle, overrideResponse: overrides.add }
}

/** Starts a mock server of its own, for tests or for trying a built app. By default it chooses a free port. */
export async function startMockServer(
  settings: Settings,
  port = 0,
): Promise<MockServer & { url: string; close(): Promise<void> }> {
  const mockServer = await createMockServer(settings)
  const server = createServer(async (request, response) => {
    const isHandled = await mockServer.handle(request, response)
    if (!isHandled) response.writeHead(404).end()
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, '127.0.0.1', resolve)
  })
  return {
    ...mockServer,
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise((resolve) => {
        server.closeAllConnections()
        server.close(() => resolve())
      }),
  }
}

function isRaw(route: Route | undefined): route is RawRoute {
  return route !== undefined && typeof route.handler === 'object' && 'raw' in route.handler
}

async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk as Buffer)
  return Buffer.concat(chunks)
}

function toReceivedRequest(request: IncomingMessage, url: URL, path: string, body: Buffer): ReceivedRequest {
  const { method = 'GET', headers } = request
  const isForm = headers['content-type']?.startsWith('application/x-www-form-urlencoded')
  const fields = isForm ? new URLSearchParams(body.toString('utf8')) : url.searchParams
  return { method, path, fields: Object.fromEntries(fields), headers }
}

const toWebRequest = ({ method, headers }: ReceivedRequest, url: URL, body: Buffer) =>
  new Request(url, {
    method,
    headers: headers as HeadersInit,
    body: method === 'GET' ? undefined : new Uint8Array(body),
  })

/** Breaks the connection in the middle of the response. Before its start, a browser would repeat the request by itself. */
function breakOffResponse(response: ServerResponse) {
  response.writeHead(200, { ...CORS_HEADERS, 'content-length': 1000 })
  response.write('{', () => response.destroy())
}
