import type { Page } from '@playwright/test'
import { getAddresses } from '../../server/database/shop/addresses.ts'
import { getCart } from '../../server/shop/cart.ts'
import { getGoodsOrders, getOrderState } from '../../server/database/shop/orders.ts'
import type { Database } from '../../server/core/database.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, press, sees, tap, tapInSheet } from '../support/onScreen.ts'

const ME = 1001
const at = (page: string) => `/pages/shoping/${page}`
const statesOf = (db: Database, id: number) => {
  const order = getGoodsOrders(db, ME).find((one) => one.id === id)
  return order && getOrderState(order)
}

/** The question comes anew with each tap. */
async function confirmed(on: Page, operation: string) {
  await tap(on, operation)
  await press(on, '确定')
}

export default submissionList([
  {
    what: 'a new address',
    address: at('address/Address?state=add'),
    async fill(on) {
      await onTop(on).getByLabel('联系人').fill('晨晨爸爸')
      await onTop(on).getByLabel('手机号码').fill('13800001001')
      await tap(on, /所在地区/)
      await tapInSheet(on, '确定')
      await onTop(on).getByLabel('详细地址').fill('桂花苑一号院')
    },
    send: (on) => tap(on, '保存'),
    call: 'saveAddress',
    count: (db) => getAddresses(db, ME).length,
    typed: '桂花苑一号院',
  },
  {
    what: 'a changed address',
    address: at('address/Address?state=edit&id=2'),
    fill: (on) => onTop(on).getByLabel('详细地址').fill('玉林南路20号'),
    send: (on) => tap(on, '保存'),
    call: 'saveAddress',
    count: (db) => getAddresses(db, ME).filter(({ address }) => address === '玉林南路20号').length,
  },
  {
    what: 'a deleted address',
    address: at('address/Address?state=edit&id=2'),
    fill: (on) => tap(on, '删除'),
    send: (on) => tapInSheet(on, '删除'),
    call: 'deleteAddress',
    count: (db) => -getAddresses(db, ME).length,
    typed: null,
  },
  {
    what: 'goods for the cart',
    address: at('shopDetail/ShopDetail?id=103'),
    async fill(on) {
      await tap(on, '加入购物车')
      await tapInSheet(on, '增加')
    },
    send: (on) => tapInSheet(on, '加入购物车'),
    call: 'addGoodsToCart',
    count: (db) =>
      getCart(db, ME)
        .filter(({ skuId }) => skuId === 1031)
        .reduce((sum, { count }) => sum + count / 2, 0),
    typed: null,
  },
  {
    what: 'goods out of the cart',
    address: at('shopCart/ShopCart'),
    async fill(on) {
      await tap(on, '管理')
      await onTop(on).getByRole('checkbox').first().click()
      await tap(on, '删除')
    },
    send: (on) => tapInSheet(on, '确认'),
    call: 'delCartGoods',
    count: (db) => -getCart(db, ME).length,
    typed: null,
  },
  {
    what: 'a cancelled order',
    address: at('order/Order'),
    fill: (on) => sees(on, '取消订单'),
    send: (on) => confirmed(on, '取消订单'),
    call: 'cancelOrder',
    count: (db) => Number(statesOf(db, 7002) === 1),
    typed: null,
  },
  {
    what: 'a delivery that has come',
    address: at('orderDetail/OrderDetail?orderId=7004'),
    fill: (on) => sees(on, '确认收货'),
    send: (on) => confirmed(on, '确认收货'),
    call: 'confirmReceipt',
    count: (db) => Number(statesOf(db, 7004) === 5),
    typed: null,
  },
  {
    what: 'a deleted order',
    address: at('orderDetail/OrderDetail?orderId=7001'),
    fill: (on) => sees(on, '删除订单'),
    send: (on) => confirmed(on, '删除订单'),
    call: 'deleteOrder',
    count: (db) => Number(statesOf(db, 7001) === undefined),
    typed: null,
  },
])
