/**
 * The app knows that the user has paid, but the server doesn't know it yet. Until then the product must neither look
 * unpaid nor be sold again, even after a restart of the app.
 */

import type { Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'
import { getOrders, payOrder } from '../../server/database/payment/orders.ts'
import {
  findOrderByPaymentData,
  getPaymentNoticeSettings,
  parsePaymentMethod,
} from '../../server/payment/paymentNotices.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getSentFields, getTopPage, readLocalStorage, tapOnScreen, tapInPopup } from '../support/pageActions.ts'
import { confirmInPaymentApp, restartApp } from './browserSteps.ts'
import { PAST_CLASS_TICKET, PURCHASES, type PurchaseCase } from './purchaseCases.ts'

test.use(WITHOUT_ANIMATIONS)

/** Makes the server learn of payments only when the test calls `notifyServer`. */
function delayNotifications({ db }: MockServer) {
  const HOUR = 3_600_000
  getPaymentNoticeSettings(db).delayMs = HOUR
}

/** Tells the server of the first payment that the user has made in WeChat or Alipay. */
function notifyServer(server: MockServer) {
  const [{ order: paymentData }] = getSentFields(server, '/channel/notice')
  payOrder(server.db, findOrderByPaymentData(server.db, paymentData), parsePaymentMethod(paymentData))
}

/** The app asks the server for the result again and again, at growing intervals. */
const STATUS_CHECK_TIMEOUT_MS = 20_000

/** Returns the states of the payments that the app has stored. */
async function readPaymentStates(page: Page): Promise<string[]> {
  const payments: Array<{ state: string }> = (await readLocalStorage(page, 'money:payments')) ?? []
  return payments.map(({ state }) => state)
}

/** Returns the part of the page that shows whether the product is paid. */
function getProductView(page: Page, { isShownInOrderList }: PurchaseCase) {
  return isShownInOrderList ? getTopPage(page).getByRole('article').first() : getTopPage(page)
}

for (const [productName, purchase] of Object.entries<PurchaseCase>(PURCHASES)) {
  test(`${productName} is not sold again before the server knows of the payment`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    test.slow()
    delayNotifications(server)
    purchase.prepareDatabase?.(server.db)
    const startedAt = server.db.now()
    const page = await startApp({ path: purchase.path, user: purchase.user })
    await page.clock.install() // Some purchases begin with an agreement that has to stay open for some seconds.
    await purchase.buy(page)
    await expect.poll(() => readPaymentStates(page)).toContain('paid')
    expect(await getToasts()).not.toContain('支付失败')

    await restartApp(page, server, purchase.isShownInOrderList ? '/pages/shoping/order/Order' : purchase.path)
    const productView = getProductView(page, purchase)
    await expect(productView).toContainText('支付结果确认中')
    await expect(productView.getByRole('button', { name: purchase.sellingButtons, disabled: false })).toHaveCount(0)

    notifyServer(server)
    await expect(productView).toContainText(purchase.ownedText, { timeout: STATUS_CHECK_TIMEOUT_MS })
    await expect(productView).not.toContainText('支付结果确认中')
    // `trackNewOrders` would miss the order for the exam, which is in the seed data.
    const paidOrders = getOrders(server.db).filter(({ paidAt = 0 }) => paidAt > startedAt)
    expect(paidOrders).toHaveLength(1)
  })
}

test('the page of a ticket waits until the server knows of the payment', async ({ startApp, server, getToasts }) => {
  delayNotifications(server)
  const { user, path, buy } = PAST_CLASS_TICKET
  const page = await startApp({ path, user })
  await buy(page)
  await tapOnScreen(page, '查看门票')
  await expect(getTopPage(page)).toContainText('支付结果确认中')

  notifyServer(server)
  await expect(getTopPage(page)).toContainText('杭州站', { timeout: STATUS_CHECK_TIMEOUT_MS })
  expect(await getToasts()).not.toContain('门票不存在')
})

test('a post counts a tip only once the server knows of the payment', async ({ startApp, server }) => {
  delayNotifications(server)
  const page = await startApp({ path: '/pages/cycle/trendDetail/TrendDetail?postId=80002', user: 'customer' })
  const tipButton = getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first()
  await tipButton.click()
  await tapInPopup(page, '感恩')
  await tapInPopup(page, '立即支付')
  await confirmInPaymentApp(page)
  await expect(tipButton).toHaveClass(/tipped/)
  await expect(getTopPage(page)).toContainText('3人感恩') // Three users have tipped.

  notifyServer(server)
  await expect(getTopPage(page)).toContainText('4人感恩', { timeout: STATUS_CHECK_TIMEOUT_MS })
  await expect(tipButton).toHaveClass(/tipped/)
})
