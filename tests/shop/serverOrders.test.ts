import { beforeEach, describe, expect, test } from 'vitest'
import { CHECKOUT_SOURCE, FREIGHT_CHANGED_CODE, ORDER_STATE } from '../../src/apis/records/shop'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getSku } from '../../server/database/shop/goods'
import { hasUnfinishedGoodsOrders, shipOrder, TIME_TO_PAY_MS } from '../../server/database/shop/orders'
import { createApiClient } from '../support/apiClient'
import { HANGZHOU, HEIGHT_CHART, LHASA, LODGING, PLATE, UNPAID_ORDER_ID, URUMQI, WITHDRAWN_HAT } from './seedData'

/** How the mock server handles orders in the shop. */

const USER_BEANS = 30
/** A row in the cart of the user `customer`: apples, which the shop doesn't send to remote provinces. */
const APPLES_ROW_ID = 6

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
const getBalance = (user: SeedUserKey = 'main') => ({
  beans: getSeedUser(db, user).beans / 100,
  plates: getSku(db, PLATE.skuId).stock,
})

test.each([
  { order: 'more goods than there are', changes: { goodsNum: PLATE.stock + 1 }, error: { msg: '商品库存不足' } },
  { order: 'half a plate', changes: { goodsNum: 0.5 }, error: { msg: '商品数量有误' } },
  {
    order: 'more beans than the user has',
    changes: { integral: USER_BEANS + 1 },
    error: { msg: '健康豆余额不足' },
  },
  {
    order: 'beans for the freight',
    changes: { ids: HEIGHT_CHART.skuId, goodsNum: 1, addressId: URUMQI.addressId, freight: 10, integral: 12 },
    error: { msg: '健康豆抵扣金额有误' },
  },
  {
    order: 'beans for lodging',
    changes: { ids: LODGING.feeSkuId, goodsNum: 1, freight: 0 },
    error: { msg: '健康豆抵扣金额有误' },
  },
  {
    order: 'the freight of another province',
    changes: { addressId: URUMQI.addressId },
    error: { code: FREIGHT_CHANGED_CODE },
  },
  { order: 'withdrawn goods', changes: { ids: WITHDRAWN_HAT.skuId, goodsNum: 1 }, error: { msg: '商品已下架' } },
  { order: 'the address of another user', changes: { addressId: LHASA.addressId }, error: { msg: '收货地址不存在' } },
  {
    order: 'a row in the cart of another user',
    changes: { orderType: CHECKOUT_SOURCE.CART, ids: APPLES_ROW_ID, goodsNum: 1 },
    error: { msg: '购物车商品不存在，请刷新' },
  },
])('an order with $order is rejected, and takes neither beans nor goods', async ({ changes, error }) => {
  const callApi = createApiClient('main', db)
  await expect(callApi('generateGoodsOrder', { ...PLATE_ORDER, ...changes })).rejects.toMatchObject(error)
  expect(getBalance()).toEqual({ beans: USER_BEANS, plates: PLATE.stock })
})

describe('an unpaid order', () => {
  test('takes beans and goods until the user cancels it, which is possible only once', async () => {
    const callApi = createApiClient('main', db)
    const { orderId } = await callApi('generateGoodsOrder', PLATE_ORDER)
    expect(getBalance()).toEqual({ beans: USER_BEANS - 20, plates: PLATE.stock - 2 })

    const cancelOrder = () => callApi('cancelOrder', { orderId, orderState: ORDER_STATE.UNPAID })
    await cancelOrder()
    expect(getBalance()).toEqual({ beans: USER_BEANS, plates: PLATE.stock })
    await expect(cancelOrder()).rejects.toMatchObject({ code: 1 })
  })

  test('is closed and returns beans and goods when the time to pay is up', async () => {
    const callApi = createApiClient('main', db)
    // Otherwise this order would be closed at the same time, and return its beans as well.
    await callApi('cancelOrder', { orderId: UNPAID_ORDER_ID, orderState: ORDER_STATE.UNPAID })
    const balanceBefore = getBalance()
    const { orderId, orderNO } = await callApi('generateGoodsOrder', PLATE_ORDER)
    db.now = () => Date.now() + TIME_TO_PAY_MS
    await expect(callApi('shopOrderPay', { orderNO })).rejects.toMatchObject({ msg: '订单已关闭，请重新下单' })
    expect(await callApi('getOrderDetail', { orderId })).toMatchObject({
      orderInfo: { orderState: ORDER_STATE.CLOSED },
      expireTime: '',
    })
    expect(getBalance()).toEqual(balanceBefore)
  })
})

test('goods that are not sent to a remote province cannot be ordered there', async () => {
  const order = { orderType: CHECKOUT_SOURCE.CART, ids: APPLES_ROW_ID, goodsNum: 1, addressId: LHASA.addressId }
  expect(await createApiClient('customer', db)('generateGoodsOrder', order)).toEqual({ canDelivery: false })
})

const ADDRESS_IN_BEIJING = {
  name: '周',
  phone: '13800001002',
  province: '北京市',
  city: '北京市',
  address: '一号院',
  provinceCode: 11,
  cityCode: 1101,
}

test('a new default address replaces the old one, and is the first in the list', async () => {
  const callApi = createApiClient('customer', db)
  const { addressId } = await callApi('saveAddress', { ...ADDRESS_IN_BEIJING, state: 1 })
  const addresses = await callApi('getAddressList')
  expect(addresses.map(({ id, state }) => ({ id, state }))).toEqual([
    { id: addressId, state: 1 },
    { id: LHASA.addressId, state: 0 },
  ])
})

test('an order that beans have paid is unfinished until its buyer has received the goods', async () => {
  const customerId = getSeedUser(db, 'customer').userId
  const callApi = createApiClient('customer', db)
  const { addressId } = await callApi('saveAddress', ADDRESS_IN_BEIJING)
  const { orderId, payState } = await callApi('generateGoodsOrder', {
    orderType: CHECKOUT_SOURCE.GOODS_PAGE,
    ids: HEIGHT_CHART.skuId,
    goodsNum: 1,
    integral: HEIGHT_CHART.price,
    addressId,
  })
  expect(payState).toBe(true)
  expect(hasUnfinishedGoodsOrders(db, customerId)).toBe(true)
  const confirmReceiptBeforeShipping = callApi('confirmReceipt', { orderId, orderState: ORDER_STATE.PAID })
  await expect(confirmReceiptBeforeShipping).rejects.toMatchObject({ code: 1 })

  shipOrder(db, orderId!)
  const shippedOrder = { orderId, orderState: ORDER_STATE.SHIPPED }
  const confirmReceiptByOtherUser = createApiClient('main', db)('confirmReceipt', shippedOrder)
  await expect(confirmReceiptByOtherUser).rejects.toMatchObject({ msg: '订单不存在' })

  await callApi('confirmReceipt', shippedOrder)
  expect(hasUnfinishedGoodsOrders(db, customerId)).toBe(false)
})
