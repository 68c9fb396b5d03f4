/** A page's address: its path without a leading slash, and its query as plain texts. */
export type Query = Record<string, string>
/** What an opener hands over; lists and records travel as JSON text, missing values not at all. */
export type Params = Record<string, unknown>
export interface Route {
  path: string
  query: Query
}

const decoded = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function queryOf(params: Params): Query {
  const query: Query = {}
  for (const [key, value] of Object.entries(params)) {
    if (value === undefined || value === null) continue
    query[key] = typeof value === 'object' ? JSON.stringify(value) : String(value)
  }
  return query
}

/** Links still name this page as it was called before. */
const renamed = (path: string) => (path === 'pages/home/live/Live' ? 'pages/home/wxLive/WxLive' : path)

/** Reads `/pages/a/b/C?id=1`, as servers and links write it; `params` count over the text's own query. */
export function parseRoute(text: string, params: Params = {}): Route {
  const at = text.indexOf('?')
  const path = (at < 0 ? text : text.slice(0, at)).replace(/^\/+/, '')
  const query: Query = {}
  if (at >= 0) {
    for (const part of text
      .slice(at + 1)
      .split('&')
      .filter(Boolean)) {
      const eq = part.indexOf('=')
      query[decoded(eq < 0 ? part : part.slice(0, eq))] = eq < 0 ? '' : decoded(part.slice(eq + 1))
    }
  }
  return { path: renamed(path), query: { ...query, ...queryOf(params) } }
}

export function routeText({ path, query }: Route): string {
  const parts = Object.entries(query).map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value)}`)
  return `/${path}${parts.length ? `?${parts.join('&')}` : ''}`
}
