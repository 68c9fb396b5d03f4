/**
 * A live room hands the user over to the app's shop. The app then stores the purchase (`liveTradeStore`) and the way
 * back into the room (`liveReentryStore`). When the user orders, the purchase is copied to `orderedLiveTradeStore`.
 */

import { beforeEach, expect, test } from 'vitest'
import { LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import type { Query } from '@/navigation'
import { prepareHandOff } from '@/pages/live/trade/handOff'
import { openCheckoutForGoods } from '@/pages/shoping/shopDetail/goodsCheckout'
import { storage } from '@/platform/storage'
import { orderedLiveTradeStore, liveReentryStore, liveTradeStore } from '@/services/live/contexts'

const ENTRY_ROUTE = '/pages/live/entry?liveId=9'

/**
 * What the room sends for a product. The way back is `reentryUrl`. If that is only a path on another site, `returnUrl`
 * says which site.
 */
const PRODUCT_QUERY = {
  traceId: 'T',
  liveId: '9',
  goodsId: '102',
  sourceType: 'A',
  returnUrl: ENTRY_ROUTE,
  reentryUrl: ENTRY_ROUTE,
}

beforeEach(() => localStorage.clear())

test.each(['goodsDetail', 'unknown'])('a hand-off with the action "%s" opens the product', (action) => {
  const { shopPage } = prepareHandOff({ ...PRODUCT_QUERY, action })
  expect(shopPage).toMatchObject({
    path: 'pages/shoping/shopDetail/ShopDetail',
    query: { id: PRODUCT_QUERY.goodsId },
  })
  expect(liveTradeStore.get()).toMatchObject({ action: 'goodsDetail', orderPlatform: String(LIVE_ROOM_PLATFORM) })
})

test('a login token that the room sends is not stored', () => {
  prepareHandOff({ ...PRODUCT_QUERY, token: 'secret', velmoraToken: 'secret' })
  expect(liveTradeStore.get()).toBeDefined()
  expect(JSON.stringify([liveTradeStore.get(), liveReentryStore.get()])).not.toContain('secret')
})

test('the way back may only lead to another site if the live service has assigned that site', () => {
  const query = { ...PRODUCT_QUERY, returnUrl: 'https://room.example/' }
  expect(prepareHandOff(query).shopPage).toBeUndefined()

  // The app stores this when the user enters a room.
  storage.set('liveEntryState', { liveDomain: 'https://room.example' })
  expect(prepareHandOff(query).shopPage).toBeDefined()
})

test('the address of the room is decoded once, and then copied to the order as it is', async () => {
  // The room encodes its whole address. The title in it is encoded as well, and has to stay so.
  prepareHandOff({ ...PRODUCT_QUERY, reentryUrl: encodeURIComponent(`${ENTRY_ROUTE}&title=100%25%26more`) })
  const trade = liveTradeStore.get()!
  expect(trade.reentryUrl).toBe(`${ENTRY_ROUTE}&title=100%25%26more`)
  await openCheckoutForGoods({ skuIds: '1', quantity: 1, addressId: undefined }, trade)
  expect(orderedLiveTradeStore.get()).toEqual(trade)
})

interface HandOffCase {
  title: string
  query: Query
  panelTitle: string
  /** What is stored afterwards. */
  stored: { purchase: boolean; wayBack: boolean }
}

test.each<HandOffCase>([
  {
    title: 'an incomplete hand-off to a product removes both the purchase and the way back',
    query: { ...PRODUCT_QUERY, traceId: '' },
    panelTitle: '跳转失败',
    stored: { purchase: false, wayBack: false },
  },
  {
    title: 'a hand-off to an order without its id changes nothing',
    query: { action: 'orderDetail' },
    panelTitle: '跳转失败',
    stored: { purchase: true, wayBack: true },
  },
  {
    title: 'a hand-off to the orders ends the purchase',
    query: { action: 'orderList' },
    panelTitle: '正在跳转订单页',
    stored: { purchase: false, wayBack: true },
  },
])('$title', ({ query, panelTitle, stored }) => {
  // The user has already begun to buy a product of the room.
  prepareHandOff(PRODUCT_QUERY)
  expect(prepareHandOff(query).title).toBe(panelTitle)
  expect({
    purchase: liveTradeStore.get() !== undefined,
    wayBack: liveReentryStore.get() !== undefined,
  }).toEqual(stored)
})
