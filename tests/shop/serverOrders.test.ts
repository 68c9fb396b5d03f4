/** How the mock server handles orders in the shop. */

import { beforeEach, describe, expect, test } from 'vitest'
import { CHECKOUT_SOURCE, FREIGHT_CHANGED_CODE, ORDER_STATE } from '../../src/apis/records/shop'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { TIME_TO_PAY_MS } from '../../server/database/shop/goodsOrder'
import { hasUnfinishedGoodsOrders, shipOrder } from '../../server/database/shop/orders'
import { getSku } from '../../server/database/shop/products'
import { createApiClient } from '../support/apiClient'
import {
  NEW_ADDRESS,
  HANGZHOU,
  HEIGHT_CHART,
  LHASA,
  LODGING,
  PLATE,
  REMOTE_SURCHARGE,
  UNPAID_ORDER_ID,
  URUMQI,
  WITHDRAWN_HAT,
} from './seedData'

/** The beans of the user `main`. One bean is worth one yuan. */
const USER_BEANS = 30

/** A row in the cart of the user `customer`: apples, which the shop doesn't send to remote provinces. */
const APPLES_ROW_ID = 6
const OUTDATED_STATE_MESSAGE = '订单状态已变化，请刷新'

/** The user orders two plates, and pays 20 yuan of them with beans. */
const PLATE_ORDER = {
  orderType: CHECKOUT_SOURCE.GOODS_PAGE,
  ids: PLATE.skuId,
  goodsNum: 2,
  integral: 20,
  freight: PLATE.freight,
  addressId: HANGZHOU.addressId,
}

let db: Database
beforeEach(() => {
  db = new Database()
})

/** Returns what an order of plates takes: the beans of the user `main`, and the plates in stock. */
const getBeansAndPlates = () => ({
  beans: getSeedUser(db, 'main').beans / 100, // The database has them in hundredths.
  plates: getSku(db, PLATE.skuId).stock,
})

/** Moves the server's clock forward until all orders that are unpaid now have expired. */
function skipTimeToPay() {
  db.now = () => Date.now() + TIME_TO_PAY_MS
}

/** Expects that the server rejects `PLATE_ORDER` with these changes, and that the user keeps their beans. */
async function expectRejection(changes: object, error: { msg: string } | { code: number }) {
  const callApi = createApiClient('main', db)
  await expect(callApi('generateGoodsOrder', { ...PLATE_ORDER, ...changes })).rejects.toMatchObject(error)
  expect(getBeansAndPlates()).toEqual({ beans: USER_BEANS, plates: PLATE.stock })
}

test.each([
  { mistake: 'more goods than there are', changes: { goodsNum: PLATE.stock + 1 }, msg: '商品库存不足' },
  { mistake: 'half a plate', changes: { goodsNum: 0.5 }, msg: '商品数量有误' },
  { mistake: 'more beans than the user has', changes: { integral: USER_BEANS + 1 }, msg: '健康豆余额不足' },
  { mistake: 'a negative number of beans', changes: { integral: -1 }, msg: '健康豆抵扣金额有误' },
  {
    mistake: 'beans for the freight',
    // The chart costs 9.90 yuan. So 12 beans would also pay a part of the freight.
    changes: {
      ids: HEIGHT_CHART.skuId,
      goodsNum: 1,
      addressId: URUMQI.addressId,
      freight: REMOTE_SURCHARGE,
      integral: 12,
    },
    msg: '健康豆抵扣金额有误',
  },
  {
    mistake: 'beans for lodging',
    changes: { ids: LODGING.feeSkuId, goodsNum: 1, freight: 0, integral: 20 },
    msg: '健康豆抵扣金额有误',
  },
  { mistake: 'withdrawn goods', changes: { ids: WITHDRAWN_HAT.skuId, goodsNum: 1 }, msg: '商品已下架' },
  { mistake: 'the address of another user', changes: { addressId: LHASA.addressId }, msg: '收货地址不存在' },
  {
    mistake: 'a row in the cart of another user',
    changes: { orderType: CHECKOUT_SOURCE.CART, ids: APPLES_ROW_ID, goodsNum: 1 },
    msg: '购物车商品不存在，请刷新',
  },
])('an order with $mistake is rejected, and takes neither beans nor goods', ({ changes, msg }) =>
  expectRejection(changes, { msg }),
)

test('an order with the freight of another province is rejected with the code for an outdated freight', () =>
  expectRejection({ addressId: URUMQI.addressId }, { code: FREIGHT_CHANGED_CODE }))

describe('unpaid orders', () => {
  test('an unpaid order reserves beans and goods until the user cancels it, which is possible only once', async () => {
    const callApi = createApiClient('main', db)
    const { orderId } = await callApi('generateGoodsOrder', PLATE_ORDER)
    expect(getBeansAndPlates()).toEqual({
      beans: USER_BEANS - PLATE_ORDER.integral,
      plates: PLATE.stock - PLATE_ORDER.goodsNum,
    })

    const cancelOrder = () => callApi('cancelOrder', { orderId, orderState: ORDER_STATE.UNPAID })
    await cancelOrder()
    expect(getBeansAndPlates()).toEqual({ beans: USER_BEANS, plates: PLATE.stock })
    await expect(cancelOrder()).rejects.toMatchObject({ msg: OUTDATED_STATE_MESSAGE })
  })

  test('an unpaid order is closed and returns beans and goods when the time to pay is up', async () => {
    const callApi = createApiClient('main', db)
    // The seed data has another unpaid order. It would expire as well, and return its beans.
    await callApi('cancelOrder', { orderId: UNPAID_ORDER_ID, orderState: ORDER_STATE.UNPAID })
    const before = getBeansAndPlates()
    const { orderId, orderNO } = await callApi('generateGoodsOrder', PLATE_ORDER)
    skipTimeToPay()
    await expect(callApi('shopOrderPay', { orderNO })).rejects.toMatchObject({ msg: '订单已关闭，请重新下单' })
    expect(await callApi('getOrderDetail', { orderId })).toMatchObject({
      orderInfo: { orderState: ORDER_STATE.CLOSED, payMethod: '' },
      expireTime: '',
    })
    expect(getBeansAndPlates()).toEqual(before)
  })

  test('an unpaid order releases its goods when the time to pay is up, so that they can be ordered again', async () => {
    const callApi = createApiClient('main', db)
    const orderAllPlates = () => callApi('generateGoodsOrder', { ...PLATE_ORDER, goodsNum: PLATE.stock, integral: 0 })
    await orderAllPlates()
    skipTimeToPay()
    expect(await orderAllPlates(), 'the order is accepted').toMatchObject({ canDelivery: true })
  })
})

test('goods that are not sent to a remote province cannot be ordered there', async () => {
  const callApi = createApiClient('customer', db)
  const order = { orderType: CHECKOUT_SOURCE.CART, ids: APPLES_ROW_ID, goodsNum: 1, addressId: LHASA.addressId }
  expect(await callApi('generateGoodsOrder', order)).toEqual({ canDelivery: false })
})

describe('paid orders', () => {
  /**
   * The user `customer` orders a height chart. Its delivery to Beijing is free, so beans pay the whole price, and the
   * order is paid immediately.
   */
  async function orderHeightChart() {
    const callApi = createApiClient('customer', db)
    const { addressId } = await callApi('saveAddress', NEW_ADDRESS)
    const { orderId, payState } = await callApi('generateGoodsOrder', {
      orderType: CHECKOUT_SOURCE.GOODS_PAGE,
      ids: HEIGHT_CHART.skuId,
      goodsNum: 1,
      integral: HEIGHT_CHART.price,
      addressId,
    })
    expect(payState).toBe(true)
    return { callApi, orderId: orderId! }
  }

  test('a paid order is unfinished until the buyer confirms its receipt', async () => {
    const { callApi, orderId } = await orderHeightChart()
    const { userId } = getSeedUser(db, 'customer')
    expect(hasUnfinishedGoodsOrders(db, userId)).toBe(true)
    shipOrder(db, orderId)
    expect(hasUnfinishedGoodsOrders(db, userId)).toBe(true)
    await callApi('confirmReceipt', { orderId, orderState: ORDER_STATE.SHIPPED })
    expect(hasUnfinishedGoodsOrders(db, userId)).toBe(false)
  })

  test('the receipt of an order cannot be confirmed before it is shipped, nor by another user', async () => {
    const { callApi, orderId } = await orderHeightChart()
    await expect(callApi('confirmReceipt', { orderId, orderState: ORDER_STATE.PAID })).rejects.toMatchObject({
      msg: OUTDATED_STATE_MESSAGE,
    })

    shipOrder(db, orderId)
    const callApiAsOtherUser = createApiClient('main', db)
    const shippedOrder = { orderId, orderState: ORDER_STATE.SHIPPED }
    await expect(callApiAsOtherUser('confirmReceipt', shippedOrder)).rejects.toMatchObject({ msg: '订单不存在' })
  })
})
