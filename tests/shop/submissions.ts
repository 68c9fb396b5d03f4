import type { Page } from '@playwright/test'
import { getAddresses } from '../../server/database/shop/addresses.ts'
import { getCart } from '../../server/shop/cart.ts'
import { getOrderState } from '../../server/database/shop/goodsOrder.ts'
import { getGoodsOrders } from '../../server/database/shop/orders.ts'
import type { Database } from '../../server/core/database.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tapAnywhere, expectText, tap, tapInDialog } from '../support/pageActions.ts'

const ME = 1001
const at = (page: string) => `/pages/shoping/${page}`
const statesOf = (db: Database, id: number) => {
  const order = getGoodsOrders(db, ME).find((one) => one.id === id)
  return order && getOrderState(order)
}

/** The question comes anew with each tap. */
async function confirmed(on: Page, operation: string) {
  await tap(on, operation)
  await tapAnywhere(on, '确定')
}

export default submissionList([
  {
    title: 'a new address',
    path: at('address/Address?state=add'),
    async fillForm(on) {
      await getTopPage(on).getByLabel('联系人').fill('晨晨爸爸')
      await getTopPage(on).getByLabel('手机号码').fill('13800001001')
      await tap(on, /所在地区/)
      await tapInDialog(on, '确定')
      await getTopPage(on).getByLabel('详细地址').fill('桂花苑一号院')
    },
    submit: (on) => tap(on, '保存'),
    endpoint: 'saveAddress',
    countReceived: (db) => getAddresses(db, ME).length,
    draftText: '桂花苑一号院',
  },
  {
    title: 'a changed address',
    path: at('address/Address?state=edit&id=2'),
    fillForm: (on) => getTopPage(on).getByLabel('详细地址').fill('玉林南路20号'),
    submit: (on) => tap(on, '保存'),
    endpoint: 'saveAddress',
    countReceived: (db) => getAddresses(db, ME).filter(({ address }) => address === '玉林南路20号').length,
  },
  {
    title: 'a deleted address',
    path: at('address/Address?state=edit&id=2'),
    fillForm: (on) => tap(on, '删除'),
    submit: (on) => tapInDialog(on, '删除'),
    endpoint: 'deleteAddress',
    countReceived: (db) => -getAddresses(db, ME).length,
    hasNoInput: true,
  },
  {
    title: 'goods for the cart',
    path: at('shopDetail/ShopDetail?id=103'),
    async fillForm(on) {
      await tap(on, '加入购物车')
      await tapInDialog(on, '增加')
    },
    submit: (on) => tapInDialog(on, '加入购物车'),
    endpoint: 'addGoodsToCart',
    countReceived: (db) =>
      getCart(db, ME)
        .filter(({ skuId }) => skuId === 1031)
        .reduce((sum, { quantity }) => sum + quantity / 2, 0),
    hasNoInput: true,
  },
  {
    title: 'goods out of the cart',
    path: at('shopCart/ShopCart'),
    async fillForm(on) {
      await tap(on, '管理')
      await getTopPage(on).getByRole('checkbox').first().click()
      await tap(on, '删除')
    },
    submit: (on) => tapInDialog(on, '确认'),
    endpoint: 'delCartGoods',
    countReceived: (db) => -getCart(db, ME).length,
    hasNoInput: true,
  },
  {
    title: 'a cancelled order',
    path: at('order/Order'),
    fillForm: (on) => expectText(on, '取消订单'),
    submit: (on) => confirmed(on, '取消订单'),
    endpoint: 'cancelOrder',
    countReceived: (db) => Number(statesOf(db, 7002) === 1),
    hasNoInput: true,
  },
  {
    title: 'a delivery that has come',
    path: at('orderDetail/OrderDetail?orderId=7004'),
    fillForm: (on) => expectText(on, '确认收货'),
    submit: (on) => confirmed(on, '确认收货'),
    endpoint: 'confirmReceipt',
    countReceived: (db) => Number(statesOf(db, 7004) === 5),
    hasNoInput: true,
  },
  {
    title: 'a deleted order',
    path: at('orderDetail/OrderDetail?orderId=7001'),
    fillForm: (on) => expectText(on, '删除订单'),
    submit: (on) => confirmed(on, '删除订单'),
    endpoint: 'deleteOrder',
    countReceived: (db) => Number(statesOf(db, 7001) === undefined),
    hasNoInput: true,
  },
])
