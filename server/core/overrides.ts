/** Replaces a response of the mock server, or breaks it. Tests simulate errors this way. */
export interface ResponseOverride {
  /** The server rejects the call with this code, `msg` and `data`. */
  code?: number
  msg?: string
  /** Sent instead of the data of the endpoint's handler, which doesn't run. */
  data?: unknown
  /** Changes the data that the handler has returned. */
  transform?: (data: unknown) => unknown
  /** Sends this HTTP status instead of an API response. */
  status?: number
  /** Sends this text instead of an API response. It needn't be JSON. */
  body?: string
  /** Waits before the request is processed. */
  delayMs?: number
  /** The connection breaks before the server has processed the request. */
  dropRequest?: boolean
  /** The server processes the request, but the connection breaks before the app has the response. */
  dropResponse?: boolean
}

export function createOverrides() {
  const active: Array<{ path: string; override: ResponseOverride; remainingCount: number }> = []

  return {
    /**
     * Applies to the next `count` requests whose path is `path` or ends with it. Returns a function that removes the override
     * before that.
     */
    add(path: string, override: ResponseOverride, count = 1): () => void {
      const entry = { path, override, remainingCount: count }
      active.push(entry)
      return () => {
        if (active.includes(entry)) active.splice(active.indexOf(entry), 1)
      }
    },

    /** Returns the override for a request, and counts it as used. */
    take(path: string): ResponseOverride | undefined {
      const index = active.findIndex((entry) => path.endsWith(entry.path))
      if (index < 0) return undefined
      const entry = active[index]
      entry.remainingCount--
      if (entry.remainingCount <= 0) active.splice(index, 1)
      return entry.override
    },
  }
}
