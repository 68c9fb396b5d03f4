/** Finds the handler for the path of a request. */

import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { endpointPaths } from './appEndpoints'
import type { EndpointHandlers, Handler, RawHandler, UnsignedHandler } from './endpoints'
import { convertTimes } from './time'

type AnyHandler = Handler | UnsignedHandler | RawHandler

export interface RouteMatch {
  handler: AnyHandler
  /** The part of the path that matches the placeholder. Empty if the endpoint's path has no placeholder. */
  pathParam: string
}

const SERVER_FOLDER = join(import.meta.dirname, '..')
const appPaths = new Set(endpointPaths.values())

/**
 * Loads all `.endpoints.ts` files. Returns a function that finds the handler for a path.
 *
 * The path of an endpoint can contain one placeholder: `{id}` stands for one part of the path, as in
 * `/orders/{id}/payment`, and `*` for the rest of the path, as in `/campaign/*`.
 */
export async function loadRoutes(): Promise<(path: string) => RouteMatch | undefined> {
  const handlers = await loadHandlers()
  const patterns = [...handlers]
    .filter(([path]) => path.includes('{id}') || path.endsWith('*'))
    // The longest path comes first, so that `/campaign/quiz/*` is preferred to `/campaign/*`.
    .sort(([a], [b]) => b.length - a.length)
    .map(([path, handler]) => ({ pattern: createPathPattern(path), handler }))

  return (path) => {
    const exactHandler = handlers.get(path)
    if (exactHandler) return { handler: exactHandler, pathParam: '' }
    for (const { pattern, handler } of patterns) {
      const match = pattern.exec(path)
      if (match) return { handler, pathParam: match[1] }
    }
    return undefined
  }
}

/** Converts the path of an endpoint to a pattern: `/orders/{id}/payment` becomes `^/orders/([^/]+)/payment$`. */
export function createPathPattern(endpointPath: string): RegExp {
  const escapedPath = endpointPath.replace(/[.?+()[\]\\^$|]/g, '\\$&')
  return new RegExp(`^${escapedPath.replace('{id}', '([^/]+)').replace(/\*$/, '(.*)')}$`)
}

/** Returns the handlers by path. */
async function loadHandlers(): Promise<Map<string, AnyHandler>> {
  const handlers = new Map<string, AnyHandler>()
  const files = readdirSync(SERVER_FOLDER, { recursive: true, encoding: 'utf8' })
  const endpointFiles = files.filter((name) => name.endsWith('.endpoints.ts')).sort()
  for (const file of endpointFiles) {
    const url = pathToFileURL(join(SERVER_FOLDER, file)).href
    const { default: endpoints } = (await import(/* @vite-ignore */ url)) as { default: EndpointHandlers }
    for (const [key, handler] of Object.entries(endpoints)) {
      const path = getEndpointPath(key, file)
      if (handlers.has(path)) throw new Error(`${path} has two handlers. One of them is in ${file}.`)
      // The handlers of the platform's API are functions. The others are objects, and belong to other services, whose
      // times are sent as they are.
      handlers.set(path, typeof handler === 'function' ? sendTimesInSeconds(handler) : handler)
    }
  }
  return handlers
}

/**
 * Returns the path of an endpoint. `key` is its name in `src/apis`, or its path if it isn't there. Paths of endpoints
 * in `src/apis` aren't allowed, because TypeScript only checks handlers that have a name.
 */
function getEndpointPath(key: string, file: string): string {
  if (appPaths.has(key)) throw new Error(`${file}: use the name of the endpoint instead of its path ${key}.`)
  const path = key.startsWith('/') ? key : endpointPaths.get(key)
  if (!path) throw new Error(`${file}: the app has no endpoint ${key}.`)
  return path
}

/**
 * Returns a handler that sends times in seconds. The original handler returns them in ms, as they are in the database.
 */
function sendTimesInSeconds(handler: Handler): Handler {
  return async (call) => convertTimes(await handler(call))
}
