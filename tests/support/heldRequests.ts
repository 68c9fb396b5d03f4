import { afterEach, beforeEach, vi } from 'vitest'
import { advanceTime } from './clock'

interface HeldRequest {
  /** The last part of the endpoint's path. */
  name: string
  fields: Record<string, string>
  respond(envelope: object): void
  loseResponse(): void
}

/**
 * For tests in which the order of responses matters. Until the end of the test file, requests of the app get no response before
 * the test sends one. Each test starts with empty local storage and fake timers.
 *
 * The returned functions apply to the oldest pending request of a name, and resolve with the fields that the app has sent.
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
          name: url.slice(url.lastIndexOf('/') + 1),
          fields: Object.fromEntries(new URLSearchParams(body)),
          respond: (envelope) => resolve({ status: 200, text: async () => JSON.stringify(envelope) }),
          loseResponse: () => reject(new TypeError()),
        })
      })
    })
  })
  afterEach(() => vi.useRealTimers())

  async function settle(name: string, action: (request: HeldRequest) => void) {
    await advanceTime()
    const index = pending.findIndex((request) => request.name === name)
    if (index < 0) throw new Error(`The app hasn't requested ${name}.`)
    const [request] = pending.splice(index, 1)
    action(request)
    await advanceTime()
    return request.fields
  }

  /** Sends a response with any code, such as `{ code: 1, msg: '…' }` to reject the request. `respond` is for successes. */
  const respondWith = (name: string, envelope: object) => settle(name, (request) => request.respond(envelope))
  return {
    respondWith,
    /** Sends a successful response with `data`. To reject a request, use `respondWith`. */
    respond: (name: string, data: unknown = null) => respondWith(name, { code: 0, data }),
    /** The request fails with a network error, as if the response were lost. */
    loseResponse: (name: string) => settle(name, (request) => request.loseResponse()),
    /** The names of all requests without a response, the oldest first. */
    getPendingNames: () => pending.map(({ name }) => name),
  }
}
