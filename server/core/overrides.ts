import type { ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'

/**
 * How a test changes a response of the mock server, or breaks the connection, to simulate an error. The options apply
 * in this order. For pictures, only `delayMs` and `dropRequest` work, and media files aren't affected at all.
 */
export interface ResponseOverride {
  /** Waits before the request is processed. */
  delayMs?: number
  /** The connection breaks before the server has processed the request. */
  dropRequest?: boolean
  /** Sends this HTTP status instead of an API response. The endpoint's handler doesn't run. */
  status?: number
  /**
   * Sends this text instead of an API response, with `status` if that is set, too. It needn't be JSON. The endpoint's
   * handler doesn't run.
   */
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

  /** Returns the oldest override that matches a request, and counts it as used once. */
  function takeOverride(path: string): ResponseOverride {
    const index = activeOverrides.findIndex(({ pathEnding }) => path.endsWith(pathEnding))
    if (index < 0) return {}
    const entry = activeOverrides[index]
    entry.remainingCount--
    if (entry.remainingCount <= 0) activeOverrides.splice(index, 1)
    return entry.override
  }

  /** See `MockServer` in `mockServer.ts`. */
  function overrideResponses(
    pathEnding: string,
    override: ResponseOverride,
    { count = Infinity }: { count?: number } = {},
  ): () => void {
    const entry = { pathEnding, override, remainingCount: count }
    activeOverrides.push(entry)
    return () => {
      const index = activeOverrides.indexOf(entry)
      if (index >= 0) activeOverrides.splice(index, 1)
    }
  }

  return {
    overrideResponses,

    /** See `MockServer` in `mockServer.ts`. */
    overrideNextResponse(pathEnding: string, override: ResponseOverride) {
      overrideResponses(pathEnding, override, { count: 1 })
    },

    /**
     * Applies `delayMs` and `dropRequest` of the override for a request. Returns the override, whose other options the
     * caller has to apply, or `undefined` if the connection is closed. Without an override, returns an empty one.
     */
    async applyBeforeResponse(path: string, response: ServerResponse): Promise<ResponseOverride | undefined> {
      const override = takeOverride(path)
      if (override.delayMs) await wait(override.delayMs)
      if (!override.dropRequest) return override
      response.destroy()
      return undefined
    },
  }
}
