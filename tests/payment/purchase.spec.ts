/** Purchases of courses, from the buy button to the course that is open to the buyer. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { payOrder } from '../../server/database/payment/orders.ts'
import { PAY_METHOD } from '../../src/services/payCodes.ts'
import { expect, test } from '../support/app.ts'
import { getSentFields, tapButtonAnywhere } from '../support/pageActions.ts'
import { closeUnknownResultNotice, confirmInPaymentApp, dropRequests, restartApp } from './browserSteps.ts'
import { getLastSmsCode, trackNewOrders } from './serverState.ts'

/** Costs 19.90 yuan. The buyer can pay half of the price with beans. */
const COURSE_ID = 2043
const HALF_PRICE = '¥9.95'
/** In hundredths of a bean. One bean replaces one yuan. */
const SPENT_BEANS = 995
/** In hundredths of a coin. */
const COURSE_PRICE_IN_COINS = 1990
const OTHER_COURSE_ID = 2044
/** A column is a series of courses that is also sold as a whole. This one contains both courses. */
const COLUMN_ID = 21
const getCoursePath = (courseId: number) => `/pages/home/courseDetail/CourseDetail?courseId=${courseId}`
const START_ON_COURSE = { path: getCoursePath(COURSE_ID), user: 'customer' } as const

/**
 * After a purchase, a new page of the course replaces the old one. For a moment the document contains both, the new one
 * last.
 */
const getButtonOnLastPage = (page: Page, name: string) => page.getByRole('button', { name }).last()
const getCourseButton = (page: Page) => getButtonOnLastPage(page, '单篇购买')
const getColumnButton = (page: Page) => getButtonOnLastPage(page, '专栏购买')
const getPaySheet = (page: Page) => page.getByRole('dialog', { name: '确认支付' })
/** Shows the buyer's teaching assistant once after a purchase. */
const getAssistantPopup = (page: Page) => page.getByRole('dialog', { name: '购买成功' })

/** Goes from the page of the course to the payment app or, with the method "快捷支付", to the page for bank cards. */
async function orderCourse(page: Page, paymentMethod?: string) {
  await getCourseButton(page).click()
  if (paymentMethod) await page.getByRole('radio', { name: paymentMethod }).click()
  await tapButtonAnywhere(page, '立即支付')
}

test('a course is paid with beans and Alipay after the user has canceled once', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const user = getSeedUser(server.db, 'customer')
  const beansBefore = user.beans
  const page = await startApp(START_ON_COURSE)
  await orderCourse(page)
  await expect(page.getByText(HALF_PRICE, { exact: true }).last()).toBeVisible()
  await tapButtonAnywhere(page, '取消支付')
  await expect(page.getByText('支付未完成')).toBeVisible()

  await orderCourse(page, '支付宝支付')
  await confirmInPaymentApp(page)
  await expect(getAssistantPopup(page)).toContainText('小维老师')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(getColumnButton(page)).toBeVisible()
  await expect(getCourseButton(page)).toBeHidden()
  expect(getNewOrders().map(({ state }) => state)).toEqual(['closed', 'paid'])
  expect(user.beans).toBe(beansBefore - SPENT_BEANS)

  await page.reload()
  await expect(getColumnButton(page)).toBeVisible()
  await expect(getCourseButton(page)).toBeHidden()
  await expect(getAssistantPopup(page)).toBeHidden()
})

test('a column is sold at a discount, and opens its courses', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const page = await startApp(START_ON_COURSE)
  await getColumnButton(page).click()
  await tapButtonAnywhere(page, '立即支付')
  await confirmInPaymentApp(page)
  await expect(getAssistantPopup(page)).toBeVisible()
  await expect(getColumnButton(page)).toBeHidden()
  await expect(getCourseButton(page)).toBeHidden()
  expect(getNewOrders()).toMatchObject([{ kind: 'column', productId: COLUMN_ID, price: 9900, state: 'paid' }])
})

test('the pay sheet closes when its order expires', async ({ startApp, getToasts }) => {
  const TIME_TO_PAY = 30 * 60_000
  const page = await startApp({ path: '/pages/profile/myNewTickets/MyNewTickets?id=87&type=purchase', user: 'main' })
  await page.clock.install()
  await page.reload() // The app has to start with the fake clock.
  await tapButtonAnywhere(page, '去支付')
  await expect(getPaySheet(page)).toBeVisible()
  await page.clock.runFor(TIME_TO_PAY + 60_000)
  await expect(getPaySheet(page)).toBeHidden()
  await expect.poll(getToasts).toContain('订单已关闭')
})

test('the pay sheet ignores taps until it has opened', async ({ startApp, server }) => {
  const page = await startApp(START_ON_COURSE)
  // Keeps the pay sheet in its opening transition until the end of the test.
  await page.addStyleTag({ content: '.backdrop, .backdrop .box { transition-duration: 600s !important }' })
  await getCourseButton(page).click()
  await expect(getPaySheet(page).getByRole('radio').first()).toBeAttached()
  // Moves the sheet to its final position at once, so that the taps hit it.
  await page.addStyleTag({
    content: '.bottom-enter-active .box { transform: none !important; transition: none !important }',
  })
  const payButton = (await getPaySheet(page).getByRole('button', { name: '立即支付' }).boundingBox())!
  await page.touchscreen.tap(payButton.x + payButton.width / 2, payButton.y + payButton.height / 2)
  const aboveSheet = { x: 100, y: 100 }
  await page.touchscreen.tap(aboveSheet.x, aboveSheet.y)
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
  const restoreRequests = dropRequests(server, '/channel/notice', '/orderPayQuery')
  await confirmInPaymentApp(page)
  const [firstOrder] = getNewOrders()
  await expect(page.getByRole('alertdialog', { name: '支付结果确认中' })).toContainText(firstOrder.title)
  await closeUnknownResultNotice(page)

  await restartApp(page, server, getCoursePath(OTHER_COURSE_ID))
  await expect(getCourseButton(page)).toBeVisible()
  await expect(page.getByRole('alertdialog'), 'the user has closed the notice').toBeHidden()
  restoreRequests()
  payOrder(server.db, firstOrder, PAY_METHOD.WECHAT)
  const paidNotice = page.getByRole('alertdialog', { name: '支付成功' })
  await expect(paidNotice).toContainText(firstOrder.title, { timeout: 15_000 })
  await tapButtonAnywhere(page, '知道了')

  await orderCourse(page)
  expect(await getToasts()).not.toContain('购买成功')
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
  payOrder(server.db, getNewOrders()[0], PAY_METHOD.WECHAT)
  await restartApp(page, server, '/pages/agreement/agreement')
  await expect(page.getByText('刚才的订单已经付款成功')).toBeVisible()
  await tapButtonAnywhere(page, '去查看')
  await expect(getAssistantPopup(page)).toBeVisible()
  await expect(getCourseButton(page)).toBeHidden()
})

test('the user binds a bank card and pays with it', async ({ startApp, server }) => {
  const page = await startApp(START_ON_COURSE)
  const codeField = page.getByPlaceholder('短信验证码')
  async function submitSmsCode() {
    await codeField.waitFor() // It appears when the bank has sent the code.
    await codeField.fill(getLastSmsCode(server.db))
    await tapButtonAnywhere(page, '提交')
  }

  await test.step('enter an invalid identity number', async () => {
    await orderCourse(page, '快捷支付')
    await page.getByRole('button', { name: '新增银行卡支付' }).click()
    const fieldTexts = {
      姓名: ' 买买提•艾力', // with the dot of some keyboards, which the app replaces by "·"
      身份证号: '110101199003071000', // The last digit is wrong.
      银行卡号: '6222021234567890123',
      银行预留手机号: '138 0000 1111',
    }
    for (const [field, text] of Object.entries(fieldTexts)) await page.getByPlaceholder(`请输入${field}`).fill(text)
    // The label of the checkbox contains a link to the agreement, which a tap in the middle would open.
    const besideLink = { x: 10, y: 20 }
    await page.getByRole('checkbox').click({ position: besideLink })
    await tapButtonAnywhere(page, '确认绑卡')
    await expect(page.getByText('身份证号码格式不正确'), 'in the form and in a toast').toHaveCount(2)
  })

  await test.step('bind the card', async () => {
    await page.getByPlaceholder('请输入身份证号').fill('11010119900307109X')
    await expect(page.getByPlaceholder('请输入银行卡号')).toHaveValue('6222 0212 3456 7890 123')
    await tapButtonAnywhere(page, '确认绑卡')
    await submitSmsCode()
    await expect(page.getByRole('button', { name: '工商银行（**** 0123）' })).toHaveAttribute('aria-pressed', 'true')
    expect(getSentFields(server, 'saveCardConfirm').at(-1)).toMatchObject({
      userName: '买买提·艾力',
      cardNumber: '6222021234567890123',
      telephone: '13800001111',
    })
  })

  await test.step('enter a wrong code for the payment', async () => {
    await tapButtonAnywhere(page, '确认支付')
    await codeField.fill('0')
    await tapButtonAnywhere(page, '提交')
    await expect(page.getByText('短信验证码错误')).toBeVisible()
  })

  await test.step('pay', async () => {
    await tapButtonAnywhere(page, '确认支付')
    await submitSmsCode()
    await expect(page.getByText('支付成功')).toBeVisible()
    await expect(getAssistantPopup(page)).toBeVisible()
    await expect(getCourseButton(page)).toBeHidden()
  })
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a course is paid with coins, once the user has enough of them', async ({ startApp, server, getToasts }) => {
    const getNewOrders = trackNewOrders(server.db)
    const page = await startApp(START_ON_COURSE)
    const user = getSeedUser(server.db, 'customer')
    user.coins = COURSE_PRICE_IN_COINS - 1
    await getButtonOnLastPage(page, '19.90币 单篇购买').click()
    await expect(page.getByText('将从余额支付 19.90 Lumiq币')).toBeVisible()
    await tapButtonAnywhere(page, '确认支付')
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    expect(await page.locator('#app > .toast').count(), 'no toast covers the dialog').toBe(0)
    await tapButtonAnywhere(page, '取消')

    user.coins = COURSE_PRICE_IN_COINS
    await getCourseButton(page).dblclick() // A double tap must not buy the course twice.
    await tapButtonAnywhere(page, '确认支付')
    await expect(getAssistantPopup(page)).toBeVisible()
    expect(user.coins).toBe(0)
    expect(getNewOrders()).toHaveLength(1)
    expect((await getToasts()).filter((text) => text === '购买成功')).toHaveLength(1)
  })
})
