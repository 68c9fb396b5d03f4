import type { BuyStatus } from '@/apis/records/lessons'
import type { EndpointName } from '../../server/core/appEndpoints'
import { Database } from '../../server/core/database'
import type { EndpointHandlers } from '../../server/core/endpoints'
import type { User } from '../../server/core/users'
import { getOrders } from '../../server/database/payment/orders'
import courseEndpoints from '../../server/lessons/courses.endpoints'
import purchaseEndpoints from '../../server/membership/purchases.endpoints'
import paymentEndpoints from '../../server/payment/payment.endpoints'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'
import { createDeferred } from '../support/deferred'
import { connectToMockServer, dropResponse, type Fault } from '../support/mockApi'
import { letAppReact } from './waits'

const handlers: EndpointHandlers = {
  ...courseEndpoints,
  ...purchaseEndpoints,
  ...paymentEndpoints,
  ...addressEndpoints,
  ...orderEndpoints,
  ...checkoutEndpoints,
}

/**
 * Connects the app to the endpoints of the mock server that sell courses and goods. The returned functions cause
 * problems with the server or the network. Most return a function that ends the problem. An endpoint can have one
 * problem at a time.
 */
export function createSimulatedServer(db: Database, user: User) {
  const { faults } = connectToMockServer(db, user, handlers)

  function addFault(endpoints: EndpointName[], fault: Fault) {
    for (const endpoint of endpoints) {
      if (faults.has(endpoint)) throw new Error(`${endpoint} already has a problem.`)
      faults.set(endpoint, fault)
    }
    return () => endpoints.forEach((endpoint) => faults.delete(endpoint))
  }

  /**
   * Makes an endpoint respond with these fields in place of its own. Everything else in the response stays the same.
   */
  const overrideFields = (endpoint: EndpointName, fields: object) =>
    addFault([endpoint], async (handleRequest) => {
      const response = await handleRequest()
      return { ...response, data: { ...(response.data as object), ...fields } }
    })

  return {
    /** The server does what the app has requested, but its responses don't reach the app. */
    loseResponses: (...endpoints: EndpointName[]) => addFault(endpoints, dropResponse),
    /** The server does what the app has requested, but then fails with an HTTP error. */
    respondWithErrors: (...endpoints: EndpointName[]) =>
      addFault(endpoints, async (handleRequest) => {
        await handleRequest()
        return new Response('', { status: 500 })
      }),

    /** Holds back the next response of each endpoint. Later responses aren't delayed. */
    holdResponses(...endpoints: EndpointName[]) {
      const release = createDeferred()
      for (const endpoint of endpoints) {
        addFault([endpoint], async (handleRequest) => {
          faults.delete(endpoint)
          const response = await handleRequest()
          await release.promise
          return response
        })
      }
      return async () => {
        release.resolve()
        await letAppReact()
      }
    },

    /**
     * Makes the server respond as if nobody had told it that the last order is paid, until the test calls the returned
     * function. This applies to questions about the order, and to the record of the course.
     */
    hideLastPayment() {
      // The endpoints read this database, in which the last order is the only one.
      const outdatedDb = new Database()
      getOrders(outdatedDb).push({ ...getOrders(db).at(-1)!, state: 'unpaid' })
      return addFault(['orderPayQuery', 'getCourseDetail'], (handleRequest) => handleRequest(outdatedDb))
    },

    setBuyStatus: (userBuyStatus: BuyStatus) => overrideFields('getCourseDetail', { userBuyStatus }),
    /** The first page of the order list is empty, as if the buyer's orders were on later pages. */
    emptyFirstOrderPage: () => overrideFields('getOrderList', { orderList: [] }),
  }
}
