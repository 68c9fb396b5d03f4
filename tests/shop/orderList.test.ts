/** The page with the user's orders: what changes after a tap on a button, and the filter in its URL. */

import { beforeEach, describe, expect, test } from 'vitest'
import { LIVE_ROOM_PLATFORM, ORDER_STATE } from '@/apis/records/shop'
import type { Query } from '@/navigation'
import { parsePlatform, useOrders } from '@/pages/shoping/order/useOrders'
import { createApiClient } from '../support/apiClient'
import { startMockShop, type MockShop } from './mockShop'
import { CANCELED_ORDER_ID, SHIPPED_ORDER_ID, UNPAID_ORDER_ID } from './seedData'
import { answerDialog, getToastText, openPage } from './shopUser'

describe('the list of orders', () => {
  let shop: MockShop
  let page: ReturnType<typeof useOrders>
  beforeEach(async () => {
    shop = startMockShop()
    page = await openPage('pages/shoping/order/Order', useOrders)
  })

  const getListedOrder = (id: number) => page.list.rows.value.find(({ orderId }) => orderId === id)!

  /** Taps the button of an order, and confirms the operation in the dialog that opens. */
  async function runAndConfirm(operation: 'cancel' | 'confirmReceipt' | 'delete', orderId: number) {
    void page.runOperation(operation, getListedOrder(orderId)) // Not awaited, because it waits for the dialog.
    await answerDialog('confirm')
  }

  test('the list still contains an order that the user has canceled, and is not reloaded', async () => {
    await runAndConfirm('cancel', UNPAID_ORDER_ID)
    expect(getListedOrder(UNPAID_ORDER_ID).orderState).toBe(ORDER_STATE.CANCELED)
    expect(shop.getSentFields('getOrderList'), 'only the request with which the page has opened').toHaveLength(1)
  })

  test('the list still contains a deleted order if the server does not confirm the deletion', async () => {
    shop.overrideResponse('deleteOrder', false)
    await runAndConfirm('delete', CANCELED_ORDER_ID)
    expect(getListedOrder(CANCELED_ORDER_ID)).toBeDefined()
    expect(getToastText()).toBe('删除失败，请稍后再试')
  })

  test('a received order disappears from the tab of shipped orders, and the list is reloaded if that was the last one', async () => {
    page.selectedTab.value = ORDER_STATE.SHIPPED
    await page.list.reload() // On the real page, the tabs call this.
    const requestCount = shop.getSentFields('getOrderList').length
    await runAndConfirm('confirmReceipt', SHIPPED_ORDER_ID)
    expect(page.list.isEmpty.value).toBe(true)
    expect(shop.getSentFields('getOrderList')).toHaveLength(requestCount + 1)
  })

  test('the list is reloaded if the server rejects a change, because the order was changed on another phone', async () => {
    const callApiOnOtherPhone = createApiClient('main', shop.db)
    await callApiOnOtherPhone('cancelOrder', { orderId: UNPAID_ORDER_ID, orderState: ORDER_STATE.UNPAID })
    await runAndConfirm('cancel', UNPAID_ORDER_ID)
    expect(getListedOrder(UNPAID_ORDER_ID).orderState).toBe(ORDER_STATE.CANCELED)
    expect(getToastText()).toBe('订单状态已变化，请刷新')
  })
})

// A live room opens the list with the orders of its own platform only.
describe('the platform in the URL of the page', () => {
  test.each<{ query: Query; platform: number }>([
    // The live web app uses both names.
    { query: { orderPlatform: String(LIVE_ROOM_PLATFORM) }, platform: LIVE_ROOM_PLATFORM },
    { query: { order_platform: '3' }, platform: 3 }, // Some other platform.
  ])('the platform is $platform for $query', ({ query, platform }) => expect(parsePlatform(query)).toBe(platform))

  test.each([' ', 'x', '0', '-1', 'Infinity'])('the platform "%s" is ignored', (orderPlatform) =>
    expect(parsePlatform({ orderPlatform })).toBeUndefined(),
  )
})
