/**
 * Connects the app to the shop of the mock server, without HTTP. A test can drop, delay or override the requests and
 * responses between them. Endpoints have the same names as in `src/apis`.
 */

import { vi } from 'vitest'
import { feedback } from '@/platform/feedback'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import { RESPONSE_CODE, type EndpointHandlers } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import cartEndpoints from '../../server/shop/cart.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import goodsEndpoints from '../../server/shop/goods.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'
import { connectToMockServer, dropRequest, dropResponse } from '../support/mockApi'

export type MockShop = ReturnType<typeof startMockShop>

const handlers: EndpointHandlers = {
  ...addressEndpoints,
  ...cartEndpoints,
  ...checkoutEndpoints,
  ...goodsEndpoints,
  ...orderEndpoints,
}

/**
 * Starts a new mock server, on which this user is logged in, and a fake clock. Also clears what earlier tests have left
 * on the phone: stored values, toasts and dialogs. Call this at the start of each test.
 */
export function startMockShop(userKey: SeedUserKey = 'main') {
  const db = new Database()
  const user = getSeedUser(db, userKey)
  const { faults, getSentFields } = connectToMockServer(db, user, handlers)
  vi.useFakeTimers()
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.splice(0)

  return {
    db,
    getSentFields,

    // Each of the following functions changes what happens to new requests, until the test calls `clearFaults`.

    /** The requests don't reach the server. */
    dropRequests: (endpoint: EndpointName) => faults.set(endpoint, dropRequest),
    /** The server handles the requests, but its responses don't reach the app. */
    dropResponses: (endpoint: EndpointName) => faults.set(endpoint, dropResponse),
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
