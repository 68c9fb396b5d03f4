/** The mock server replaces the platform's servers: the API, web pages, pictures and media files. */

import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createApiCaller } from './apiCalls'
import { Database } from './database'
import { serveAppFile, serveMedia } from './files'
import { abortResponse, CORS_HEADERS, readRequest, sendResponse, type ReceivedRequest } from './http'
import { createResponseOverrides, type ResponseOverride } from './overrides'
import { drawPicture } from './pictures'
import { loadRoutes, type RouteMatch } from './routes'
import type { SignatureSettings } from './signature'
import { MISSING_AVATAR } from './users'

export interface MockServer {
  db: Database
  /** All API requests that the server has received. */
  requests: ReceivedRequest[]
  /** Requests for endpoints without a handler, and unexpected errors of the mock server. */
  errors: string[]
  /** Changes the response to the next request whose path ends with `pathEnding`. An empty string stands for all paths. */
  overrideNextResponse(pathEnding: string, override: ResponseOverride): void
  /**
   * Changes the responses to all further requests whose path ends with `pathEnding`, or only to the next `count` ones.
   * Call the returned function to remove the override.
   */
  overrideResponses(pathEnding: string, override: ResponseOverride, options?: { count?: number }): () => void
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
      const { stack } = error as Error
      log(`${request.method} ${request.url} → ${stack}`)
      const isFaultOfClient = isInvalidUrl(error) || isConnectionBroken(error)
      if (!isFaultOfClient) errors.push(`${request.url}: ${stack}`)
      if (!response.headersSent) response.writeHead(isFaultOfClient ? 400 : 500, CORS_HEADERS)
      response.end('The log of the mock server contains the error.')
      return true
    }
  }

  /** Chooses the function that responds, depending on the method and the path. The result is that of `handle`. */
  async function dispatchRequest(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    const { method } = request
    // Only the path and the query matter, but a `URL` needs an origin.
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
    const isForFile = method === 'GET' && !hasRawHandler(route)
    if (isForFile && path.startsWith('/static/')) {
      await sendPicture(path, path, response)
      return true
    }
    if (isForFile && path.startsWith('/media/')) {
      serveMedia(url, request, response, db)
      return true
    }
    if (isForFile && !route && !API_PATH.test(path)) {
      return settings.app ? serveAppFile(settings.app, path, response) : false
    }
    await handleApiRequest(await readRequest(request, url, path), route, response)
    return true
  }

  /** Responds to a HEAD request, with which the app finds out whether a web page can be reached. */
  async function sendHead(path: string, isWebPage: boolean, response: ServerResponse) {
    const override = await overrides.applyBeforeResponse(path, response)
    if (!override) return
    const isAppItself = path === '/'
    const status = isWebPage || isAppItself ? 200 : 404
    sendText(response, override.status ?? status)
  }

  /** Draws a picture and sends it. For a frame of a video, `requestedPath` is the path of the video. */
  async function sendPicture(picturePath: string, requestedPath: string, response: ServerResponse) {
    const override = await overrides.applyBeforeResponse(requestedPath, response)
    if (!override) return
    if (picturePath === MISSING_AVATAR) {
      sendText(response, 404)
      return
    }
    const picture = drawPicture(picturePath)
    response.setHeader('cache-control', 'max-age=86400')
    sendResponse(response, { status: 200, ...picture }, db)
  }

  async function handleApiRequest(request: ReceivedRequest, route: RouteMatch | undefined, response: ServerResponse) {
    const { method, path } = request
    const startedAt = Date.now()
    const logResult = (result: string | number) => log(`${method} ${path} → ${result} (${Date.now() - startedAt} ms)`)
    requests.push(request)

    const override = await overrides.applyBeforeResponse(path, response)
    if (!override) {
      logResult('request dropped')
      return
    }
    if (override.status || override.body !== undefined) {
      const { status = 200, body } = override
      sendText(response, status, body)
      logResult(status)
      return
    }
    const result = await callEndpoint(route, request, override)
    if (override.dropResponse) {
      abortResponse(response)
      logResult('response dropped')
      return
    }
    sendResponse(response, result, db)
    logResult(result.code ?? result.status)
  }

  const sendText = (response: ServerResponse, status: number, body = '') =>
    sendResponse(response, { status, type: 'text/plain; charset=utf-8', body }, db)

  const { overrideNextResponse, overrideResponses } = overrides
  return { db, requests, errors, handle, overrideNextResponse, overrideResponses }
}

/** Whether `decodeURI` has thrown the error, because the encoding of a path is invalid. */
const isInvalidUrl = (error: unknown) => error instanceof URIError

/** Whether the client has broken the connection, for example because the user has closed the app during an upload. */
const isConnectionBroken = (error: unknown) => (error as NodeJS.ErrnoException).code === 'ECONNRESET'

/** Whether the handler creates the whole HTTP response, such as a web page or a picture of its own. */
const hasRawHandler = (route: RouteMatch | undefined) => route !== undefined && 'raw' in route.handler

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
