import { vi } from 'vitest'
import { topPage, type Params } from '@/navigation'
import { emitPageEvent } from '@/navigation/page'
import { feedback } from '@/platform/feedback'
import type { Call, Handler, ApiError } from '../../server/core/endpoints'
import { users } from '../../server/core/users'
import { Database } from '../../server/core/database'
import addresses from '../../server/shop/addresses.endpoints'
import cart from '../../server/shop/cart.endpoints'
import checkout from '../../server/shop/checkout.endpoints'
import goods from '../../server/shop/goods.endpoints'
import orders from '../../server/shop/orders.endpoints'
import { runInPage } from '../support/runInPage'

/** The shop's pages without their looks, against the mock server's handlers. */

const handlers = {
  ...addresses,
  ...cart,
  ...checkout,
  ...goods,
  ...orders,
  confirmGoodsOrder: checkout.confirmGoodsOrderAnywhere,
  getShoppingSearch: goods.getShopSearch,
} as unknown as Record<string, Handler | undefined>

export const pass = (ms = 20) => vi.advanceTimersByTimeAsync(ms)
export const lastToast = () => feedback.toast?.text

/** Tells the page on top that it is covered, or shows again. */
export async function happens(what: 'hide' | 'show') {
  void emitPageEvent(topPage.value!, what, undefined)
  await pass()
}

export async function open<T>(path: string, setup: () => T, query: Params = {}): Promise<T> {
  const opening = runInPage(setup, { path, query })
  await pass(500)
  // A page that can be pulled down stands only once that code has come.
  const made = await opening
  await pass()
  return made
}

export function newShopper(place = 0) {
  const db = new Database()
  const user = users(db).all[place]
  const heard: Array<[name: string, fields: Record<string, string>]> = []
  /** What a request waits for before it reaches the server, by endpoint; a rejection loses it. */
  const network = new Map<string, () => Promise<unknown>>()
  /** Answers in place of the server's. */
  const answers = new Map<string, unknown>()
  /** The server acts on these, and its answer never arrives. */
  const unheard = new Set<string>()

  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    const name = url.slice(url.lastIndexOf('/') + 1)
    const fields = Object.fromEntries(new URLSearchParams(body))
    heard.push([name, fields])
    await network.get(name)?.()
    const call: Call = { db, fields, user, requireUser: () => user, platform: 'A', pathParam: '', origin: '', log() {} }
    if (unheard.has(name)) {
      handlers[name]?.(call)
      throw new Error('offline')
    }
    try {
      return Response.json({ code: 0, data: answers.get(name) ?? handlers[name]?.(call) ?? null })
    } catch (refusal) {
      const { code, msg } = refusal as ApiError
      return Response.json({ code, msg })
    }
  })
  localStorage.clear()
  feedback.toast = undefined
  feedback.dialogs.splice(0)

  return {
    db,
    network,
    answers,
    unheard,
    sent: (name: string) => heard.filter(([one]) => one === name).map(([, fields]) => fields),
    lose: (name: string) => network.set(name, () => Promise.reject(new Error('offline'))),
  }
}
