import { afterEach, beforeEach, vi } from 'vitest'
import { advanceTime } from './clock'

/** The JSON that wraps all responses of the API. */
interface Envelope {
  code: number
  msg?: string
  data?: unknown
}

interface HeldRequest {
  /** The last part of the endpoint's path. */
  endpoint: string
  fields: Record<string, string>
  respond(envelope: Envelope): void
  loseResponse(): void
}

/**
 * Replaces `fetch` in all tests of a file: each request of the app waits until the test responds to it. Use this if the
 * order of responses matters. Each test also starts with empty local storage and fake timers.
 *
 * `respond`, `respondWithEnvelope` and `loseResponse` settle the oldest pending request to an endpoint, and resolve
 * with the fields that the app has sent.
 */
export function holdRequests() {
  const pending: HeldRequest[] = []
  beforeEach(() => {
    pending.length = 0
    localStorage.clear()
    vi.useFakeTimers()
    vi.stubGlobal('fetch', (url: string, { body, signal }: { body: string; signal: AbortSignal }) => {
      return new Promise((resolve, reject) => {
        const request: HeldRequest = {
          endpoint: url.slice(url.lastIndexOf('/') + 1),
          fields: Object.fromEntries(new URLSearchParams(body)),
          // The app only uses these two members of a response.
          respond: (envelope) => resolve({ status: 200, text: async () => JSON.stringify(envelope) }),
          loseResponse: () => reject(new TypeError()),
        }
        pending.push(request)
        // Without this, the next response would go to a request for which the app no longer waits.
        signal.addEventListener('abort', () => {
          if (pending.includes(request)) pending.splice(pending.indexOf(request), 1)
          request.loseResponse()
        })
      })
    })
  })
  afterEach(() => vi.useRealTimers())

  async function settle(endpoint: string, action: (request: HeldRequest) => void) {
    await advanceTime() // Runs pending promises, so that the app sends the request.
    const index = pending.findIndex((request) => request.endpoint === endpoint)
    if (index < 0) throw new Error(`The app hasn't requested ${endpoint}.`)
    const [request] = pending.splice(index, 1)
    action(request)
    await advanceTime() // The app processes the response.
    return request.fields
  }

  /** Sends the whole envelope of a response, such as `{ code: 1, msg: '…' }` to reject the request. */
  const respondWithEnvelope = (endpoint: string, envelope: Envelope) =>
    settle(endpoint, (request) => request.respond(envelope))
  /** Sends a successful response with `data`. */
  const respond = (endpoint: string, data: unknown = null) => respondWithEnvelope(endpoint, { code: 0, data })
  /** The request fails with a network error, as if the response were lost. */
  const loseResponse = (endpoint: string) => settle(endpoint, (request) => request.loseResponse())
  /** Returns the endpoints of all requests without a response, the oldest first. */
  const getPendingEndpoints = () => pending.map(({ endpoint }) => endpoint)

  return { respond, respondWithEnvelope, loseResponse, getPendingEndpoints }
}
