import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { endpointPaths } from './catalogue'
import type { Call, Entry, Family, Handler, RawHandler } from './family'
import { asSent } from './time'

type Answerer = Handler | Entry | RawHandler
type FindHandler = (path: string) => { handler: Answerer; rest: string } | undefined

const SERVER = join(import.meta.dirname, '..')
const GAP = /\{id\}|\*$/

async function loadFamilies(): Promise<Map<string, Answerer>> {
  const known = new Set(endpointPaths.values())
  const all = new Map<string, Answerer>()
  const files = readdirSync(SERVER, { recursive: true, encoding: 'utf8' })
  for (const file of files.filter((name) => name.endsWith('.endpoints.ts')).sort()) {
    const { default: family } = (await import(/* @vite-ignore */ pathToFileURL(join(SERVER, file)).href)) as {
      default: Family
    }
    for (const [key, handler] of Object.entries(family)) {
      if (known.has(key)) throw new Error(`${file}: answer ${key} under its endpoint's name.`)
      const path = key.startsWith('/') ? key : endpointPaths.get(key)
      if (!path) throw new Error(`${file}: the app has no endpoint ${key}.`)
      if (all.has(path)) throw new Error(`Two families answer ${path}; one of them is ${file}.`)
      all.set(path, typeof handler === 'function' ? async (call: Call) => asSent(await handler(call)) : handler)
    }
  }
  return all
}

/** Finds who answers a path, among the families of all subjects. */
export async function loadRoutes(): Promise<FindHandler> {
  const all = await loadFamilies()
  // The longest first: `/campaign/quiz/*` is asked before `/campaign/*`.
  const withGaps = [...all].filter(([path]) => GAP.test(path)).sort(([a], [b]) => b.length - a.length)
  return (path) => {
    const exact = all.get(path)
    if (exact) return { handler: exact, rest: '' }
    for (const [pattern, handler] of withGaps) {
      const [start, end] = pattern.split(GAP)
      if (path.startsWith(start) && path.endsWith(end))
        return { handler, rest: path.slice(start.length, path.length - end.length) }
    }
    return undefined
  }
}
