import { beforeEach, describe, expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import type { Query } from '@/navigation'
import { parsePlatform, useOrders } from '@/pages/shoping/order/useOrders'
import { createApiClient } from '../support/apiClient'
import { SHIPPED_ORDER_ID, UNPAID_ORDER_ID } from './seedData'
import { answerDialog, connectToShop, getToastText, openPage } from './shopUser'

/** The user has six orders, one in each state. */

let shop: ReturnType<typeof connectToShop>
let page: ReturnType<typeof useOrders>
beforeEach(async () => {
  shop = connectToShop()
  page = await openPage('pages/shoping/order/Order', useOrders)
})
const getOrder = (id: number) => page.list.rows.value.find(({ orderId }) => orderId === id)!

test('a canceled order stays in the list of all orders, which is not loaded again', async () => {
  void page.runOperation('cancel', getOrder(UNPAID_ORDER_ID))
  await answerDialog('confirm')
  expect(getOrder(UNPAID_ORDER_ID).orderState).toBe(ORDER_STATE.CANCELED)
  expect(shop.getSentFields('getOrderList')).toHaveLength(1)
})

test('an order stays in the list if the server does not confirm its deletion', async () => {
  void page.runOperation('cancel', getOrder(UNPAID_ORDER_ID))
  await answerDialog('confirm')
  shop.fixResponse('deleteOrder', false)
  void page.runOperation('delete', getOrder(UNPAID_ORDER_ID))
  await answerDialog('confirm')
  expect(page.list.rows.value).toHaveLength(6)
  expect(getToastText()).toBe('删除失败，请稍后再试')
})

test('a received order leaves the tab of shipped orders, which is loaded again if it is empty then', async () => {
  page.selectedTab.value = ORDER_STATE.SHIPPED
  await page.list.reload()
  const requestCount = shop.getSentFields('getOrderList').length
  void page.runOperation('confirmReceipt', getOrder(SHIPPED_ORDER_ID))
  await answerDialog('confirm')
  expect(page.list.isEmpty.value).toBe(true)
  expect(shop.getSentFields('getOrderList')).toHaveLength(requestCount + 1)
})

test('if the server rejects a change, the list shows what has happened to the order on another phone', async () => {
  const callApiOnOtherPhone = createApiClient('main', shop.db)
  await callApiOnOtherPhone('cancelOrder', { orderId: UNPAID_ORDER_ID, orderState: ORDER_STATE.UNPAID })
  void page.runOperation('cancel', getOrder(UNPAID_ORDER_ID))
  await answerDialog('confirm')
  expect(getOrder(UNPAID_ORDER_ID).orderState).toBe(ORDER_STATE.CANCELED)
  expect(getToastText()).toBe('订单状态已变化，请刷新')
})

describe('the platform in the address of the list', () => {
  test.each<{ query: Query; platform: number }>([
    { query: { orderPlatform: '2' }, platform: 2 },
    { query: { order_platform: '3' }, platform: 3 },
  ])('$query selects platform $platform', ({ query, platform }) => expect(parsePlatform(query)).toBe(platform))

  test.each([' ', 'x', '0', '-1', 'Infinity'])('is ignored if it is "%s"', (orderPlatform) =>
    expect(parsePlatform({ orderPlatform })).toBeUndefined(),
  )
})
