/** What a page receives. The values are always strings. */
export type Query = Record<string, string>

/** What a caller passes to a page. The values may have any type, and `toQuery` turns them into strings. */
export type Params = Record<string, unknown>

export interface Route {
  /** Without a leading slash. */
  path: string
  query: Query
}

/** This page was renamed, but links still use its old path. */
const OLD_LIVE_PATH = 'pages/home/live/Live'
const LIVE_PATH = 'pages/home/wxLive/WxLive'

/** Converts values to strings: objects and lists become JSON, and `undefined` and `null` are left out. */
export function toQuery(params: Params): Query {
  const query: Query = {}
  for (const [key, value] of Object.entries(params)) {
    if (value === undefined || value === null) continue
    query[key] = typeof value === 'object' ? JSON.stringify(value) : String(value)
  }
  return query
}

/** Parses a link such as `/pages/a/b/C?id=1`. `params` are added to its query and replace values of the same name. */
export function parseRoute(link: string, params: Params = {}): Route {
  const [pathPart, queryPart] = splitAtFirst(link, '?')
  const linkedPath = pathPart.replace(/^\/+/, '')
  const path = linkedPath === OLD_LIVE_PATH ? LIVE_PATH : linkedPath
  const query: Query = {}
  for (const pair of queryPart.split('&').filter(Boolean)) {
    const [key, value] = splitAtFirst(pair, '=')
    query[decodeIfValid(key)] = decodeIfValid(value)
  }
  return { path, query: { ...query, ...toQuery(params) } }
}

/** Writes a route as a link, from which `parseRoute` creates the same route. */
export function formatRoute({ path, query }: Route): string {
  const pairs = Object.entries(query).map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value)}`)
  return pairs.length ? `/${path}?${pairs.join('&')}` : `/${path}`
}

/** Builds a link such as `/pages/home/courseDetail/CourseDetail?courseId=5`. The `path` has no leading slash. */
export const buildLink = (path: string, params: Params = {}) => formatRoute({ path, query: toQuery(params) })

/** Returns the parts before and after the first `separator`. Without a separator, the second part is empty. */
function splitAtFirst(text: string, separator: string): [string, string] {
  const index = text.indexOf(separator)
  return index < 0 ? [text, ''] : [text.slice(0, index), text.slice(index + 1)]
}

/**
 * Decodes a part of a link. Links come from many sources, and some contain a `%` that isn't an escape. Such text stays
 * as it is.
 */
function decodeIfValid(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
