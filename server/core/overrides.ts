/**
 * Replaces a response of the mock server, or breaks the connection. Tests simulate errors this way. The options apply
 * in the order in which they are listed here: the first one that ends the request wins. For pictures, only the first
 * two work, and media files aren't affected at all.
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
  /** Rejects the request with this code. The endpoint's handler doesn't run. */
  code?: number
  /** The message of the rejection. Only used with `code`. */
  msg?: string
  /**
   * The data of the response, whether it is a success or a rejection with `code`. The endpoint's handler doesn't run.
   */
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

export function createResponseOverrides() {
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

    /** Returns the oldest override that matches a request, and counts it as used once. */
    takeForRequest(path: string): ResponseOverride | undefined {
      const index = activeOverrides.findIndex(({ pathEnding }) => path.endsWith(pathEnding))
      if (index < 0) return undefined
      const entry = activeOverrides[index]
      entry.remainingCount--
      if (entry.remainingCount <= 0) activeOverrides.splice(index, 1)
      return entry.override
    },
  }
}
