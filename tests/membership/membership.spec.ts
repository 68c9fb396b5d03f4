/** The purchase of the membership. */

import { DAY, MINUTE } from '../../server/core/time.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { placeSeedOrder } from '../../server/database/payment/seedOrders.ts'
import { expect, test } from '../support/app.ts'
import { trackNewOrders } from '../payment/serverState.ts'
import { acceptAgreement, getButtonOnScreen, getSentFields, tapOnScreen } from '../support/pageActions.ts'
import { addPlatformColumns } from './platformColumns.ts'

const MEMBERSHIP_PATH = '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP'

/** In yuan. */
const FULL_PRICE = 365
const getBuyButtonName = (price: number) => `立即支付（¥${price}/终身）`

/** The platform's main column, which opens after the purchase. Orders for the membership contain its id. */
const MAIN_COLUMN_ID = 11
const BUYER = 'customer'

/** For this long after buying a column, a user can subtract its price from that of the membership. */
const REDUCTION_PERIOD_MS = 7 * DAY

/** After a purchase, the app shows a message for 1.5 seconds before it loads the page again. */
const MS_UNTIL_PAGE_RELOADS = 2000

// `startApp` returns this page. The tests move its clock, so that they don't have to wait.
test.beforeEach(({ page }) => page.clock.install())

test('a user buys the membership from a shared link, and opens the lessons', async ({ startApp, server }) => {
  const { userId: promoterId } = getSeedUser(server.db, 'salesperson')
  const page = await startApp({ path: `${MEMBERSHIP_PATH}&promoteId=${promoterId}`, user: BUYER })
  await tapOnScreen(page, getBuyButtonName(FULL_PRICE))
  await acceptAgreement(page)
  await tapOnScreen(page, '立即支付') // In the pay sheet.
  await tapOnScreen(page, '确认支付') // In the payment app.
  await page.clock.runFor(MS_UNTIL_PAGE_RELOADS)
  await expect(page.getByRole('dialog', { name: '购买成功' })).toBeVisible()
  await tapOnScreen(page, '关闭')
  expect(getSentFields(server, 'generateOrderNO')).toMatchObject([
    { buyType: 'VIP', promoteId: String(promoterId), columnId: String(MAIN_COLUMN_ID) },
  ])
  await tapOnScreen(page, '前往学习')
  await expect(page).toHaveURL(new RegExp(`Curriculum\\?columnId=${MAIN_COLUMN_ID}`))
})

test('the pay sheet closes when the reduced price expires', async ({ startApp, server }) => {
  const columnPrice = 79
  const { userId } = getSeedUser(server.db, BUYER)
  const columnOrder = placeSeedOrder(server.db, {
    id: 1,
    userId,
    kind: 'column',
    productId: 12,
    title: '一家人的餐桌',
    price: columnPrice * 100,
    state: 'paid',
    paidAt: Date.now() - REDUCTION_PERIOD_MS + MINUTE, // The reduced price expires in one minute.
  })

  const page = await startApp({ path: MEMBERSHIP_PATH, user: BUYER })
  const paySheet = page.getByRole('dialog', { name: '确认支付' })
  await expect(page.getByRole('timer')).toContainText('00:00:') // Less than a minute is left.
  await tapOnScreen(page, getBuyButtonName(FULL_PRICE - columnPrice))
  await acceptAgreement(page)
  await expect(paySheet).toBeVisible()

  // `runFor` only moves the clock of the page. On the server, the reduced price has to expire, too.
  columnOrder.paidAt = Date.now() - REDUCTION_PERIOD_MS
  await page.clock.runFor(MINUTE + 1000)
  await expect(paySheet).toBeHidden()
  await expect(page.getByRole('timer')).toHaveCount(0)
  await tapOnScreen(page, getBuyButtonName(FULL_PRICE))
  await expect(page.getByRole('dialog', { name: 'Velmora会员协议' })).toBeVisible()
})

test('a user who owns all columns of the platform becomes a member for free', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  addPlatformColumns(server.db, BUYER)
  const page = await startApp({ path: MEMBERSHIP_PATH, user: BUYER })
  await tapOnScreen(page, '免费升级vip会员')
  await acceptAgreement(page)
  await expect(page.getByText('升级成功')).toBeVisible()
  await page.clock.runFor(MS_UNTIL_PAGE_RELOADS)
  await expect(getButtonOnScreen(page, '前往学习')).toBeVisible()
  expect(getSeedUser(server.db, BUYER).isVip).toBe(true)
  expect(getNewOrders()).toEqual([])
})

test('a response without a price is an error, and not an offer of a free upgrade', async ({ startApp, server }) => {
  server.overrideNextResponse('introduction', { data: { columnName: '终身会员' } }) // The first response has no price.
  const page = await startApp({ path: MEMBERSHIP_PATH, user: BUYER })
  await tapOnScreen(page, '重新加载')
  await expect(getButtonOnScreen(page, getBuyButtonName(FULL_PRICE))).toBeVisible()
})
