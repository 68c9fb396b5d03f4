import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { admit } from './admission'
import { GONE_PORTRAIT, members } from './members'
import { Refusal, type Call, type Handler } from './family'
import { playlistAt, serveFile, serveRecording } from './files'
import { drawPicture } from './pictures'
import { isSigned, signRecordings } from './recordings'
import { loadRoutes } from './routes'
import { expectedSign } from './signature'
import { World } from './world'

/** What a test may make of the next answer to a path. */
export interface Forced {
  code?: number
  msg?: string
  data?: unknown
  /** Alters the answer that would have been given. */
  change?: (data: unknown) => unknown
  /** An HTTP status in place of an answer. */
  status?: number
  /** A body as it stands, perhaps no JSON. */
  text?: string
  /** Waits before it answers, in ms. */
  delay?: number
  /** The connection breaks before the call is heard. */
  drop?: boolean
  /** The call is heard and does its work, and its answer is lost. */
  lose?: boolean
}
interface Heard {
  method: string
  path: string
  fields: Record<string, string>
  headers: IncomingMessage['headers']
}

interface Settings {
  salt: string
  digest: string
  log?: (line: string) => void
  /** A built app to hand out beside the endpoints. */
  app?: string
}

export interface StandIn {
  world: World
  requests: Heard[]
  /** Calls that it had no answer to, or failed at. */
  mishaps: string[]
  /** The next call of this path, or of one that ends so, gets this answer; `times` makes it stay, until the returned function is called. */
  force(path: string, answer: Forced, times?: number): () => void
  /** Answers true when the request was the stand-in's to answer. */
  handle(request: IncomingMessage, response: ServerResponse): Promise<boolean>
}

const CORS = {
  'access-control-allow-origin': '*',
  'access-control-allow-headers': '*',
  'access-control-allow-methods': '*',
  'cross-origin-resource-policy': 'cross-origin',
}
const FORM = 'application/x-www-form-urlencoded'
/** What may name a recording. */
const WORDED = /json|html|mpegurl/

async function bodyOf(request: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

/** Breaks off in the middle of the answer. Before its begin a browser would send the whole call a second time by itself. */
function cutOff(response: ServerResponse) {
  response.writeHead(200, { ...CORS, 'content-length': 1000 })
  response.write('{', () => response.destroy())
}

export async function createStandIn(settings: Settings): Promise<StandIn> {
  const find = await loadRoutes()
  const world = new World()
  const requests: Heard[] = []
  const mishaps: string[] = []
  const forced: Array<{ path: string; answer: Forced; left: number }> = []
  const log = settings.log ?? (() => {})

  function callOf(fields: Record<string, string>, request: IncomingMessage, rest: string): Call {
    const { all, tokens } = members(world)
    const member = all.find(({ userId }) => userId === tokens.get(fields.token ?? ''))
    return {
      world,
      fields,
      member,
      rest,
      log,
      me: () =>
        member ??
        (() => {
          throw new Refusal(403, '请先登录')
        })(),
      platform: fields.sourceType === 'I' ? 'I' : 'A',
      origin: `http://${request.headers.host}`,
    }
  }

  function signedCall(path: string, fields: Record<string, string>, request: IncomingMessage, rest: string): Call {
    const call = callOf(fields, request, rest)
    if (fields.sign !== expectedSign(fields, settings)) throw new Refusal(401, '签名错误')
    if (fields.token && !call.member) throw new Refusal(403, '登录已过期，请重新登录')
    admit(world, call.member, path)
    return call
  }

  async function answer(path: string, fields: Record<string, string>, request: IncomingMessage) {
    const found = find(path)
    if (!found) {
      mishaps.push(`Nobody answers ${path}.`)
      throw new Refusal(404, `接口不存在：${path}`)
    }
    const { handler, rest } = found
    if (typeof handler === 'object' && 'unsigned' in handler) return handler.unsigned(callOf(fields, request, rest))
    return (handler as Handler)(signedCall(path, fields, request, rest))
  }

  /** Answers whether the forced answer has taken the request. */
  async function obey(path: string, response: ServerResponse): Promise<Forced | undefined> {
    const at = forced.findIndex((one) => path.endsWith(one.path))
    if (at < 0) return undefined
    const { answer } = forced[at]
    if (--forced[at].left <= 0) forced.splice(at, 1)
    if (answer.delay) await wait(answer.delay)
    if (answer.drop) response.destroy()
    return answer
  }

  /** A browser that leaves in the middle or asks nonsense must not end the server. */
  const handle = (request: IncomingMessage, response: ServerResponse) =>
    respond(request, response).catch((error: Error) => {
      log(`${request.method} ${request.url} → ${error.message}`)
      if (!response.headersSent) response.writeHead(400, CORS)
      response.end()
      return true
    })

  async function respond(request: IncomingMessage, response: ServerResponse): Promise<boolean> {
    const url = new URL(`http://stand-in${request.url}`)
    const path = decodeURI(url.pathname)
    const { method = 'GET' } = request
    const reply = (status: number, type: string, body: string | Buffer) => {
      const sent = WORDED.test(type) ? signRecordings(String(body), world) : body
      response.writeHead(status, { ...CORS, 'content-type': type }).end(sent)
    }

    if (method === 'OPTIONS') {
      response.writeHead(204, CORS).end()
      return true
    }
    const found = find(path)
    const raw = found && typeof found.handler === 'object' && 'raw' in found.handler ? found.handler.raw : undefined
    // The web frame asks whether a site is there, and scripts whether the app is; no page is made for that.
    if (method === 'HEAD') {
      const order = await obey(path, response)
      if (!order?.drop) reply(order?.status ?? (raw || path === '/' ? 200 : 404), 'text/plain', '')
      return true
    }
    // The store answers a film's address with a frame of it, when it is asked so.
    const wantsFrame = url.search.includes('?vframe/')
    if (method === 'GET' && (wantsFrame || (!raw && path.startsWith('/static/')))) {
      if ((await obey(path, response))?.drop) return true
      if (path === GONE_PORTRAIT) return (reply(404, 'text/plain', ''), true)
      const { type, body } = await drawPicture(wantsFrame ? '/static/cover/family-1.png' : path)
      response.setHeader('cache-control', 'max-age=86400')
      reply(200, type, body)
      return true
    }
    if (method === 'GET' && !raw && path.startsWith('/media/')) {
      const playlist = path.endsWith('.m3u8') && playlistAt(path)
      if (!isSigned(url, world)) reply(403, 'application/xml', '<Error><Code>AccessDenied</Code></Error>')
      else if (playlist) reply(200, 'application/vnd.apple.mpegurl', playlist)
      else serveRecording(path, request, response, CORS)
      return true
    }
    if (method === 'GET' && !found && !/^\/(vlmr|practice|web)\//.test(path))
      return settings.app ? serveFile(settings.app, path, response) : false

    const started = Date.now()
    const body = await bodyOf(request)
    const text = body.toString('utf8')
    const form = request.headers['content-type']?.startsWith(FORM) ? new URLSearchParams(text) : url.searchParams
    const fields = Object.fromEntries(form)
    requests.push({ method, path, fields, headers: request.headers })
    const say = (what: string | number) => log(`${method} ${path} → ${what} (${Date.now() - started} ms)`)

    const order = await obey(path, response)
    if (order?.drop) return (say('connection dropped'), true)
    if (order?.status || order?.text !== undefined) {
      reply(order.status ?? 200, 'text/plain; charset=utf-8', order.text ?? '')
      return (say(order.status ?? 'text'), true)
    }
    const broken = (error: unknown) => {
      log(String((error as Error).stack))
      mishaps.push(`${path}: ${(error as Error).stack}`)
      reply(500, 'text/plain; charset=utf-8', 'The stand-in server failed; its log says why.')
      return (say(500), true)
    }
    if (raw) {
      try {
        const given = new Request(url, {
          method,
          headers: request.headers as HeadersInit,
          body: method === 'GET' ? undefined : new Uint8Array(body),
        })
        const { rest } = found!
        const made = await raw(given, callOf(fields, request, rest), (own) => signedCall(path, own, request, rest))
        made.headers.forEach((value, name) => response.setHeader(name, signRecordings(value, world)))
        if (order?.lose) return (cutOff(response), say('answer lost'), true)
        const type = made.headers.get('content-type') ?? 'text/plain'
        const changed = order?.change && type.includes('json') && JSON.stringify(order.change(await made.json()))
        reply(made.status, type, changed || Buffer.from(await made.arrayBuffer()))
        return (say(made.status), true)
      } catch (error) {
        return broken(error)
      }
    }
    let envelope: { code: number; msg: string; data: unknown }
    try {
      if (order?.code !== undefined && order.code !== 0)
        throw new Refusal(order.code, order.msg ?? '操作失败', order.data)
      const data = order && 'data' in order ? order.data : await answer(path, fields, request)
      envelope = { code: 0, msg: 'success', data: (order?.change ? order.change(data) : data) ?? null }
    } catch (error) {
      if (!(error instanceof Refusal)) return broken(error)
      envelope = { code: error.code, msg: error.msg, data: error.data ?? null }
    }
    if (order?.lose) cutOff(response)
    else reply(200, 'application/json; charset=utf-8', JSON.stringify(envelope))
    return (say(order?.lose ? 'answer lost' : envelope.code), true)
  }

  return {
    world,
    requests,
    mishaps,
    handle,
    force: (path, answer, times = 1) => {
      const order = { path, answer, left: times }
      forced.push(order)
      return () => {
        if (forced.includes(order)) forced.splice(forced.indexOf(order), 1)
      }
    },
  }
}

/** A server of its own, for tests and for trying a built app. */
export async function listen(settings: Settings, port = 0): Promise<StandIn & { url: string; close(): Promise<void> }> {
  const standIn = await createStandIn(settings)
  const server = createServer((request, response) => {
    void standIn.handle(request, response).then((done) => {
      if (!done) response.writeHead(404).end()
    })
  })
  await new Promise<void>((ready, failed) => server.once('error', failed).listen(port, '127.0.0.1', ready))
  return {
    ...standIn,
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise((done) => {
        server.closeAllConnections()
        server.close(() => done())
      }),
  }
}
