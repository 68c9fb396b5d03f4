import { beforeEach, expect, test } from 'vitest'
import type { Query } from '@/navigation'
import { prepareHandOff } from '@/pages/live/trade/handOff'
import { orderAtOnce } from '@/pages/shoping/shopDetail/orderAtOnce'
import { storage } from '@/platform/storage'
import { liveOrderStore, liveReentryStore, liveTradeStore } from '@/services/live/contexts'

/** A live room hands the user over to the app's shop. */

const ENTRY_ROUTE = '/pages/live/entry?liveId=9'
/** What the room sends for a product. */
const PRODUCT_QUERY = {
  traceId: 'T',
  liveId: '9',
  goodsId: '102',
  sourceType: 'A',
  returnUrl: ENTRY_ROUTE,
  reentryUrl: ENTRY_ROUTE,
}

beforeEach(() => localStorage.clear())

test('a hand-off to a product opens that product', () => {
  const { shopPage } = prepareHandOff({ ...PRODUCT_QUERY, action: 'odd' })
  expect(shopPage?.query).toEqual({ id: '102' })
  expect(liveTradeStore.get()).toMatchObject({ action: 'goodsDetail', orderPlatform: '2' })
})

test('a login token that the room sends is not stored', () => {
  prepareHandOff({ ...PRODUCT_QUERY, token: 'secret', velmoraToken: 'secret' })
  expect(liveTradeStore.get()).toBeDefined()
  expect(JSON.stringify([liveTradeStore.get(), liveReentryStore.get()])).not.toContain('secret')
})

test('the way back may lead to another site only if that site was assigned to the entry', () => {
  const query = { ...PRODUCT_QUERY, returnUrl: 'https://room.example/' }
  expect(prepareHandOff(query).shopPage).toBeUndefined()
  storage.set('liveEntryState', { liveDomain: 'https://room.example' })
  expect(prepareHandOff(query).shopPage).toBeDefined()
})

test('an order gets the addresses of its room without any change', async () => {
  // The room encodes its whole address, which contains an encoded title.
  prepareHandOff({ ...PRODUCT_QUERY, reentryUrl: encodeURIComponent(`${ENTRY_ROUTE}&title=100%25%26more`) })
  const trade = liveTradeStore.get()!
  expect(trade.reentryUrl).toBe(`${ENTRY_ROUTE}&title=100%25%26more`)
  await orderAtOnce({ skuIds: '1', quantity: 1, addressId: undefined }, trade)
  expect(liveOrderStore.get()).toEqual(trade)
})

interface HandOffCase {
  title: string
  query: Query
  panelTitle: string
  keepsPurchase: boolean
  keepsWayBack: boolean
}

test.each<HandOffCase>([
  {
    title: 'an incomplete hand-off to a product removes both the purchase and the way back',
    query: { ...PRODUCT_QUERY, traceId: '' },
    panelTitle: '跳转失败',
    keepsPurchase: false,
    keepsWayBack: false,
  },
  {
    title: 'a hand-off to an order without its id changes nothing',
    query: { action: 'orderDetail' },
    panelTitle: '跳转失败',
    keepsPurchase: true,
    keepsWayBack: true,
  },
  {
    title: 'a hand-off to the orders ends the purchase',
    query: { action: 'orderList' },
    panelTitle: '正在跳转订单页',
    keepsPurchase: false,
    keepsWayBack: true,
  },
])('$title', ({ query, panelTitle, keepsPurchase, keepsWayBack }) => {
  prepareHandOff(PRODUCT_QUERY)
  expect(prepareHandOff(query).title).toBe(panelTitle)
  expect(liveTradeStore.get() !== undefined).toBe(keepsPurchase)
  expect(liveReentryStore.get() !== undefined).toBe(keepsWayBack)
})
