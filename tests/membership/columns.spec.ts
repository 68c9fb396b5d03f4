/*
 * Drives the catalogue, a teacher's column and the pages that sell columns and the membership, in
 * a browser with a test server. The tests open an address, act on the page, and compare what it
 * shows with the requests sent or the orders stored. They also edit `server.db` while a page is
 * open, which is how a price changes or coins run short in the middle of a purchase. The page's
 * clock is installed before `startApp` loads the app, so that `runFor` can skip waits. It doesn't
 * move the server's time.
 */
import type { Page } from '@playwright/test'
import { users } from '../../server/core/users.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { gain } from '../../server/database/membership/ownership.ts'
import { expect, test } from '../support/app.ts'
import { acceptAgreement, getButtonAnywhere, getSentFields } from '../support/pageActions.ts'

const CATALOGUE = '/pages/home/curriculum/Curriculum?columnId=11'
const JOIN = '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1'
const VIP = '/pages/profile/vipAndColumnPage/VipAndColumnPage'
const greeting = (page: Page) => page.getByRole('dialog', { name: '购买成功' })

test.beforeEach(({ page }) => page.clock.install())

test('the catalogue is filtered and turned round, and remembers the lesson', async ({ startApp, server }) => {
  const page = await startApp({ path: CATALOGUE })
  const titles = page.locator('[data-key] .title')
  const order = page.locator('.order')
  await expect(titles.first()).toContainText('睡前一小时')
  await page.getByRole('button', { name: '安心入睡' }).click()
  // This filter sends no request of its own: the requests below go from column 11 straight to
  // column 12.
  await expect(order).toBeDisabled()
  await page.getByRole('button', { name: '一家人的餐桌' }).click()
  await expect(titles.first()).toContainText('早餐')
  await order.click()
  await expect(titles.last()).toContainText('早餐')
  expect(getSentFields(server, 'getCourseList').map(({ columnId, order: way }) => `${columnId} ${way}`)).toEqual([
    '11 asc',
    '12 asc',
    '12 desc',
  ])

  // The lesson that came first is now last. Its link carries `order=desc`, so the course page
  // learns of the reversed order.
  await titles.last().click()
  await expect(page).toHaveURL(/CourseDetail\?courseId=2011&teacher=1&order=desc/)
  await page.goBack()
  await expect(page.locator('[data-key="2011"]')).toContainText('上次学到')
})

test("a teacher's column says how far it has come and opens its courses", async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102&promoteId=7' })
  await expect(page.getByText('更新到5讲')).toBeVisible()
  expect(getSentFields(server, 'getFamousTeacherCourseList')).toMatchObject([
    { ownerId: '21', writerId: '102', order: 'asc' },
  ])
  // The value is stored as JSON, so the quotation marks are part of it.
  expect(await page.evaluate(() => localStorage.getItem('promoteId'))).toBe('"7"')
  await page.getByRole('button', { name: /^家里的小药箱/ }).click()
  await expect(page).toHaveURL(/CourseDetail\?courseId=20\d\d&teacher=2&order=asc/)
})

test('a thousand courses: only those near are drawn, and the list opens at the last lesson', async ({
  startApp,
  server,
}) => {
  // Courses 1, 4, 7 and so on get a title of two lines. Rows therefore differ in height, and the
  // list can't find a row by multiplying its number by a fixed height.
  const courseList = Array.from({ length: 1000 }, (_, i) => ({
    courseId: i + 1,
    courseTitle: `第${i + 1}课${i % 3 ? '' : '，一个要占两行的长标题，先让家里慢下来，再说别的事情'}`,
    courseCreateTime: 0,
    courseReadCounts: 9,
  }))
  server.overrideResponse('getCourseList', { data: { courseList } })
  const page = await startApp({ path: CATALOGUE, localStorage: { scrollPositionsData: { 'scroll-position11': 600 } } })
  const row = (at: number) => page.locator(`[data-key="${at}"]`)
  const back = page.getByRole('button', { name: '回到上次学习' })
  const scroll = (to: number) => page.evaluate((top) => document.querySelector('.scroller')!.scrollTo(0, top), to)
  await expect(row(600)).toBeInViewport()
  await scroll(0)
  await expect(row(1)).toBeInViewport()
  // `count` doesn't wait or retry, so the check that row 1 is in view has to come first.
  expect(await page.locator('[data-key]').count()).toBeLessThan(40)
  // Opening course 1 replaces the remembered lesson 600. That is why the button leads to row 1
  // further down, where the 9 reads of the response have become 10.
  await row(1).locator('.open').click()
  await page.goBack()
  // This is far beyond the end of the list. The browser stops at the greatest possible offset,
  // which shows row 1000.
  await scroll(1e6)
  await expect(row(1000)).toBeInViewport()
  await back.click()
  await expect(row(1)).toBeInViewport()
  await expect(row(1)).toContainText('10')
})

test('a column: given up once, then bought with beans and money, and bought it stays', async ({ startApp, server }) => {
  server.overrideResponse('getTeacherDetail', { status: 500 })
  const page = await startApp({ path: JOIN, user: 'customer' })
  const column = page.getByRole('button', { name: '购买本专栏' }).last()
  await getButtonAnywhere(page, '重新加载').click()
  // The first round cancels in the pay sheet and the second one pays. Cancelling ends the attempt,
  // so the agreement has to be accepted in both rounds.
  for (const bought of [false, true]) {
    await column.click()
    await acceptAgreement(page)
    await getButtonAnywhere(page, bought ? '立即支付' : '取消').click()
  }
  await getButtonAnywhere(page, '确认支付').click()
  await page.clock.runFor(2000)
  await expect(greeting(page)).toContainText('小维老师')
  await expect(column).toHaveCount(0)
  await getButtonAnywhere(page, '关闭').click()
  await expect(page.getByRole('timer')).toHaveText(/6天23:59/)
  await page.reload()
  await expect(page.getByRole('button', { name: '成为终身会员 ¥286' })).toBeVisible()
  await expect(column).toHaveCount(0)
  await expect(greeting(page)).toHaveCount(0)
  // The order keeps the full price in hundredths of a yuan, 7900 for 79 yuan, and notes the beans
  // separately. All 3260 were spent, so none are left.
  expect(orders(server.db)).toMatchObject([{ kind: 'column', subject: 12, price: 7900, beans: 3260, state: 'paid' }])
  expect(users(server.db).all[2].beans).toBe(0)
})

test('without Alipay, or once the price has changed, nothing is ordered and the member hears why', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: `${VIP}?columnId=21&teacherId=102`, user: 'salesperson' })
  const buy = page.getByRole('button', { name: /^立即支付.¥129$/ })
  users(server.db).all[5].beans = 0
  await buy.click()
  await acceptAgreement(page)
  await page.evaluate(() =>
    (window as unknown as { phone: { installed(app: string, yes: boolean): void } }).phone.installed('alipay', false),
  )
  await page.getByRole('radio', { name: '支付宝支付' }).click()
  await getButtonAnywhere(page, '立即支付').click()
  await expect(page.getByText('请安装支付宝')).toBeVisible()
  expect(getSentFields(server, 'generateOrderNO')).toEqual([])

  await buy.click() // the agreement still counts
  await expect(page.getByText('¥129', { exact: true })).toBeVisible()
  // With a second teacher's column, the price falls from 129 to 99 yuan while the open sheet still
  // shows 129. The payment must stop there, without an order.
  gain(server.db, users(server.db).all[5].userId, 'columns', 22)
  await getButtonAnywhere(page, '立即支付').click()
  await expect(page.getByText('专栏优惠已变化，请重新购买')).toBeVisible()
  await expect(page.getByText('正在加载')).toHaveCount(0)
  expect(orders(server.db)).toEqual([])
  // The button still says ¥129, as the discount only shows up in the order. The agreement needn't
  // be accepted again after the refusal.
  await buy.click()
  await getButtonAnywhere(page, '立即支付').click()
  await expect(getButtonAnywhere(page, '确认支付')).toBeVisible()
  expect(getSentFields(server, 'generateOrderNO').at(-1)).toMatchObject({
    buyType: 'COLUMN',
    columnDiscountsPrice: '99.00',
  })
})

test('the membership: a follower of the link pays, and goes on to learn', async ({ startApp, server }) => {
  const page = await startApp({ path: `${VIP}?type=VIP&promoteId=1005`, user: 'customer' })
  await getButtonAnywhere(page, '立即支付（¥365/终身）').click()
  await acceptAgreement(page)
  await getButtonAnywhere(page, '立即支付').click()
  await getButtonAnywhere(page, '确认支付').click()
  await page.clock.runFor(2000)
  await expect(greeting(page)).toBeVisible()
  await getButtonAnywhere(page, '关闭').click()
  // The promoter's id passes from the address into the order. An order for the membership also
  // names column 11, the one that opens afterwards.
  expect(getSentFields(server, 'generateOrderNO')).toMatchObject([
    { buyType: 'VIP', promoteId: '1005', columnId: '11' },
  ])
  await getButtonAnywhere(page, '前往学习').click()
  await expect(page).toHaveURL(/Curriculum\?columnId=11/)
})

test('when the time for the difference is over, the price is asked for again and the attempt begins afresh', async ({
  startApp,
  server,
}) => {
  const { all } = users(server.db)
  // Seven days ago plus one minute: of the seven days in which the column's price is subtracted,
  // 60 seconds are left. Until then the membership costs 365 - 79 = 286 yuan.
  const paid = Date.now() - 7 * 86_400_000 + 60_000
  orders(server.db).push({
    id: 1,
    orderNo: 'N1',
    userId: all[2].userId,
    kind: 'column',
    subject: 12,
    title: '',
    price: 7900,
    beans: 0,
    state: 'paid',
    createdAt: paid,
    paidAt: paid,
    details: {},
  })
  const page = await startApp({ path: `${VIP}?type=VIP`, user: 'customer' })
  const sheet = page.getByRole('dialog', { name: '确认支付' })
  const buy = getButtonAnywhere(page, '立即支付（¥286/终身）')
  await expect(page.getByRole('timer')).toContainText('00:00:')
  await buy.click()
  await acceptAgreement(page)
  await expect(sheet).toBeVisible()
  // `runFor` only moves the clock in the browser. Without this line, the server would still count
  // the order as recent and offer 286 yuan when the page asks again.
  orders(server.db)[0].paidAt = 1
  await page.clock.runFor(61_000)
  await expect(sheet).toBeHidden()
  await expect(page.getByRole('timer')).toHaveCount(0)
  // The agreement was accepted for the expired offer. A new attempt at the full price has to show
  // it again.
  await getButtonAnywhere(page, '立即支付（¥365/终身）').click()
  await expect(page.getByRole('dialog', { name: 'Velmora会员协议' })).toBeVisible()
})

test('whoever has every column is upgraded for nothing', async ({ startApp, server }) => {
  const { userId } = users(server.db).all[2]
  // These four columns together bring the price down to nothing. The upgrade then happens without
  // a payment, so no order may appear.
  for (const id of [11, 12, 13, 14]) gain(server.db, userId, 'columns', id)
  const page = await startApp({ path: `${VIP}?type=VIP`, user: 'customer' })
  await getButtonAnywhere(page, '免费升级vip会员').click()
  await acceptAgreement(page)
  await expect(page.getByText('升级成功')).toBeVisible()
  await page.clock.runFor(2000)
  await expect(getButtonAnywhere(page, '前往学习')).toBeVisible()
  expect(orders(server.db)).toEqual([])
})

test('a missing price is no free upgrade', async ({ startApp, server }) => {
  // The response lacks a price. If the page took that for zero, it would offer the free upgrade
  // instead of an error with a button to reload.
  server.overrideResponse('introduction', { data: { columnName: '终身会员' } })
  const page = await startApp({ path: `${VIP}?type=VIP`, user: 'customer' })
  await getButtonAnywhere(page, '重新加载').click()
  await expect(getButtonAnywhere(page, '立即支付（¥365/终身）')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('coins are asked for after the agreement; too few lead to the top-up', async ({ startApp, server }) => {
    const page = await startApp({ path: JOIN, user: 'customer' })
    const user = users(server.db).all[2]
    const buy = page.getByRole('button', { name: '购买本专栏 79 Lumiq币' }).last()
    // Coins are stored in hundredths: 7800 are 78 coins, one too few for the column.
    user.coins = 7800
    await buy.click()
    await acceptAgreement(page)
    await getButtonAnywhere(page, '确认支付').click()
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    await getButtonAnywhere(page, '取消').click()
    user.coins = 7900
    // Two quick clicks must lead to one purchase, which takes all 7900 and leaves one order. The
    // agreement from the first attempt still holds, since only the top-up was declined.
    await buy.dblclick()
    await getButtonAnywhere(page, '确认支付').click()
    await page.clock.runFor(2000)
    await expect(greeting(page)).toBeVisible()
    expect([user.coins, orders(server.db).length]).toEqual([0, 1])
  })
})
