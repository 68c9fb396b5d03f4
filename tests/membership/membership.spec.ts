import type { Page } from '@playwright/test'
import { DAY, MINUTE } from '../../server/core/time.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { createSeedOrder } from '../../server/database/payment/seedOrders.ts'
import { expect, test } from '../support/app.ts'
import { trackNewOrders } from '../payment/serverState.ts'
import { acceptAgreement, getButtonAnywhere, getSentFields, tapAnywhere } from '../support/pageActions.ts'
import { addPlatformColumns } from './platformColumns.ts'

/** The purchase of the membership, which costs 365 yuan. */

const MEMBERSHIP_PATH = '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP'
const BUY_BUTTON = '立即支付（¥365/终身）'
const BUYER = 'customer'

test.beforeEach(({ page }) => page.clock.install())

test('a user buys the membership from a shared link, and opens the lessons', async ({ startApp, server }) => {
  const { userId: promoterId } = getSeedUser(server.db, 'salesperson')
  const page = await startApp({ path: `${MEMBERSHIP_PATH}&promoteId=${promoterId}`, user: BUYER })
  await tapAnywhere(page, BUY_BUTTON)
  await acceptAgreement(page)
  await tapAnywhere(page, '立即支付')
  await tapAnywhere(page, '确认支付')
  await page.clock.runFor(2000)
  await expect(page.getByRole('dialog', { name: '购买成功' })).toBeVisible()
  await tapAnywhere(page, '关闭')
  expect(getSentFields(server, 'generateOrderNO')).toMatchObject([
    { buyType: 'VIP', promoteId: String(promoterId), columnId: '11' },
  ])
  await tapAnywhere(page, '前往学习')
  await expect(page).toHaveURL(/Curriculum\?columnId=11/)
})

test('the pay sheet closes when the reduced price expires', async ({ startApp, server }) => {
  // The user has bought a column for 79 yuan, which reduces the price of the membership for seven days.
  const { userId } = getSeedUser(server.db, BUYER)
  const columnOrder = createSeedOrder(
    server.db,
    { id: 1, userId, kind: 'column', productId: 12, title: '一家人的餐桌', price: 7900 },
    7,
  )
  columnOrder.paidAt = Date.now() - 7 * DAY + MINUTE
  const getPaySheet = (page: Page) => page.getByRole('dialog', { name: '确认支付' })

  const page = await startApp({ path: MEMBERSHIP_PATH, user: BUYER })
  await expect(page.getByRole('timer')).toContainText('00:00:')
  await tapAnywhere(page, '立即支付（¥286/终身）')
  await acceptAgreement(page)
  await expect(getPaySheet(page)).toBeVisible()

  columnOrder.paidAt = 1 // The page's clock runs ahead of the server's, so the price has to expire there as well.
  await page.clock.runFor(MINUTE + 1000)
  await expect(getPaySheet(page)).toBeHidden()
  await expect(page.getByRole('timer')).toHaveCount(0)
  await tapAnywhere(page, BUY_BUTTON)
  await expect(page.getByRole('dialog', { name: 'Velmora会员协议' })).toBeVisible()
})

test('a user who owns all columns of the platform becomes a member for free', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  addPlatformColumns(server.db, BUYER)
  const page = await startApp({ path: MEMBERSHIP_PATH, user: BUYER })
  await tapAnywhere(page, '免费升级vip会员')
  await acceptAgreement(page)
  await expect(page.getByText('升级成功')).toBeVisible()
  await page.clock.runFor(2000)
  await expect(getButtonAnywhere(page, '前往学习')).toBeVisible()
  expect(getNewOrders()).toEqual([])
})

test('a response without a price is an error, and not an offer of a free upgrade', async ({ startApp, server }) => {
  server.overrideResponse('introduction', { data: { columnName: '终身会员' } })
  const page = await startApp({ path: MEMBERSHIP_PATH, user: BUYER })
  await tapAnywhere(page, '重新加载')
  await expect(getButtonAnywhere(page, BUY_BUTTON)).toBeVisible()
})
