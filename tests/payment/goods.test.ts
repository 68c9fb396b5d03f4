/**
 * Tests payments for goods whose result arrives late. Unlike courses, the same goods can be bought repeatedly, and
 * several orders can wait for their payments at once.
 *
 * Two messages can be late: the payment app reports the result to the app, and notifies the server. Without a report,
 * the app asks the server.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { back, relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { completeLogin } from '@/services/login'
import { payingPages } from '@/services/purchase/payingPages'
import { MAX_PAYMENT_MS, MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { resumePayments } from '@/services/purchase/paymentResults'
import { getPayments } from '@/services/purchase/payments'
import { endSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { createBuyer, type Buyer } from './buyer'
import {
  getOrdersPage,
  getPaymentNotice,
  HOME_PAGE,
  isConfirmationOverlayShown,
  openCourse,
  openGoodsCheckout,
  openOrderList,
  tapButton,
} from './buyerPages'
import { COURSE_BOUGHT, COURSE_ID, getBuyStatus } from './coursePurchases'
import { countPaymentAppStarts, returnToApp } from './simulatedPhone'
import { letAppReact, waitForMaxServerDelay, waitForNextStatusCheck, waitForReportTimeout } from './waits'

interface Goods {
  id: number
  skuId: number
}
// These are in the seed data of the mock server.
const PLATES: Goods = { id: 103, skuId: 1031 }
const BRUSHES: Goods = { id: 102, skuId: 1021 }

/** Long enough for a status check that the app makes in the background. */
const BACKGROUND_CHECK_MS = 9000
/** A while after the payment, the app asks the server at long intervals. This waits for the next time. */
const waitForLateStatusCheck = () => advanceTime(60_000)

let buyer: Buyer
beforeEach(async () => {
  buyer = await createBuyer('WECHAT')
})

/** Orders the goods, and opens the payment app or the card page, where the buyer can pay. */
async function orderAndOpenPayment({ skuId }: Goods) {
  await openGoodsCheckout(skuId)
  await buyer.buyGoods()
}

/**
 * The buyer pays with WeChat, returns to the app before it has a result, and closes the notice about that. The server
 * learns of the payment when the test calls the returned function.
 */
async function payWithUnknownResult(productId: number) {
  const notifyServer = buyer.payWithLateNotification(productId)
  await buyer.returnWithoutReport()
  return notifyServer
}

const findOrderRow = ({ id }: Goods) =>
  getOrdersPage().list.rows.value.find(({ orderNo }) => orderNo === buyer.findOrder(id).orderNo)!

/** Does what the pay button of an order in the list does. WeChat only opens if the app allows another payment. */
async function retryPaymentInOrderList(goods: Goods) {
  void getOrdersPage().runOperation('pay', findOrderRow(goods))
  await letAppReact()
  await buyer.confirmPurchase()
}

describe('when the user pays for the same goods again', () => {
  test.each([
    { visit: 'the first', isLaterVisit: false },
    { visit: 'a later', isLaterVisit: true },
  ])('WeChat is not opened again for an order right after $visit visit to WeChat', async ({ isLaterVisit }) => {
    await orderAndOpenPayment(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    if (isLaterVisit) {
      await waitForMaxServerDelay()
      await returnToApp() // The user has switched to WeChat and back once more.
    }
    await buyer.buyGoods() // The checkout page is still open, so this is for the same order.
    expect(isConfirmationOverlayShown()).toBe(true)
    expect(countPaymentAppStarts()).toBe(1)

    notifyServer()
    await waitForNextStatusCheck()
    expect(feedback.toast?.text).toBe('购买成功')
    expect(buyer.getOrders()).toEqual([{ productId: PLATES.id, state: 'paid' }])
    expect(countPaymentAppStarts()).toBe(1)
  })

  test('a payment with WeChat is found after the user has opened Alipay for the same order', async () => {
    await orderAndOpenPayment(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    await waitForMaxServerDelay()
    await buyer.buyGoods('ALIPAY')
    notifyServer()
    await returnToApp()
    await waitForReportTimeout()
    expect(countPaymentAppStarts()).toBe(2)
    expect(getPayments().map(({ state }) => state)).toEqual(['confirmed'])
  })

  test('a user who orders the same goods again is led to the first order, whose result is unknown', async () => {
    await orderAndOpenPayment(PLATES)
    await payWithUnknownResult(PLATES.id)
    await orderAndOpenPayment(PLATES)
    await tapButton('查看订单')
    expect(topPage.value?.query).toMatchObject({ orderId: String(buyer.findOrder(PLATES.id).id) })
    expect(buyer.getOrders()).toEqual([{ productId: PLATES.id, state: 'unpaid' }])
    expect(countPaymentAppStarts()).toBe(1)
  })

  describe('after the response to an order was lost', () => {
    beforeEach(async () => {
      await openGoodsCheckout(PLATES.skuId)
      const restoreNetwork = buyer.server.loseResponses('generateGoodsOrder')
      await buyer.buyGoods()
      restoreNetwork()
      buyer.server.emptyFirstOrderPage()
    })

    /** Orders other goods first. The app must not take that order for the lost one. */
    async function orderPlatesAgain() {
      await orderAndOpenPayment(BRUSHES)
      await buyer.payAndReport()
      await orderAndOpenPayment(PLATES)
    }

    test('the app asks before it repeats an order that may be on a later page of the list', async () => {
      await orderPlatesAgain()
      expect(feedback.dialogs).toHaveLength(1)
      expect(buyer.getOrders().map(({ productId }) => productId)).toEqual([PLATES.id, BRUSHES.id])
    })

    test('the app repeats the order without a question if it was certainly not placed', async () => {
      // The mock server has created the order. Once it is deleted, the app sees the same as if the request had never
      // arrived.
      buyer.findOrder(PLATES.id).details.isDeleted = true
      await orderPlatesAgain()
      expect(feedback.dialogs).toEqual([])
      // The first one is the deleted order.
      expect(buyer.getOrders().map(({ productId }) => productId)).toEqual([PLATES.id, BRUSHES.id, PLATES.id])
    })
  })
})

describe('when the user buys something else', () => {
  test('other goods can be ordered while a result is unknown, and the first order is not paid twice', async () => {
    await orderAndOpenPayment(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    await orderAndOpenPayment(BRUSHES)
    expect(buyer.getOrders()).toEqual([
      { productId: PLATES.id, state: 'unpaid' },
      { productId: BRUSHES.id, state: 'unpaid' },
    ])
    expect(countPaymentAppStarts()).toBe(2)

    await openOrderList()
    await retryPaymentInOrderList(PLATES)
    expect(isConfirmationOverlayShown()).toBe(true)
    expect(countPaymentAppStarts()).toBe(2)

    notifyServer()
    await waitForNextStatusCheck()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
    expect(countPaymentAppStarts()).toBe(2)
  })

  test('a late result does not lead the user away from the page on which they are buying something else', async () => {
    for (const goods of [PLATES, BRUSHES]) {
      await orderAndOpenPayment(goods)
      await payWithUnknownResult(goods.id)
      await waitForMaxServerDelay()
    }
    await openOrderList()
    const orderList = topPage.value
    await retryPaymentInOrderList(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    await retryPaymentInOrderList(BRUSHES)
    notifyServer()
    await waitForLateStatusCheck()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
    expect(topPage.value).toBe(orderList)
    expect(countPaymentAppStarts(), 'twice for each order').toBe(4)
  })

  test('other goods can be ordered while the server does not know yet that the first ones are paid', async () => {
    await orderAndOpenPayment(PLATES)
    const reportToApp = await buyer.payWithoutReport()
    buyer.server.delayNotification()
    await reportToApp()
    await orderAndOpenPayment(BRUSHES)
    expect(buyer.getOrders().at(-1)).toEqual({ productId: BRUSHES.id, state: 'unpaid' })
    expect(countPaymentAppStarts()).toBe(2)
  })

  test("the bank's result for the second order does not count for the first one", async () => {
    buyer = await createBuyer('CARD')
    await orderAndOpenPayment(PLATES)
    const restoreNetwork = buyer.server.loseResponses('payConfirm')
    buyer.server.delayNotification()
    await buyer.payWithoutReport()
    await waitForReportTimeout()
    await tapButton('稍后再说')
    restoreNetwork()
    await orderAndOpenPayment(BRUSHES)
    await buyer.payAndReport()
    expect(getPayments()).toMatchObject([
      { orderNo: buyer.findOrder(PLATES.id).orderNo, state: 'inBackground' },
      { orderNo: buyer.findOrder(BRUSHES.id).orderNo, state: 'paid' },
    ])
  })

  test.each([
    {
      otherPurchase: 'with WeChat',
      buyBrushes: () => buyer.buyGoods('WECHAT'),
    },
    {
      otherPurchase: 'with a card, whose result is unknown',
      async buyBrushes() {
        await buyer.buyGoods()
        buyer.server.loseResponses('orderPayQuery')
        const restoreNetwork = buyer.server.loseResponses('payConfirm')
        await buyer.payAndReport()
        restoreNetwork()
      },
    },
  ])('a card page that is still open can be used after another purchase $otherPurchase', async ({ buyBrushes }) => {
    buyer = await createBuyer('CARD')
    await orderAndOpenPayment(PLATES)
    const cardPage = topPage.value
    await openGoodsCheckout(BRUSHES.skuId)
    await buyBrushes()
    await back()
    await letAppReact()
    expect(topPage.value).toBe(cardPage)

    await buyer.payAndReport()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  })

  test('while the server cannot say whether a course is paid, goods are sold but the course is not', async () => {
    const bothUnpaid = [
      { productId: COURSE_ID, state: 'unpaid' },
      { productId: PLATES.id, state: 'unpaid' },
    ]
    await openCourse(COURSE_ID)
    await buyer.buyCourse()
    const repairServer = buyer.server.failRequests('orderPayQuery')
    const notifyServer = await payWithUnknownResult(COURSE_ID)
    await orderAndOpenPayment(PLATES)
    expect(buyer.getOrders()).toEqual(bothUnpaid)

    await openCourse(COURSE_ID)
    await buyer.buyCourse()
    expect(buyer.getOrders()).toEqual(bothUnpaid)
    expect(countPaymentAppStarts()).toBe(2)

    repairServer()
    notifyServer()
    await waitForLateStatusCheck()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
    expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  })
})

test('hours later, a course is still not sold again while the server cannot say whether it is paid', async () => {
  await openCourse(COURSE_ID)
  await buyer.buyCourse()
  buyer.server.failRequests('orderPayQuery')
  await payWithUnknownResult(COURSE_ID)
  // By now, the first order can no longer be paid. But the user may have paid it in time.
  await advanceTime(MAX_PAYMENT_MS + MAX_SERVER_DELAY_MS)
  await buyer.buyCourse()
  expect(buyer.getOrders()).toHaveLength(1)
})

describe('in the order list', () => {
  test('the order list is unlocked again if an order turns out to be paid when the user wants to pay it', async () => {
    await orderAndOpenPayment(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    await waitForMaxServerDelay()
    await openOrderList()
    notifyServer()
    const releaseResult = buyer.server.holdResponses('orderPayQuery')
    await retryPaymentInOrderList(PLATES)
    // The response to the status check for this tap is held back. Meanwhile, a check in the background confirms the
    // payment.
    await advanceTime(BACKGROUND_CHECK_MS)
    expect(getPayments()[0].state).toBe('confirmed')
    expect(getOrdersPage().purchase.isLocked).toBe(true)

    await releaseResult()
    expect(countPaymentAppStarts()).toBe(1)
    expect(getOrdersPage().purchase.isLocked).toBe(false)
  })

  test('the order list shows that an order is closed when the user wants to pay it', async () => {
    await orderAndOpenPayment(PLATES)
    await payWithUnknownResult(PLATES.id)
    await waitForMaxServerDelay()
    await openOrderList()
    expect(findOrderRow(PLATES).orderState).toBe(ORDER_STATE.UNPAID)

    buyer.findOrder(PLATES.id).state = 'closed'
    await retryPaymentInOrderList(PLATES)
    expect(findOrderRow(PLATES).orderState).toBe(ORDER_STATE.CLOSED)
    expect(feedback.toast?.text).toBe('订单已关闭，请重新下单')
    expect(countPaymentAppStarts()).toBe(1)
  })
})

describe('after a restart or a login', () => {
  test('after a restart, a notice tells the user of a late result, and the page for other goods stays open', async () => {
    await orderAndOpenPayment(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    await relaunch(HOME_PAGE)
    payingPages.clear() // After a restart, the app no longer knows on which page the user has paid.
    await openGoodsCheckout(BRUSHES.skuId)
    const checkoutPage = topPage.value
    notifyServer()
    await resumePayments() // The app does this after each start and login.
    await waitForNextStatusCheck()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
    expect(topPage.value).toBe(checkoutPage)
  })

  test('after a new login, the page on which the user has paid still closes when the payment is confirmed', async () => {
    await orderAndOpenPayment(PLATES)
    const notifyServer = await payWithUnknownResult(PLATES.id)
    endSession('expired')
    await letAppReact()
    completeLogin({ token: 'again', userinfo: { userId: buyer.user.userId } })
    const checkoutPage = topPage.value!
    notifyServer()
    await resumePayments()
    await waitForNextStatusCheck()
    expect(getPaymentNotice()).toBeUndefined()
    expect(checkoutPage.view.isClosed).toBe(true)
  })
})
