/**
 * Replaces a response of the mock server, or breaks the connection. Tests simulate errors this way. The options apply
 * in the order in which they are listed here.
 */
export interface ResponseOverride {
  /** Waits before the request is processed. */
  delayMs?: number
  /** The connection breaks before the server has processed the request. */
  dropRequest?: boolean
  /** Sends this HTTP status instead of an API response. The endpoint's handler doesn't run. */
  status?: number
  /** Sends this text instead of an API response. It needn't be JSON. The endpoint's handler doesn't run. */
  body?: string
  /** The server rejects the call with this code, `msg` and `data`. The endpoint's handler doesn't run. */
  code?: number
  msg?: string
  /** Sends this instead of the handler's result. The handler doesn't run. */
  data?: unknown
  /** Changes the data that the handler has returned. */
  transform?: (data: unknown) => unknown
  /** The server has processed the request, but the connection breaks before the app has received the response. */
  dropResponse?: boolean
}

interface ActiveOverride {
  pathEnding: string
  override: ResponseOverride
  remainingCount: number
}

export function createOverrides() {
  const activeOverrides: ActiveOverride[] = []

  return {
    /**
     * Overrides the responses to the next `count` requests whose path ends with `pathEnding`. An empty string stands
     * for all paths. Call the returned function to remove the override earlier.
     */
    add(pathEnding: string, override: ResponseOverride, count = 1): () => void {
      const entry = { pathEnding, override, remainingCount: count }
      activeOverrides.push(entry)
      return () => {
        const index = activeOverrides.indexOf(entry)
        if (index >= 0) activeOverrides.splice(index, 1)
      }
    },

    /** Returns the oldest override for a request, if there is one. Each call counts as one request. */
    takeNext(path: string): ResponseOverride | undefined {
      const index = activeOverrides.findIndex(({ pathEnding }) => path.endsWith(pathEnding))
      if (index < 0) return undefined
      const entry = activeOverrides[index]
      entry.remainingCount--
      if (entry.remainingCount <= 0) activeOverrides.splice(index, 1)
      return entry.override
    },
  }
}
