import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { endpointPaths } from './appEndpoints'
import type { Call, EndpointHandlers, Handler, RawHandler, UnsignedHandler } from './endpoints'
import { convertTimes } from './time'

type AnyHandler = Handler | UnsignedHandler | RawHandler

export interface Route {
  handler: AnyHandler
  /** The part of the path that matches the placeholder. Empty if the endpoint's path has none. */
  pathParam: string
}

const SERVER_FOLDER = join(import.meta.dirname, '..')
const PLACEHOLDER = /\{id\}|\*$/

/** Loads the endpoints of all subjects. Returns a function that finds the handler of a path. */
export async function loadRoutes(): Promise<(path: string) => Route | undefined> {
  const handlers = await loadHandlers()
  // The longest comes first, so that `/campaign/quiz/*` is preferred to `/campaign/*`.
  const withPlaceholder = [...handlers]
    .filter(([path]) => PLACEHOLDER.test(path))
    .sort(([a], [b]) => b.length - a.length)

  return (path) => {
    const exactHandler = handlers.get(path)
    if (exactHandler) return { handler: exactHandler, pathParam: '' }
    for (const [pattern, handler] of withPlaceholder) {
      const [start, end] = pattern.split(PLACEHOLDER)
      if (path.startsWith(start) && path.endsWith(end)) {
        return { handler, pathParam: path.slice(start.length, path.length - end.length) }
      }
    }
    return undefined
  }
}

/** Handlers by path. */
async function loadHandlers(): Promise<Map<string, AnyHandler>> {
  const appPaths = new Set(endpointPaths.values())
  const handlers = new Map<string, AnyHandler>()
  const files = readdirSync(SERVER_FOLDER, { recursive: true, encoding: 'utf8' })
  for (const file of files.filter((name) => name.endsWith('.endpoints.ts')).sort()) {
    const url = pathToFileURL(join(SERVER_FOLDER, file)).href
    const { default: endpoints } = (await import(/* @vite-ignore */ url)) as { default: EndpointHandlers }
    for (const [key, handler] of Object.entries(endpoints)) {
      if (appPaths.has(key)) throw new Error(`${file}: use the name of the endpoint instead of its path ${key}.`)
      const path = key.startsWith('/') ? key : endpointPaths.get(key)
      if (!path) throw new Error(`${file}: the app has no endpoint ${key}.`)
      if (handlers.has(path)) throw new Error(`${path} has two handlers. One of them is in ${file}.`)
      handlers.set(path, typeof handler === 'function' ? withTimesConverted(handler) : handler)
    }
  }
  return handlers
}

const withTimesConverted =
  (handler: Handler): Handler =>
  async (call: Call) =>
    convertTimes(await handler(call))
