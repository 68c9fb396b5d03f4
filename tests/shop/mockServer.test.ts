/*
 * Checks the order rules of the mock server by calling its endpoints through an API client, with
 * no page involved. `shop` gives each test a new database and a client for one member, and `held`
 * reads beans and stock straight from that database. Two tests compare these numbers around
 * refused, cancelled and expired orders. The last one follows an order from its payment to its
 * receipt.
 */
import { expect, test } from 'vitest'
import { users } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { getSku } from '../../server/database/shop/goods'
import { hasUnfinishedGoodsOrders, shipOrder, TIME_TO_PAY_MS } from '../../server/database/shop/orders'
import { createApiClient } from '../support/apiClient'

/** Two plates for 50 each, sent home for 8.50, with 20 of the member's 30 beans. */
const PLATES = { orderType: 1, ids: 1031, goodsNum: 2, integral: 20, freight: 8.5, addressId: 1 }

/**
 * `place` is the member's index in the list of users. Beans are stored in hundredths, so 30 beans
 * read as 3000. The stock is that of SKU 1031, whichever goods a test orders.
 */
function shop(place = 0) {
  const db = new Database()
  const held = () => [users(db).all[place].beans, getSku(db, 1031).stock]
  return { db, callApi: createApiClient(place, db), held }
}

// Each row overrides a few fields of PLATES and keeps the others. The limits are close: 81 plates
// against a stock of 80, and 31 beans against 30. The 12 beans for SKU 1061 are within the
// balance, but exceed its price of 9.90, so the rest would pay for freight.
test.each([
  ['more than the stock', { goodsNum: 81 }, { msg: '商品库存不足' }],
  ['half a plate', { goodsNum: 0.5 }, { msg: '商品数量有误' }],
  ['more beans than the member has', { integral: 31 }, { msg: '健康豆余额不足' }],
  [
    'beans for the freight',
    { ids: 1061, goodsNum: 1, addressId: 3, freight: 10, integral: 12 },
    { msg: '健康豆抵扣金额有误' },
  ],
  ['beans for the lodging', { ids: 1051, goodsNum: 1, freight: 0 }, { msg: '健康豆抵扣金额有误' }],
  ["another province's freight", { addressId: 3 }, { code: 330035 }],
  ['withdrawn goods', { ids: 1251, goodsNum: 1 }, { msg: '商品已下架' }],
  ["another member's address", { addressId: 4 }, { msg: '收货地址不存在' }],
  ["another member's cart row", { orderType: 2, ids: 6, goodsNum: 1 }, { msg: '购物车商品不存在，请刷新' }],
])('an order with %s is refused and takes nothing', async (_, change, refusal) => {
  const { callApi, held } = shop()
  await expect(callApi('generateGoodsOrder', { ...PLATES, ...change })).rejects.toMatchObject(refusal)
  expect(held()).toEqual([3000, 80])
})

test('an order holds beans and stock until it is cancelled, or its time is up', async () => {
  const { db, callApi, held } = shop()
  const first = await callApi('generateGoodsOrder', PLATES)
  expect(held()).toEqual([1000, 78])
  await callApi('cancelOrder', { orderId: first.orderId, orderState: 2 })
  expect(held()).toEqual([3000, 80])
  await expect(callApi('cancelOrder', { orderId: first.orderId, orderState: 2 })).rejects.toMatchObject({ code: 1 })

  // Cancelled before `before` is read, because the clock jump below could close this order too and
  // change the numbers.
  await callApi('cancelOrder', { orderId: 7002, orderState: 2 })
  const before = held()
  const { orderId, orderNO } = await callApi('generateGoodsOrder', PLATES)
  // Just the clock moves here. No call closes the order, so the attempt to pay has to find that
  // its time is up.
  db.now = () => Date.now() + TIME_TO_PAY_MS
  await expect(callApi('shopOrderPay', { orderNO })).rejects.toMatchObject({ msg: '订单已关闭，请重新下单' })
  expect(await callApi('getOrderDetail', { orderId })).toMatchObject({ orderInfo: { orderState: 6 }, expireTime: '' })
  expect(held()).toEqual(before)
})

test('an order that beans pay is open until it is received, and only its owner sees it', async () => {
  const { db, callApi } = shop(2)
  // Goods that can't be sent to the address lead to a normal response, not to an error.
  expect(await callApi('generateGoodsOrder', { orderType: 2, ids: 6, goodsNum: 1, addressId: 4 })).toEqual({
    canDelivery: false,
  })
  const home = {
    name: '周',
    phone: '13800001002',
    province: '北京市',
    city: '北京市',
    address: '一号院',
    provinceCode: 11,
    cityCode: 1101,
  }
  const { addressId } = await callApi('saveAddress', { ...home, state: 1 })
  expect((await callApi('getAddressList')).map(({ id, state }) => [id, state])).toEqual([
    [addressId, 1],
    [4, 0],
  ])

  // The 9.9 beans cover the whole price, so the order is paid at once, without a call of
  // `shopOrderPay`.
  const { orderId, payState } = await callApi('generateGoodsOrder', {
    orderType: 1,
    ids: 1061,
    goodsNum: 1,
    integral: 9.9,
    addressId,
  })
  expect([payState, hasUnfinishedGoodsOrders(db, 1003)]).toEqual([true, true])
  await expect(callApi('confirmReceipt', { orderId, orderState: 3 })).rejects.toMatchObject({ code: 1 })
  // Until this call, the owner's confirmation is refused. Afterwards it succeeds with state 4, but
  // not for another member.
  shipOrder(db, orderId!)
  await expect(createApiClient('main', db)('confirmReceipt', { orderId, orderState: 4 })).rejects.toMatchObject({
    msg: '订单不存在',
  })
  await callApi('confirmReceipt', { orderId, orderState: 4 })
  expect(hasUnfinishedGoodsOrders(db, 1003)).toBe(false)
})
