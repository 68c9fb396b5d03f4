import { afterEach, beforeEach, vi } from 'vitest'
import { advanceTime } from './clock'

interface HeldRequest {
  /** The last part of the endpoint's path. */
  endpoint: string
  fields: Record<string, string>
  respond(envelope: object): void
  loseResponse(): void
}

/**
 * Replaces `fetch` in all tests of a file: each request of the app waits until the test responds to it. Use this if the
 * order of responses matters. Each test also starts with empty local storage and fake timers.
 *
 * The returned functions apply to the oldest pending request to an endpoint, and resolve with the fields that the app
 * has sent.
 */
export function holdRequests() {
  const pending: HeldRequest[] = []
  beforeEach(() => {
    pending.length = 0
    localStorage.clear()
    vi.useFakeTimers()
    vi.stubGlobal('fetch', (url: string, { body }: { body: string }) => {
      return new Promise((resolve, reject) => {
        pending.push({
          endpoint: url.slice(url.lastIndexOf('/') + 1),
          fields: Object.fromEntries(new URLSearchParams(body)),
          // The app only uses these two members of a response.
          respond: (envelope) => resolve({ status: 200, text: async () => JSON.stringify(envelope) }),
          loseResponse: () => reject(new TypeError()),
        })
      })
    })
  })
  afterEach(() => vi.useRealTimers())

  async function settle(endpoint: string, action: (request: HeldRequest) => void) {
    await advanceTime() // The app sends the request.
    const index = pending.findIndex((request) => request.endpoint === endpoint)
    if (index < 0) throw new Error(`The app hasn't requested ${endpoint}.`)
    const [request] = pending.splice(index, 1)
    action(request)
    await advanceTime() // The app processes the response.
    return request.fields
  }

  /** Sends the whole envelope of a response, such as `{ code: 1, msg: '…' }` to reject the request. */
  const respondWithEnvelope = (endpoint: string, envelope: object) =>
    settle(endpoint, (request) => request.respond(envelope))
  return {
    respondWithEnvelope,
    /** Sends a successful response with `data`. */
    respond: (endpoint: string, data: unknown = null) => respondWithEnvelope(endpoint, { code: 0, data }),
    /** The request fails with a network error, as if the response were lost. */
    loseResponse: (endpoint: string) => settle(endpoint, (request) => request.loseResponse()),
    /** Returns the endpoints of all requests without a response, the oldest first. */
    getPendingEndpoints: () => pending.map(({ endpoint }) => endpoint),
  }
}
