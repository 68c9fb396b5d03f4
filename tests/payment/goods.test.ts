import { beforeEach, expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { completeLogin } from '@/services/login'
import { PAY_METHOD } from '@/services/payCodes'
import { payingPages } from '@/services/purchase/payingPages'
import { resumePayments } from '@/services/purchase/paymentResults'
import { getPayments } from '@/services/purchase/payments'
import { endSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import {
  createBuyer,
  getCheckoutPage,
  getOrdersPage,
  getPaymentNotice,
  HOME_PAGE,
  isConfirmingResult,
  openCourse,
  openGoodsCheckout,
  openOrderList,
  tapButton,
  type Buyer,
} from './buyer'
import { COURSE, COURSE_BOUGHT, getBuyStatus, waitForServer } from './coursePurchases'
import { countPaymentAppStarts, letAppReact, returnToApp } from './simulatedPhone'

/** Unlike courses, the same goods can be bought repeatedly, and several orders can wait for their payments at once. */

const PLATES = { id: 103, skuId: 1031 }
const BRUSHES = { id: 102, skuId: 1021 }

let buyer: Buyer
beforeEach(async () => {
  buyer = await createBuyer('WECHAT')
})

async function orderGoods({ skuId }: typeof PLATES) {
  await openGoodsCheckout(skuId)
  await buyer.buyGoods()
}
/**
 * The user pays with WeChat, returns to the app before it has a result, and closes the notice about that. The server learns of the
 * payment when the test calls the returned function.
 */
async function payWithLostResult(goods?: typeof PLATES) {
  const notifyServer = buyer.payUnnoticed(goods?.id)
  await buyer.returnWithoutResult()
  return notifyServer
}

const findOrderRow = ({ id }: typeof PLATES) =>
  getOrdersPage().list.rows.value.find(({ orderNo }) => orderNo === buyer.findOrder(id).orderNo)!
async function payInOrderList(goods: typeof PLATES) {
  void getOrdersPage().runOperation('pay', findOrderRow(goods))
  await letAppReact()
  await buyer.confirmPurchase()
}

test.each([
  { visit: 'first', isLaterVisit: false },
  { visit: 'a later', isLaterVisit: true },
])('an order is not paid again right after $visit visit to WeChat', async ({ isLaterVisit }) => {
  await orderGoods(PLATES)
  const notifyServer = await payWithLostResult()
  if (isLaterVisit) {
    await waitForServer()
    await returnToApp()
  }
  await buyer.buyGoods()
  expect(isConfirmingResult()).toBe(true)
  expect(countPaymentAppStarts()).toBe(1)

  notifyServer()
  await advanceTime(2000)
  expect(feedback.toast?.text).toBe('购买成功')
  expect(buyer.getOrders()).toEqual([{ productId: PLATES.id, state: 'paid' }])
  expect(countPaymentAppStarts()).toBe(1)
})

test('a payment with WeChat is found after the user has opened Alipay for the same order', async () => {
  await orderGoods(PLATES)
  const notifyServer = await payWithLostResult()
  await waitForServer()
  void getCheckoutPage().pay()
  await letAppReact()
  void getCheckoutPage().purchase.pay({ method: PAY_METHOD.ALIPAY, amount: '19.90' })
  await letAppReact()
  notifyServer()
  await returnToApp()
  await advanceTime(5000)
  expect(countPaymentAppStarts()).toBe(2)
  expect(getPayments().map(({ state }) => state)).toEqual(['confirmed'])
})

test('other goods can be ordered while a result is unknown, and the first order is not paid twice', async () => {
  await orderGoods(PLATES)
  const notifyServer = await payWithLostResult()
  await orderGoods(BRUSHES)
  expect(buyer.getOrders()).toEqual([
    { productId: PLATES.id, state: 'unpaid' },
    { productId: BRUSHES.id, state: 'unpaid' },
  ])
  expect(countPaymentAppStarts()).toBe(2)

  await openOrderList()
  await payInOrderList(PLATES)
  expect(isConfirmingResult()).toBe(true)
  expect(countPaymentAppStarts()).toBe(2)

  notifyServer()
  await advanceTime(2000)
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(countPaymentAppStarts()).toBe(2)
})

test('the order list is unlocked after an order turned out to be paid while the user wanted to pay it again', async () => {
  await orderGoods(PLATES)
  const notifyServer = await payWithLostResult()
  await waitForServer()
  await openOrderList()
  notifyServer()
  const releaseResult = buyer.holdResponses('orderPayQuery')
  await payInOrderList(PLATES)
  await advanceTime(9000)
  expect(getPayments()[0].state).toBe('confirmed')
  expect(getOrdersPage().purchase.isLocked).toBe(true)

  await releaseResult()
  expect(countPaymentAppStarts()).toBe(1)
  expect(getOrdersPage().purchase.isLocked).toBe(false)
})

test('a late payment does not lead the user away from the page on which they are buying something else', async () => {
  for (const goods of [PLATES, BRUSHES]) {
    await orderGoods(goods)
    await payWithLostResult()
    await waitForServer()
  }
  await openOrderList()
  const orderList = topPage.value
  await payInOrderList(PLATES)
  const notifyServer = await payWithLostResult(PLATES)
  await payInOrderList(BRUSHES)
  notifyServer()
  await advanceTime(60_000)
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(topPage.value).toBe(orderList)
  expect(countPaymentAppStarts(), 'twice for each order').toBe(4)
})

test('after a restart of the app, a notice tells of a late payment, and the page for other goods stays open', async () => {
  await orderGoods(PLATES)
  const notifyServer = await payWithLostResult()
  await relaunch(HOME_PAGE)
  payingPages.clear()
  await openGoodsCheckout(BRUSHES.skuId)
  const checkoutPage = topPage.value
  notifyServer()
  await resumePayments()
  await advanceTime(2000)
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(topPage.value).toBe(checkoutPage)
})

test('after a new login, the page on which the user has paid still closes when the payment is confirmed', async () => {
  await orderGoods(PLATES)
  const notifyServer = await payWithLostResult()
  endSession('expired')
  await letAppReact()
  completeLogin({ token: 'again', userinfo: { userId: buyer.user.userId } })
  const checkoutPage = topPage.value!
  notifyServer()
  await resumePayments()
  await advanceTime(2000)
  expect(getPaymentNotice()).toBeUndefined()
  expect(checkoutPage.view.isClosed).toBe(true)
})

test('a user who orders the same goods again is led to the first order, whose result is unknown', async () => {
  await orderGoods(PLATES)
  await payWithLostResult()
  await orderGoods(PLATES)
  await tapButton('查看订单')
  expect(buyer.getOrders()).toEqual([{ productId: PLATES.id, state: 'unpaid' }])
  expect(countPaymentAppStarts()).toBe(1)
})

test.each([
  { title: 'asks before it repeats an order that may be on a later page of the list', wasPlaced: true },
  { title: 'repeats an order without a question if it was certainly not placed', wasPlaced: false },
])('after a lost response, the app $title', async ({ wasPlaced }) => {
  await openGoodsCheckout(PLATES.skuId)
  const restoreNetwork = buyer.loseResponses('generateGoodsOrder')
  await buyer.buyGoods()
  restoreNetwork()
  buyer.emptyFirstOrderPage()
  if (!wasPlaced) buyer.findOrder(PLATES.id).details.isDeleted = true
  await orderGoods(BRUSHES) // must not be taken for the lost order
  await buyer.payAndReport()
  await orderGoods(PLATES)
  expect(feedback.dialogs).toHaveLength(wasPlaced ? 1 : 0)
  expect(buyer.getOrders()).toHaveLength(wasPlaced ? 2 : 3)
})

test('other goods can be ordered while the server does not know yet that the first ones are paid', async () => {
  await orderGoods(PLATES)
  const reportToApp = await buyer.payInChannel()
  buyer.hideLastPayment()
  await reportToApp()
  await orderGoods(BRUSHES)
  expect(buyer.getOrders().at(-1)).toEqual({ productId: BRUSHES.id, state: 'unpaid' })
  expect(countPaymentAppStarts()).toBe(2)
})

test("the bank's result for the second order does not count for the first one", async () => {
  buyer = await createBuyer('CARD')
  await orderGoods(PLATES)
  const restoreNetwork = buyer.loseResponses('payConfirm')
  buyer.hideLastPayment()
  await buyer.payInChannel()
  await advanceTime(3000)
  await tapButton('稍后再说')
  restoreNetwork()
  await orderGoods(BRUSHES)
  await buyer.payAndReport()
  expect(getPayments()).toMatchObject([
    { orderNo: buyer.findOrder(PLATES.id).orderNo, state: 'inBackground' },
    { orderNo: buyer.findOrder(BRUSHES.id).orderNo, state: 'paid' },
  ])
})

test('the order list shows that an order is closed when the user wants to pay it', async () => {
  await orderGoods(PLATES)
  await payWithLostResult()
  await waitForServer()
  await openOrderList()
  expect(findOrderRow(PLATES).orderState).toBe(ORDER_STATE.UNPAID)

  buyer.findOrder(PLATES.id).state = 'closed'
  await payInOrderList(PLATES)
  expect(findOrderRow(PLATES).orderState).toBe(ORDER_STATE.CLOSED)
  expect(feedback.toast?.text).toBe('订单已关闭，请重新下单')
})

test('while the server cannot say whether a course is paid, goods are sold but the course is not', async () => {
  const bothUnpaid = [
    { productId: COURSE, state: 'unpaid' },
    { productId: PLATES.id, state: 'unpaid' },
  ]
  await openCourse(COURSE)
  await buyer.buyCourse()
  const repairServer = buyer.failRequests('orderPayQuery')
  const notifyServer = await payWithLostResult()
  await orderGoods(PLATES)
  expect(buyer.getOrders()).toEqual(bothUnpaid)

  await openCourse(COURSE)
  await buyer.buyCourse()
  expect(buyer.getOrders()).toEqual(bothUnpaid)
  expect(countPaymentAppStarts()).toBe(2)

  repairServer()
  notifyServer()
  await advanceTime(60_000)
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
})
