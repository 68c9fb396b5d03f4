import { vi } from 'vitest'
import { topPage, type Params } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { feedback } from '@/platform/feedback'
import { Database } from '../../server/core/database'
import type { ApiError, Call, Handler } from '../../server/core/endpoints'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import addressEndpoints from '../../server/shop/addresses.endpoints'
import cartEndpoints from '../../server/shop/cart.endpoints'
import checkoutEndpoints from '../../server/shop/checkout.endpoints'
import goodsEndpoints from '../../server/shop/goods.endpoints'
import orderEndpoints from '../../server/shop/orders.endpoints'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

/** A user who opens pages of the shop. The pages have no templates, and the mock server responds without HTTP. */

/** By the last part of their path. */
const endpoints = {
  ...addressEndpoints,
  ...cartEndpoints,
  ...checkoutEndpoints,
  ...goodsEndpoints,
  ...orderEndpoints,
  confirmGoodsOrder: checkoutEndpoints.confirmGoodsOrderAnywhere,
  getShoppingSearch: goodsEndpoints.getShopSearch,
} as unknown as Record<string, Handler | undefined>

/**
 * Call this at the start of each test. It connects the app to a new mock server, on which this user is logged in, and
 * starts a fake clock. Nothing is stored on the phone.
 */
export function connectToShop(userKey: SeedUserKey = 'main') {
  const db = new Database()
  const user = getSeedUser(db, userKey)
  const requests: Array<{ endpoint: string; fields: Record<string, string> }> = []

  // The keys of these maps are the names of endpoints.
  const lostMessages = new Map<string, 'request' | 'response'>()
  const delaysMs = new Map<string, number>()
  const fixedResponses = new Map<string, object>()

  async function respond(url: string, { body }: { body: string }): Promise<Response> {
    const endpoint = url.slice(url.lastIndexOf('/') + 1)
    const fields = Object.fromEntries(new URLSearchParams(body))
    requests.push({ endpoint, fields })
    const delayMs = delaysMs.get(endpoint)
    if (delayMs) await new Promise((resolve) => setTimeout(resolve, delayMs))
    if (lostMessages.get(endpoint) === 'request') throw new Error('offline')

    const call: Call = { db, fields, user, requireUser: () => user, platform: 'A', pathParam: '', origin: '', log() {} }
    const response = fixedResponses.get(endpoint) ?? (await callEndpoint(endpoint, call))
    if (lostMessages.get(endpoint) === 'response') throw new Error('offline')
    return Response.json(response)
  }

  vi.useFakeTimers()
  vi.stubGlobal('fetch', respond)
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.splice(0)

  return {
    db,
    /** Returns the fields of all requests to an endpoint so far, also of those that were lost. */
    getSentFields: (endpoint: string) =>
      requests.filter((request) => request.endpoint === endpoint).map(({ fields }) => fields),

    // The following problems last until `endProblems`.

    /** Requests to this endpoint don't reach the server. */
    loseRequests: (endpoint: string) => lostMessages.set(endpoint, 'request'),
    /** The server handles the requests to this endpoint, but its responses don't reach the app. */
    loseResponses: (endpoint: string) => lostMessages.set(endpoint, 'response'),
    delayRequests: (endpoint: string, delayMs: number) => delaysMs.set(endpoint, delayMs),
    /** The server sends this data, and does nothing else. */
    fixResponse: (endpoint: string, data: unknown) => fixedResponses.set(endpoint, { code: 0, data }),
    rejectRequests: (endpoint: string, error: { code: number; msg: string }) => fixedResponses.set(endpoint, error),
    endProblems() {
      lostMessages.clear()
      delaysMs.clear()
      fixedResponses.clear()
    },
  }
}

async function callEndpoint(endpoint: string, call: Call) {
  try {
    return { code: 0, data: (await endpoints[endpoint]?.(call)) ?? null }
  } catch (error) {
    const { code, msg } = error as ApiError
    return { code, msg }
  }
}

/** Waits until the server has responded to all requests that aren't delayed. */
export const waitForServer = () => advanceTime(20)
/** Waits until another page has opened or closed. */
export const waitForNavigation = () => advanceTime(500)

/** Runs `setup` in a page, and returns its result when the page has loaded its data. */
export async function openPage<T>(path: string, setup: () => T, query: Params = {}): Promise<T> {
  const opening = runInPage(setup, { path, query })
  await waitForNavigation()
  const result = await opening
  await waitForServer()
  return result
}

async function emitEvent(event: 'hide' | 'show') {
  void emitPageEvent(topPage.value!, event, undefined)
  await waitForServer()
}
/** The user switches to another app. */
export const leaveApp = () => emitEvent('hide')
export const returnToApp = () => emitEvent('show')

export const getToastText = () => feedback.toast?.text

/** Taps a button of the open dialog. */
export async function answerDialog(answer: 'confirm' | 'cancel') {
  await waitForServer()
  feedback.dialogs[0].close({ confirmed: answer === 'confirm', value: '' })
  await waitForServer()
}
