/**
 * What users can send to the shop, apart from orders and payments. `tests/submissions` submits each entry while the
 * response is lost, the server rejects it, or the login has expired. `defineSubmissions` explains the fields.
 */

import type { Page } from '@playwright/test'
import { ORDER_STATE } from '../../src/apis/records/shop.ts'
import type { Database } from '../../server/core/database.ts'
import { sumBy } from '../../server/core/lists.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getUserAddresses } from '../../server/database/shop/addresses.ts'
import { getGoodsOrderState } from '../../server/database/shop/goodsOrder.ts'
import { getUserGoodsOrders } from '../../server/database/shop/orders.ts'
import { getUserCart } from '../../server/shop/cart.ts'
import { expectText, getTopPage, tap, tapOnScreen, tapInPopup } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { CANCELED_ORDER_ID, CHENGDU, PLATE, SHIPPED_ORDER_ID, UNPAID_ORDER_ID } from './seedData.ts'

const NEW_STREET = '桂花苑一号院'
const CHANGED_STREET = '玉林南路20号'

const EDIT_ADDRESS_PAGE = `/pages/shoping/address/Address?state=edit&id=${CHENGDU.addressId}`
const ORDER_DETAIL_PAGE = '/pages/shoping/orderDetail/OrderDetail'

// All entries are submitted by the user `main`. These functions return what the mock server has stored for this user.
const getMainUserId = (db: Database) => getSeedUser(db, 'main').userId
const getOwnAddresses = (db: Database) => getUserAddresses(db, getMainUserId(db))
const getOwnCart = (db: Database) => getUserCart(db, getMainUserId(db))
const findOwnOrder = (db: Database, orderId: number) =>
  getUserGoodsOrders(db, getMainUserId(db)).find(({ id }) => id === orderId)

function isOwnOrderInState(db: Database, orderId: number, state: number): boolean {
  const order = findOwnOrder(db, orderId)
  return order !== undefined && getGoodsOrderState(order) === state
}

/** Taps a button, and confirms the dialog that it opens. The dialog isn't in the page, but in the app around it. */
async function tapAndConfirm(page: Page, button: string) {
  await tap(page, button)
  await tapOnScreen(page, '确定')
}

/**
 * Returns a `fillForm` that waits for a button. Use it where the user has nothing to fill in, and only taps the button.
 */
const waitForButton = (name: string) => (page: Page) => expectText(page, name)

export default defineSubmissions([
  {
    title: 'a new address',
    path: '/pages/shoping/address/Address?state=add',
    async fillForm(page) {
      await getTopPage(page).getByLabel('联系人').fill('晨晨爸爸')
      await getTopPage(page).getByLabel('手机号码').fill('13800001001')
      await tap(page, /所在地区/)
      await tapInPopup(page, '确定')
      await getTopPage(page).getByLabel('详细地址').fill(NEW_STREET)
    },
    submit: (page) => tap(page, '保存'),
    endpoint: 'saveAddress',
    countSubmissions: (db) => getOwnAddresses(db).length,
    draftText: NEW_STREET,
  },
  {
    title: 'a changed address',
    path: EDIT_ADDRESS_PAGE,
    fillForm: (page) => getTopPage(page).getByLabel('详细地址').fill(CHANGED_STREET),
    submit: (page) => tap(page, '保存'),
    endpoint: 'saveAddress',
    countSubmissions: (db) => getOwnAddresses(db).filter(({ street }) => street === CHANGED_STREET).length,
    // There is no `draftText`, because the app only keeps drafts of new addresses.
  },
  {
    title: 'the deletion of an address',
    path: EDIT_ADDRESS_PAGE,
    fillForm: (page) => tap(page, '删除'),
    submit: (page) => tapInPopup(page, '删除'),
    endpoint: 'deleteAddress',
    countSubmissions: (db) => -getOwnAddresses(db).length, // Negative, so that it increases with each deletion.
    hasNoInput: true,
  },
  {
    title: 'two plates for the cart',
    path: `/pages/shoping/shopDetail/ShopDetail?id=${PLATE.goodsId}`,
    async fillForm(page) {
      await tap(page, '加入购物车')
      await tapInPopup(page, '增加')
    },
    submit: (page) => tapInPopup(page, '加入购物车'),
    endpoint: 'addGoodsToCart',
    countSubmissions(db) {
      const rows = getOwnCart(db).filter(({ skuId }) => skuId === PLATE.skuId)
      return sumBy(rows, ({ quantity }) => quantity) / 2 // Each submission adds two plates.
    },
    skippedTests: { leavingPage: 'The app needn’t keep the quantity.' },
  },
  {
    title: 'the deletion of a row in the cart',
    path: '/pages/shoping/shopCart/ShopCart',
    async fillForm(page) {
      await tap(page, '管理')
      await getTopPage(page).getByRole('checkbox').first().click()
      await tap(page, '删除')
    },
    submit: (page) => tapInPopup(page, '确认'),
    endpoint: 'delCartGoods',
    countSubmissions: (db) => -getOwnCart(db).length, // Negative, so that it increases with each deletion.
    hasNoInput: true,
  },
  {
    title: 'the cancellation of an order',
    path: '/pages/shoping/order/Order',
    fillForm: waitForButton('取消订单'),
    submit: (page) => tapAndConfirm(page, '取消订单'),
    endpoint: 'cancelOrder',
    countSubmissions: (db) => Number(isOwnOrderInState(db, UNPAID_ORDER_ID, ORDER_STATE.CANCELED)),
    hasNoInput: true,
  },
  {
    title: 'the confirmation that goods were received',
    path: `${ORDER_DETAIL_PAGE}?orderId=${SHIPPED_ORDER_ID}`,
    fillForm: waitForButton('确认收货'),
    submit: (page) => tapAndConfirm(page, '确认收货'),
    endpoint: 'confirmReceipt',
    countSubmissions: (db) => Number(isOwnOrderInState(db, SHIPPED_ORDER_ID, ORDER_STATE.RECEIVED)),
    hasNoInput: true,
  },
  {
    title: 'the deletion of an order',
    path: `${ORDER_DETAIL_PAGE}?orderId=${CANCELED_ORDER_ID}`,
    fillForm: waitForButton('删除订单'),
    submit: (page) => tapAndConfirm(page, '删除订单'),
    endpoint: 'deleteOrder',
    countSubmissions: (db) => (findOwnOrder(db, CANCELED_ORDER_ID) ? 0 : 1),
    hasNoInput: true,
  },
])
