import type { BuyStatus } from '@/apis/records/lessons'
import { Database } from '../../server/core/database'
import { ApiError, type Call, type Handler } from '../../server/core/endpoints'
import type { User } from '../../server/core/users'
import { getOrders } from '../../server/database/payment/orders'
import courseEndpoints from '../../server/lessons/courses.endpoints'
import purchaseEndpoints from '../../server/membership/purchases.endpoints'
import paymentEndpoints from '../../server/payment/payment.endpoints'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'
import { letAppReact } from './waits'

/** By the last part of their path, which is usually also their name. */
const endpoints = {
  ...courseEndpoints,
  ...purchaseEndpoints,
  ...paymentEndpoints,
  ...addressEndpoints,
  ...orderEndpoints,
  ...checkoutEndpoints,
  confirmGoodsOrder: checkoutEndpoints.confirmGoodsOrderAnywhere,
} as unknown as Record<string, Handler | undefined>

/** Runs after the server has done its work, and can delay, replace or lose the response. */
type ResponseHook = () => Promise<Response | void>

/**
 * Responds to the requests of one user with the endpoints of the mock server, but without HTTP. `respond` takes the
 * place of `fetch`. The other functions cause problems with the server or the network. Most return a function that ends
 * the problem.
 */
export function createSimulatedServer(db: Database, user: User) {
  // The keys of these three maps are the names of endpoints.
  const responseHooks = new Map<string, ResponseHook>()
  /** The database that the endpoint reads instead of the current one. */
  const outdatedDatabases = new Map<string, Database>()
  /** Fields that replace those in the response. */
  const overriddenFields = new Map<string, object>()

  async function respond(url: string, { body }: { body: string }): Promise<Response> {
    const name = url.slice(url.lastIndexOf('/') + 1)
    const envelope = await callEndpoint(name, {
      db: outdatedDatabases.get(name) ?? db,
      fields: Object.fromEntries(new URLSearchParams(body)),
      user,
      requireUser: () => user,
      platform: 'A',
      pathParam: '',
      origin: '',
      log() {},
    })
    const newFields = overriddenFields.get(name)
    if (newFields) envelope.data = { ...(envelope.data as object), ...newFields }
    const otherResponse = await responseHooks.get(name)?.()
    return otherResponse ?? new Response(JSON.stringify(envelope))
  }

  /** Until the returned function is called, the hook runs for all responses of these endpoints. */
  function hookResponses(names: string[], hook: ResponseHook) {
    names.forEach((name) => responseHooks.set(name, hook))
    return () => names.forEach((name) => responseHooks.delete(name))
  }

  return {
    respond,
    loseResponses: (...names: string[]) => hookResponses(names, () => Promise.reject(new Error('offline'))),
    failRequests: (...names: string[]) => hookResponses(names, async () => new Response('', { status: 500 })),

    /** Holds back the next response of each endpoint. Later responses arrive at once. */
    holdResponses(...names: string[]) {
      let release = () => {}
      const releaseSignal = new Promise<void>((resolve) => {
        release = resolve
      })
      for (const name of names) {
        responseHooks.set(name, () => {
          responseHooks.delete(name)
          return releaseSignal
        })
      }
      return async () => {
        release()
        await letAppReact()
      }
    },

    /**
     * Until the returned function is called, the server responds as if nobody had told it that the last order is paid.
     * This applies to questions about the order, and to the record of the course.
     */
    delayNotification() {
      const outdatedDb = new Database()
      getOrders(outdatedDb).push({ ...getOrders(db).at(-1)!, state: 'unpaid' })
      for (const name of ['orderPayQuery', 'getCourseDetail']) outdatedDatabases.set(name, outdatedDb)
      return () => outdatedDatabases.clear()
    },

    // These two last until the end of the test.

    setBuyStatus(userBuyStatus: BuyStatus) {
      overriddenFields.set('getCourseDetail', { userBuyStatus })
    },
    /** The first page of the order list is empty, as if the buyer's orders were on later pages. */
    emptyFirstOrderPage() {
      overriddenFields.set('getOrderList', { orderList: [] })
    },
  }
}

interface Envelope {
  code: number
  msg?: string
  data?: unknown
}

/** An endpoint that isn't listed above returns `null`. */
async function callEndpoint(name: string, call: Call): Promise<Envelope> {
  try {
    return { code: 0, data: (await endpoints[name]?.(call)) ?? null }
  } catch (error) {
    if (error instanceof ApiError) return { code: error.code, msg: error.msg }
    console.error(error) // The app would take it for a network error.
    throw error
  }
}
