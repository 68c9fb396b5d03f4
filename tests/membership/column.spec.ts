/** The purchase of a column, on both pages that sell columns. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { grantColumn } from '../../server/database/membership/ownership.ts'
import { expect, test } from '../support/app.ts'
import { trackNewOrders } from '../payment/serverState.ts'
import { acceptAgreement, getButtonOnScreen, getSentFields, tapOnScreen } from '../support/pageActions.ts'

/** 一家人的餐桌, which costs 79 yuan. */
const MEAL_COLUMN_ID = 12

/** The page that sells a column or the membership. Here, the user has come from a course of the column. */
const MEAL_COLUMN_PATH = `/pages/home/becomeVip/becomeVip?columnId=${MEAL_COLUMN_ID}&courseId=2011&teacher=1`

/**
 * The page that only sells a column, here that of a teacher. It costs 129 yuan, or 99 for users who have another
 * column.
 */
const TEACHER_COLUMN_PATH = '/pages/profile/vipAndColumnPage/VipAndColumnPage?columnId=21&teacherId=102'
const OTHER_TEACHER_COLUMN_ID = 22
const BUYER = 'customer'

/** A user who owns no column, and therefore pays the full price for the column of a teacher. */
const FULL_PRICE_BUYER = 'salesperson'

/** The page always shows the full price. Only the pay sheet subtracts the discount. The dot matches a special space. */
const FULL_PRICE_BUTTON = /^立即支付.¥129$/

/** After a payment, the app shows a message for 1.5 seconds before it opens the page again. */
const MS_UNTIL_PAGE_REOPENS = 2000

/** Returns the dialog that shows the buyer's assistant after a purchase. */
const getAssistantPopup = (page: Page) => page.getByRole('dialog', { name: '购买成功' })

// `startApp` returns this page. The tests move its clock, so that they don't have to wait.
test.beforeEach(({ page }) => page.clock.install())

test('if the column cannot be loaded, the user can try again', async ({ startApp, server }) => {
  server.overrideNextResponse('getTeacherDetail', { status: 500 }) // Only the first request fails.
  const page = await startApp({ path: MEAL_COLUMN_PATH, user: BUYER })
  await tapOnScreen(page, '重新加载')
  await expect(getButtonOnScreen(page, /购买本专栏/)).toBeVisible()
})

test('a user cancels the purchase of a column, and then buys it with beans and money', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const { beans } = getSeedUser(server.db, BUYER)
  const page = await startApp({ path: MEAL_COLUMN_PATH, user: BUYER })
  const buyButton = getButtonOnScreen(page, /购买本专栏/)

  await buyButton.click()
  await acceptAgreement(page)
  await tapOnScreen(page, '取消') // Closes the pay sheet.
  await buyButton.click()
  await acceptAgreement(page)
  await tapOnScreen(page, '立即支付') // In the pay sheet.
  await tapOnScreen(page, '确认支付') // In the payment app.
  await page.clock.runFor(MS_UNTIL_PAGE_REOPENS)
  await expect(getAssistantPopup(page)).toContainText('小维老师')
  await expect(buyButton).toHaveCount(0)
  await tapOnScreen(page, '关闭')
  // For seven days, the membership costs 79 yuan less, which is the price of the column.
  await expect(page.getByRole('timer')).toHaveText(/6天23:59/)

  await page.reload()
  await expect(page.getByRole('button', { name: '成为终身会员 ¥286' })).toBeVisible()
  await expect(buyButton).toHaveCount(0)
  await expect(getAssistantPopup(page)).toHaveCount(0)
  expect(getNewOrders()).toMatchObject([
    { kind: 'column', productId: MEAL_COLUMN_ID, price: 7900, beans, state: 'paid' },
  ])
  expect(getSeedUser(server.db, BUYER).beans).toBe(0)
})

test('no order is created if Alipay is not installed', async ({ startApp, server }) => {
  getSeedUser(server.db, FULL_PRICE_BUYER).beans = 0 // With beans, the user would pay less.
  const page = await startApp({ path: TEACHER_COLUMN_PATH, user: FULL_PRICE_BUYER })
  const buyButton = page.getByRole('button', { name: FULL_PRICE_BUTTON })
  await buyButton.click()
  await acceptAgreement(page)
  await page.evaluate(() => window.phone!.setInstalled!('alipay', false)) // `phone` simulates the user's phone.
  await page.getByRole('radio', { name: '支付宝支付' }).click()
  await tapOnScreen(page, '立即支付')
  await expect(page.getByText('请安装支付宝')).toBeVisible()
  expect(getSentFields(server, 'generateOrderNO')).toEqual([])

  // The agreement is still accepted: no order was created, and it was the app that closed the pay sheet, not the user.
  await buyButton.click()
  await expect(page.getByText('¥129', { exact: true })).toBeVisible()
})

test('if the price changes while the pay sheet is open, the user has to start again', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const buyer = getSeedUser(server.db, FULL_PRICE_BUYER)
  buyer.beans = 0 // With beans, the user would pay less.
  const page = await startApp({ path: TEACHER_COLUMN_PATH, user: FULL_PRICE_BUYER })
  const buyButton = page.getByRole('button', { name: FULL_PRICE_BUTTON })
  await buyButton.click()
  await acceptAgreement(page)
  await expect(page.getByText('¥129', { exact: true })).toBeVisible()
  grantColumn(server.db, buyer.userId, OTHER_TEACHER_COLUMN_ID) // Reduces the price to 99 yuan.
  await tapOnScreen(page, '立即支付')
  await expect(page.getByText('专栏优惠已变化，请重新购买')).toBeVisible()
  await expect(page.getByText('正在加载')).toHaveCount(0)
  expect(getNewOrders()).toEqual([])

  await buyButton.click()
  await tapOnScreen(page, '立即支付')
  await expect(getButtonOnScreen(page, '确认支付')).toBeVisible() // The payment app has opened.
  expect(getSentFields(server, 'generateOrderNO').at(-1)).toMatchObject({
    buyType: 'COLUMN',
    columnDiscountsPrice: '99.00',
  })
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a user with too few coins is asked to top up, and can buy the column with enough coins', async ({
    startApp,
    server,
  }) => {
    const getNewOrders = trackNewOrders(server.db)
    const page = await startApp({ path: MEAL_COLUMN_PATH, user: BUYER })
    const buyer = getSeedUser(server.db, BUYER)
    const buyButton = getButtonOnScreen(page, /购买本专栏.79.Lumiq币/)
    buyer.coins = 7800 // In hundredths of coins. The column costs 79 coins.
    await buyButton.click()
    await acceptAgreement(page)
    await tapOnScreen(page, '确认支付') // In the dialog that shows the price.
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    await tapOnScreen(page, '取消') // The user doesn't want to top up.

    buyer.coins = 7900
    await buyButton.dblclick() // Must not buy the column twice.
    await tapOnScreen(page, '确认支付')
    await page.clock.runFor(MS_UNTIL_PAGE_REOPENS)
    await expect(getAssistantPopup(page)).toBeVisible()
    expect(buyer.coins).toBe(0)
    expect(getNewOrders()).toHaveLength(1)
  })
})
