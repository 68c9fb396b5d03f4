/**
 * Connects the app to the shop of the mock server, without HTTP. A test can drop, delay or override the requests and
 * responses between them. Endpoints have the same names as in `src/apis`.
 */

import { vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { endpointPaths, type EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { ApiError, RESPONSE_CODE, type Call, type EndpointHandlers, type Handler } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import cartEndpoints from '../../server/shop/cart.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import goodsEndpoints from '../../server/shop/goods.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'

export type MockShop = ReturnType<typeof startMockShop>

/** The JSON of a response. */
type ResponseBody = { code: number; msg?: string; data?: unknown }

/** Takes the place of the normal response. `handleRequest` lets the server do what the app has requested. */
type Fault = (handleRequest: () => Promise<ResponseBody>) => Promise<ResponseBody>

const handlers: EndpointHandlers = {
  ...addressEndpoints,
  ...cartEndpoints,
  ...checkoutEndpoints,
  ...goodsEndpoints,
  ...orderEndpoints,
}

/**
 * Call this at the start of each test. It starts a new mock server, on which this user is logged in, and a fake clock.
 * It also clears what earlier tests have left on the phone: stored values, toasts and dialogs.
 */
export function startMockShop(userKey: SeedUserKey = 'main') {
  const db = new Database()
  const user = getSeedUser(db, userKey)
  const requests: Array<{ endpoint?: EndpointName; fields: Record<string, string> }> = []
  const faults = new Map<EndpointName, Fault>()

  async function respond(url: string, { body }: { body: string }): Promise<Response> {
    const endpoint = findEndpoint(url)
    const fields = Object.fromEntries(new URLSearchParams(body))
    requests.push({ endpoint, fields })
    const call: Call = {
      db,
      fields,
      user,
      requireUser: () => user,
      platform: 'A',
      pathParam: '',
      origin: '',
      log() {},
    }
    const handleRequest = () => callHandler(endpoint, call)
    const fault = endpoint && faults.get(endpoint)
    return Response.json(await (fault ? fault(handleRequest) : handleRequest()))
  }

  vi.useFakeTimers()
  vi.stubGlobal('fetch', respond)
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.splice(0)

  return {
    db,
    /** Returns the fields of all requests to an endpoint so far. This includes dropped requests. */
    getSentFields: (endpoint: EndpointName) =>
      requests.filter((request) => request.endpoint === endpoint).map(({ fields }) => fields),

    // Each of the following functions changes what happens to new requests, until the test calls `clearFaults`.

    /** The requests don't reach the server. */
    dropRequests: (endpoint: EndpointName) => faults.set(endpoint, failOffline),
    /** The server handles the requests, but its responses don't reach the app. */
    dropResponses: (endpoint: EndpointName) =>
      faults.set(endpoint, async (handleRequest) => {
        await handleRequest()
        return failOffline()
      }),
    /** The requests reach the server late. */
    delayRequests: (endpoint: EndpointName, delayMs: number) =>
      faults.set(endpoint, async (handleRequest) => {
        await new Promise((resolve) => setTimeout(resolve, delayMs))
        return handleRequest()
      }),
    /** The server responds with this data, and does nothing else. */
    overrideResponse: (endpoint: EndpointName, data: unknown) =>
      faults.set(endpoint, async () => ({ code: RESPONSE_CODE.SUCCESS, data })),
    /** The server responds with this error, and does nothing else. */
    rejectRequests: (endpoint: EndpointName, error: { code: number; msg: string }) =>
      faults.set(endpoint, async () => error),
    /** From now on, the server handles all new requests normally. Requests that are already delayed stay delayed. */
    clearFaults: () => faults.clear(),
  }
}

/** The error with which `fetch` rejects if there is no network. */
async function failOffline(): Promise<never> {
  throw new TypeError('Failed to fetch')
}

/** Returns the name of the endpoint with this URL, or `undefined` if the app doesn't declare it in `src/apis`. */
function findEndpoint(url: string): EndpointName | undefined {
  const { pathname } = new URL(url, location.origin)
  const entry = [...endpointPaths].find(([, path]) => path === pathname)
  return entry?.[0] as EndpointName | undefined
}

async function callHandler(endpoint: EndpointName | undefined, call: Call): Promise<ResponseBody> {
  const handler = endpoint && (handlers[endpoint] as Handler | undefined)
  // The app also sends requests that have nothing to do with the shop.
  if (!handler) return { code: RESPONSE_CODE.SUCCESS, data: null }
  try {
    return { code: RESPONSE_CODE.SUCCESS, data: (await handler(call)) ?? null }
  } catch (error) {
    if (error instanceof ApiError) return { code: error.code, msg: error.msg }
    console.error(error) // A bug in the mock server. Without this line, it would look like a network error.
    throw error
  }
}
