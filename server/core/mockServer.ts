/** The mock server replaces the platform's servers: the API, web pages, pictures and media files. */

import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { createApiCaller } from './apiCalls'
import { Database } from './database'
import { readPlaylist, serveAppFile, serveMedia } from './files'
import { abortResponse, CORS_HEADERS, readRequest, type HttpResponse, type ReceivedRequest } from './http'
import { isMediaUrlValid, signMediaUrls } from './mediaUrls'
import { createResponseOverrides, type ResponseOverride } from './overrides'
import { drawPicture } from './pictures'
import { loadRoutes, type Route } from './routes'
import type { SignatureSettings } from './signature'
import { MISSING_AVATAR } from './users'

export interface MockServer {
  db: Database
  /** All API requests that the server has received. */
  requests: ReceivedRequest[]
  /** Requests for endpoints without a handler, and unexpected errors of handlers. */
  errors: string[]
  /** Changes the responses to the next requests. See `add` in `overrides.ts`. */
  overrideNextResponse(pathEnding: string, override: ResponseOverride, count?: number): () => void
  /**
   * Responds to an HTTP request, and resolves with true. For a file of the app that the mock server doesn't have, it
   * doesn't respond, and resolves with false.
   */
  handle(request: IncomingMessage, response: ServerResponse): Promise<boolean>
}

/** A mock server with a port of its own. */
export interface RunningMockServer extends MockServer {
  url: string
  close(): Promise<void>
}

interface Settings extends SignatureSettings {
  log?: (line: string) => void
  /** The folder of a built app, if the mock server should also send the app's files. */
  app?: string
}

const PLAIN_TEXT = 'text/plain; charset=utf-8'
/** Matches the types of responses that can contain the URLs of media files. */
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
  const overrides = createResponseOverrides()
  const log = settings.log ?? (() => {})
  const callEndpoint = createApiCaller({
    db,
    signatureSettings: settings,
    log,
    onMissingHandler: (path) => errors.push(`${path} has no handler.`),
  })

  async function handle(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    try {
      return await dispatchRequest(request, response)
    } catch (error) {
      // An invalid request or a closed connection must not stop the server.
      log(`${request.method} ${request.url} → ${(error as Error).message}`)
      if (!response.headersSent) response.writeHead(400, CORS_HEADERS)
      response.end()
      return true
    }
  }

  /** Chooses who responds, depending on the method and the path. The result is that of `handle`. */
  async function dispatchRequest(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    const { method } = request
    const url = new URL(`http://mock-server${request.url}`)
    const path = decodeURI(url.pathname)
    const route = findRoute(path)

    if (method === 'OPTIONS') {
      response.writeHead(204, CORS_HEADERS).end()
      return true
    }
    if (method === 'HEAD') {
      await sendHead(path, hasRawHandler(route), response)
      return true
    }
    // With this query, the platform's storage sends a frame of a video instead of the video.
    if (method === 'GET' && url.search.includes('?vframe/')) {
      await sendPicture(VIDEO_FRAME, path, response)
      return true
    }
    if (method === 'GET' && path.startsWith('/static/') && !hasRawHandler(route)) {
      await sendPicture(path, path, response)
      return true
    }
    if (method === 'GET' && path.startsWith('/media/') && !hasRawHandler(route)) {
      sendMedia(url, path, request, response)
      return true
    }
    if (method === 'GET' && !route && !API_PATH.test(path)) {
      return settings.app ? serveAppFile(settings.app, path, response) : false
    }
    await handleApiRequest(await readRequest(request, url, path), route, response)
    return true
  }

  /** The app sends HEAD requests to find out whether a web page can be reached. */
  async function sendHead(path: string, isWebPage: boolean, response: ServerResponse) {
    const override = await takeOverride(path, response)
    if (override.dropRequest) return
    const isAppItself = path === '/'
    const status = isWebPage || isAppItself ? 200 : 404
    send(response, { status: override.status ?? status, type: PLAIN_TEXT, body: '' })
  }

  async function sendPicture(picturePath: string, requestedPath: string, response: ServerResponse) {
    const override = await takeOverride(requestedPath, response)
    if (override.dropRequest) return
    if (picturePath === MISSING_AVATAR) {
      send(response, { status: 404, type: PLAIN_TEXT, body: '' })
      return
    }
    response.setHeader('cache-control', 'max-age=86400')
    send(response, { status: 200, ...drawPicture(picturePath) })
  }

  function sendMedia(url: URL, path: string, request: IncomingMessage, response: ServerResponse) {
    if (!isMediaUrlValid(url, db)) {
      const body = '<Error><Code>AccessDenied</Code></Error>'
      send(response, { status: 403, type: 'application/xml', body })
      return
    }
    const playlist = path.endsWith('.m3u8') ? readPlaylist(path) : undefined
    if (playlist) send(response, { status: 200, type: 'application/vnd.apple.mpegurl', body: playlist })
    else serveMedia(path, request, response, CORS_HEADERS)
  }

  async function handleApiRequest(request: ReceivedRequest, route: Route | undefined, response: ServerResponse) {
    const { method, path } = request
    const startedAt = Date.now()
    const logResult = (result: string | number) => log(`${method} ${path} → ${result} (${Date.now() - startedAt} ms)`)
    requests.push(request)

    const override = await takeOverride(path, response)
    if (override.dropRequest) {
      logResult('request dropped')
      return
    }
    if (override.status || override.body !== undefined) {
      const { status = 200, body = '' } = override
      send(response, { status, type: PLAIN_TEXT, body })
      logResult(status)
      return
    }

    try {
      const result = await callEndpoint(route, request, override)
      if (override.dropResponse) {
        abortResponse(response)
        logResult('response dropped')
        return
      }
      send(response, result)
      logResult(result.code ?? result.status)
    } catch (error) {
      const { stack } = error as Error
      log(String(stack))
      errors.push(`${path}: ${stack}`)
      send(response, { status: 500, type: PLAIN_TEXT, body: 'The mock server failed. Its log contains the error.' })
      logResult(500)
    }
  }

  /**
   * Returns the override for a request after its delay, or an empty one. If it has `dropRequest`, the connection is
   * closed, and the caller must not respond. The other options are left to the caller.
   */
  async function takeOverride(path: string, response: ServerResponse): Promise<ResponseOverride> {
    const override = overrides.takeForRequest(path) ?? {}
    if (override.delayMs) await wait(override.delayMs)
    if (override.dropRequest) response.destroy()
    return override
  }

  /** Sends a response, with signatures for all media files that it mentions. */
  function send(response: ServerResponse, { status, type, body, headers }: HttpResponse) {
    headers?.forEach((value, name) => response.setHeader(name, signMediaUrls(value, db)))
    const signedBody = TYPES_WITH_URLS.test(type) ? signMediaUrls(String(body), db) : body
    response.writeHead(status, { ...CORS_HEADERS, 'content-type': type }).end(signedBody)
  }

  return { db, requests, errors, handle, overrideNextResponse: overrides.add }
}

/** Raw handlers create the whole HTTP response, such as a web page or a picture of their own. */
const hasRawHandler = (route: Route | undefined) => route !== undefined && 'raw' in route.handler

/** Starts a mock server on a port of its own. By default, this is any free port. */
export async function startMockServer(settings: Settings, port = 0): Promise<RunningMockServer> {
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
