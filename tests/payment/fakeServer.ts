/**
 * A server whose responses the test chooses. Three files use it, each for another part of the app:
 * - `realPages.ts` shows real pages, such as the result of a payment.
 * - `composables.ts` runs the composables of pages that sell something.
 * - `sellingPage.ts` has a page that does nothing but sell, for tests of `usePurchase` itself.
 *
 * For tests that need the orders and rules of the mock server, there is `buyer.ts`.
 */

import { vi } from 'vitest'
import { RESPONSE_CODE } from '@/apis/http'
import { endpointPaths, type EndpointName } from '../../server/core/appEndpoints'

// Use these in `server.responses` to make a request fail.
/** The request or its response is lost. */
export const NETWORK_FAILURE = Symbol('network failure')

/** The server responds with an HTTP error, so nobody knows whether it has done its work. */
export const SERVER_ERROR = Symbol('server error')

/** The server rejects the request. */
export const REJECTION = Symbol('rejection')

/** The server no longer accepts the login. */
export const LOGIN_EXPIRED = Symbol('login expired')

export const server = {
  /**
   * The data of the responses by the names of the endpoints in `src/apis`, or promises of the data if the test delays
   * it. All other requests succeed with an empty record.
   */
  responses: {} as Partial<Record<EndpointName, unknown>>,
  requests: [] as Array<{ path: string; fields: Record<string, string> }>,
}

/** Returns the fields of all requests to this endpoint. */
export const getSentFields = (endpoint: EndpointName) =>
  server.requests.filter(({ path }) => path === endpointPaths.get(endpoint)).map(({ fields }) => fields)
export const countRequests = (endpoint: EndpointName) => getSentFields(endpoint).length

/**
 * Replaces `fetch`, and forgets the responses and requests of the previous test. Call this at the start of each test.
 */
export function startFakeServer() {
  server.responses = {}
  server.requests = []
  vi.stubGlobal('fetch', respond)
}

async function respond(url: string, { body }: { body: string }) {
  const path = new URL(url).pathname
  server.requests.push({ path, fields: Object.fromEntries(new URLSearchParams(body)) })
  const response = Object.entries(server.responses).find(([endpoint]) => endpointPaths.get(endpoint) === path)
  const data = response ? await response[1] : {}
  if (data === NETWORK_FAILURE) throw new TypeError('Failed to fetch') // As `fetch` does.
  // The app only uses these two members of a response.
  return { status: data === SERVER_ERROR ? 500 : 200, text: async () => JSON.stringify(toEnvelope(data)) }
}

function toEnvelope(data: unknown) {
  if (data === REJECTION) return { code: 1, msg: '不能重复操作' }
  if (data === LOGIN_EXPIRED) return { code: RESPONSE_CODE.UNAUTHORIZED, msg: '' }
  return { code: 0, data }
}
