/**
 * Connects the app to the shop of the mock server, without HTTP. A test can drop, delay or override the requests and
 * responses between them.
 */

import { vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import { Database } from '../../server/core/database'
import { ApiError, type Call, type Handler } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import cartEndpoints from '../../server/shop/cart.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import goodsEndpoints from '../../server/shop/goods.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'

/** The handlers of the mock server. The keys are the last parts of the URLs. */
const handlers = {
  ...addressEndpoints,
  ...cartEndpoints,
  ...checkoutEndpoints,
  ...goodsEndpoints,
  ...orderEndpoints,
  // For these two, the function in `src/apis` has another name than the URL.
  confirmGoodsOrder: checkoutEndpoints.confirmGoodsOrderAnywhere,
  getShoppingSearch: goodsEndpoints.getShopSearch,
} as unknown as Record<string, Handler | undefined>

/**
 * Call this at the start of each test. It starts a new mock server, on which this user is logged in, and a fake clock.
 * It also clears what earlier tests have left on the phone: stored values, toasts and dialogs.
 */
export function startMockShop(userKey: SeedUserKey = 'main') {
  const db = new Database()
  const user = getSeedUser(db, userKey)
  const requests: Array<{ endpoint: string; fields: Record<string, string> }> = []

  // The keys of these maps are the last parts of URLs, too.
  const droppedMessages = new Map<string, 'request' | 'response'>()
  const delaysMs = new Map<string, number>()
  const overriddenResponses = new Map<string, object>()

  async function respond(url: string, { body }: { body: string }): Promise<Response> {
    const endpoint = url.slice(url.lastIndexOf('/') + 1)
    const fields = Object.fromEntries(new URLSearchParams(body))
    requests.push({ endpoint, fields })
    const delayMs = delaysMs.get(endpoint)
    if (delayMs) await new Promise((resolve) => setTimeout(resolve, delayMs))
    if (droppedMessages.get(endpoint) === 'request') throw new Error('offline')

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
    const response = overriddenResponses.get(endpoint) ?? (await callHandler(endpoint, call))
    if (droppedMessages.get(endpoint) === 'response') throw new Error('offline')
    return Response.json(response)
  }

  vi.useFakeTimers()
  vi.stubGlobal('fetch', respond)
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.splice(0)

  return {
    db,
    /** Returns the fields of all requests to an endpoint so far. This includes dropped requests. */
    getSentFields: (endpoint: string) =>
      requests.filter((request) => request.endpoint === endpoint).map(({ fields }) => fields),

    // The effects of the following functions last until `clearFaults`.

    /** Requests to this endpoint don't reach the server. */
    dropRequests: (endpoint: string) => droppedMessages.set(endpoint, 'request'),
    /** The server handles the requests to this endpoint, but its responses don't reach the app. */
    dropResponses: (endpoint: string) => droppedMessages.set(endpoint, 'response'),
    delayRequests: (endpoint: string, delayMs: number) => delaysMs.set(endpoint, delayMs),
    /** The server responds with this data, and doesn't handle the requests. */
    overrideResponse: (endpoint: string, data: unknown) => overriddenResponses.set(endpoint, { code: 0, data }),
    rejectRequests: (endpoint: string, error: { code: number; msg: string }) =>
      overriddenResponses.set(endpoint, error),
    clearFaults() {
      droppedMessages.clear()
      delaysMs.clear()
      overriddenResponses.clear()
    },
  }
}

async function callHandler(endpoint: string, call: Call) {
  const handler = handlers[endpoint]
  if (!handler) return { code: 0, data: null } // The app also sends requests that have nothing to do with the shop.
  try {
    return { code: 0, data: (await handler(call)) ?? null }
  } catch (error) {
    if (error instanceof ApiError) return { code: error.code, msg: error.msg }
    console.error(error) // A bug in the mock server. Without this line, it would look like a network error.
    throw error
  }
}
