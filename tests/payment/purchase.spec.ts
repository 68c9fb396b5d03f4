/** Purchases of courses, from the buy button to the course that is open to the buyer. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { payOrder } from '../../server/database/payment/orders.ts'
import { PAY_METHOD } from '../../src/services/payCodes.ts'
import { expect, test } from '../support/app.ts'
import { getSentFields, tapOnScreen } from '../support/pageActions.ts'
import { closeUnknownResultNotice, confirmInPaymentApp, dropRequests, restartApp } from './browserSteps.ts'
import {
  COLUMN_ID,
  getAssistantPopup,
  getButtonOnLastPage,
  getCourseButton,
  getCoursePath,
  orderCourse,
  OTHER_COURSE_ID,
  START_ON_COURSE,
  COURSE_ID,
} from './coursePage.ts'
import { trackNewOrders } from './serverState.ts'

/** The course costs 19.90 yuan. The buyer can pay half of the price with beans. */
const HALF_PRICE = '¥9.95'

/** In hundredths of a bean. One bean replaces one yuan. */
const SPENT_BEANS = 995

/** In hundredths of a coin. */
const COURSE_PRICE_IN_COINS = 1990

const getColumnButton = (page: Page) => getButtonOnLastPage(page, '专栏购买')
const getPaySheet = (page: Page) => page.getByRole('dialog', { name: '确认支付' })

// The cancelled attempt must cost nothing. Its order ends as closed, and the beans are charged
// only for the second order. `beansBefore` is copied as a number because the same `user` object is
// read again at the end.
test('a course is paid with beans and Alipay after the user has canceled once', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const user = getSeedUser(server.db, 'customer')
  const beansBefore = user.beans
  const page = await startApp(START_ON_COURSE)
  await orderCourse(page)
  await expect(page.getByText(HALF_PRICE, { exact: true }).last()).toBeVisible()
  await tapOnScreen(page, '取消支付')
  await expect(page.getByText('支付未完成')).toBeVisible()

  await orderCourse(page, '支付宝支付')
  await confirmInPaymentApp(page)
  await expect(getAssistantPopup(page)).toContainText('小维老师')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(getColumnButton(page)).toBeVisible()
  await expect(getCourseButton(page)).toBeHidden()
  // The order of the list matters: the cancelled purchase comes first, then the one that Alipay
  // paid. The price of 19.90 is split into 9.95 in beans and 9.95 in money, so the balance falls
  // by 995 hundredths once, not twice.
  expect(getNewOrders().map(({ state }) => state)).toEqual(['closed', 'paid'])
  expect(user.beans).toBe(beansBefore - SPENT_BEANS)

  // A reload drops what the page held in memory. The course must still count as bought, but the
  // popup that greets the buyer must not appear a second time.
  await page.reload()
  await expect(getColumnButton(page)).toBeVisible()
  await expect(getCourseButton(page)).toBeHidden()
  await expect(getAssistantPopup(page)).toBeHidden()
})

test('a column is sold at a discount, and opens its courses', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const page = await startApp(START_ON_COURSE)
  await getColumnButton(page).click()
  await tapOnScreen(page, '立即支付')
  await confirmInPaymentApp(page)
  await expect(getAssistantPopup(page)).toBeVisible()
  // Buying the column also hides the button of the single course, although only one order was
  // made. `toMatchObject` compares the length of the array too, so an extra order for the course
  // would fail the test.
  await expect(getColumnButton(page)).toBeHidden()
  await expect(getCourseButton(page)).toBeHidden()
  const DISCOUNTED_PRICE = 9900 // In cents. The full price is 129 yuan.
  expect(getNewOrders()).toMatchObject([
    { kind: 'column', productId: COLUMN_ID, price: DISCOUNTED_PRICE, state: 'paid' },
  ])
})

test('the pay sheet closes when its order expires', async ({ startApp, getToasts }) => {
  // Unlike the order for a course, that for a training exists before the pay sheet opens. The user has not paid this
  // one.
  const TRAINING_ID = 87
  // The clock runs 60,000 ms past these 1,800,000 ms, so the test doesn't depend on the exact
  // moment at which the order expires.
  const TIME_TO_PAY_MS = 30 * 60_000
  const path = `/pages/profile/myNewTickets/MyNewTickets?id=${TRAINING_ID}&type=purchase`
  const page = await startApp({ path, user: 'main' })
  await page.clock.install()
  await page.reload() // The app has to start with the fake clock.
  await tapOnScreen(page, '去支付')
  await expect(getPaySheet(page)).toBeVisible()
  // `runFor` fires the timers that fall due on the way, as a countdown needs. No real time passes.
  await page.clock.runFor(TIME_TO_PAY_MS + 60_000)
  await expect(getPaySheet(page)).toBeHidden()
  await expect.poll(getToasts).toContain('订单已关闭')
})

/** Opens the pay sheet, whose opening transition then lasts until the end of the test. */
async function openPaySheetWithoutEnd(page: Page) {
  // With a duration of 600 seconds the enter transition can't finish during the test, so the sheet
  // keeps its class `bottom-enter-active`.
  await page.addStyleTag({ content: '.backdrop, .backdrop .box { transition-duration: 600s !important }' })
  await getCourseButton(page).click()
  // The sheet may still be outside the screen here, so the test waits for the element to exist and
  // not for it to be visible.
  await expect(getPaySheet(page).getByRole('radio').first()).toBeAttached()
  // Moves the sheet to its final position immediately, so that the taps hit it.
  await page.addStyleTag({
    content: '.bottom-enter-active .box { transform: none !important; transition: none !important }',
  })
}

test('the pay sheet ignores taps until it has opened', async ({ startApp, server }) => {
  const page = await startApp(START_ON_COURSE)
  await openPaySheetWithoutEnd(page)
  // The taps use raw coordinates. A click through a locator would first wait until the button is
  // stable, which could hide the case under test.
  const payButton = (await getPaySheet(page).getByRole('button', { name: '立即支付' }).boundingBox())!
  await page.touchscreen.tap(payButton.x + payButton.width / 2, payButton.y + payButton.height / 2)
  // This point lies on the backdrop, where a tap could dismiss an open sheet.
  const aboveSheet = { x: 100, y: 100 }
  await page.touchscreen.tap(aboveSheet.x, aboveSheet.y)
  // This guards the test itself. If the transition had ended or the sheet had closed, the missing
  // order request would prove nothing.
  expect(await page.locator('.backdrop.bottom-enter-active').count(), 'the sheet is still opening').toBe(1)
  expect(getSentFields(server, 'generateOrderNO')).toEqual([])
})

test('the notice about a lost result names its course, and another course can be bought meanwhile', async ({
  startApp,
  server,
  getToasts,
}) => {
  const getNewOrders = trackNewOrders(server.db)
  const page = await startApp(START_ON_COURSE)
  await orderCourse(page)
  // Two requests are dropped together: the notice to the channel endpoint and the app's own query.
  // If either got through, the result would not stay unknown. `restoreRequests` ends this later.
  const restoreRequests = dropRequests(server, '/channel/notice', '/orderPayQuery')
  await confirmInPaymentApp(page)
  // The order is kept now, while it is the only new one, because its title and record are needed
  // after the restart.
  const [firstOrder] = getNewOrders()
  await expect(page.getByRole('alertdialog', { name: '支付结果确认中' })).toContainText(firstOrder.title)
  await closeUnknownResultNotice(page)

  await restartApp(page, server, getCoursePath(OTHER_COURSE_ID))
  await expect(getCourseButton(page)).toBeVisible()
  await expect(page.getByRole('alertdialog'), 'the user has closed the notice').toBeHidden()
  restoreRequests()
  // The notice of the payment was dropped, so the order is marked as paid directly in the
  // database. The app then has to find this out by itself, hence the longer timeout below.
  payOrder(server.db, firstOrder, PAY_METHOD.WECHAT)
  const paidNotice = page.getByRole('alertdialog', { name: '支付成功' })
  await expect(paidNotice).toContainText(firstOrder.title, { timeout: 15_000 })
  await page.evaluate(() => history.back()) // The back key closes the notice. The page below stays open.
  await expect(paidNotice).toBeHidden()

  await orderCourse(page)
  // This has to be checked before the second payment is confirmed, since that payment may rightly
  // show the same words.
  expect(await getToasts(), 'the first payment does not count for this course').not.toContain('购买成功')
  await confirmInPaymentApp(page)
  await expect(getAssistantPopup(page)).toBeVisible()
  expect(getNewOrders()).toMatchObject([
    { productId: COURSE_ID, state: 'paid' },
    { productId: OTHER_COURSE_ID, state: 'paid' },
  ])
})

test('a payment is found after the app was closed while the user was paying', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const page = await startApp(START_ON_COURSE)
  await orderCourse(page)
  await expect(page.getByText('确认支付')).toBeVisible()
  // The order is paid on the server while the page still shows its sheet. The page gets no answer
  // from the payment app, so only the restarted app can discover the payment.
  payOrder(server.db, getNewOrders()[0], PAY_METHOD.WECHAT)
  await restartApp(page, server, '/pages/agreement/agreement') // Any page that sells nothing.
  await expect(page.getByText('刚才的订单已经付款成功')).toBeVisible()
  await tapOnScreen(page, '去查看')
  await expect(getAssistantPopup(page)).toBeVisible()
  await expect(getCourseButton(page)).toBeHidden()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a course is paid with coins, once the user has enough of them', async ({ startApp, server, getToasts }) => {
    const getNewOrders = trackNewOrders(server.db)
    const page = await startApp(START_ON_COURSE)
    const user = getSeedUser(server.db, 'customer')
    // One hundredth of a coin is missing: 1989 against a price of 1990. This is the largest
    // balance that must still be refused.
    user.coins = COURSE_PRICE_IN_COINS - 1
    await getButtonOnLastPage(page, '19.90币 单篇购买').click()
    await expect(page.getByText('将从余额支付 19.90 Lumiq币')).toBeVisible()
    await tapOnScreen(page, '确认支付')
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    expect(await page.locator('#app > .toast').count(), 'no toast covers the dialog').toBe(0)
    await tapOnScreen(page, '取消')

    // The balance now equals the price exactly, which must suffice and leaves 0. One order and one
    // toast then show that the double tap had no second effect.
    user.coins = COURSE_PRICE_IN_COINS
    await getCourseButton(page).dblclick() // A double tap must not buy the course twice.
    await tapOnScreen(page, '确认支付')
    await expect(getAssistantPopup(page)).toBeVisible()
    expect(user.coins).toBe(0)
    expect(getNewOrders()).toHaveLength(1)
    expect((await getToasts()).filter((text) => text === '购买成功')).toHaveLength(1)
  })
})
