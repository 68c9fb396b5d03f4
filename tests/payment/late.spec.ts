/*
 * Buys one product of each sort in a browser while the mock server holds back the notice that the
 * money has arrived. `PURCHASES` describes how each is bought and what its page shows before and
 * after, and a loop turns each entry into the same test. Such a test sets the delay, pays, checks
 * what the page says meanwhile, and then calls `hearOfMoney`, which marks the order as paid in the
 * server's database. The tests after the loop cover tickets, tips, several orders at once and lost
 * answers, partly with the steps of the same table.
 */
import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import type { Database } from '../../server/core/database.ts'
import { methodOf, notices } from '../../server/payment/notices.ts'
import { lodgingBookings } from '../../server/training/lodgingOrders.ts'
import { orders, payOrder } from '../../server/database/payment/orders.ts'
import { getGoodsOrders } from '../../server/database/shop/orders.ts'
import { METHOD } from '../../src/services/payCodes.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import {
  acceptAgreement,
  getTopPage,
  payInSheet,
  tapAnywhere,
  getSentFields,
  tap,
  tapInDialog,
} from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { NEW_BUYER } from '../training/newPeople.ts'

/**
 * The server hears of the money long after the app, which was closed in between: whatever was bought, its page says so,
 * sells nothing meanwhile, and shows what is theirs as soon as the server knows.
 */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** Until then a test has looked at what the page says meanwhile, however slow the machine. */
const HOUR = 3_600_000
/**
 * Does now what the server would otherwise do after the delay. It reads the first notice that was
 * sent, so the payment must have been made before, and it suits tests with a single payment.
 */
function hearOfMoney(server: MockServer) {
  const [{ order: bill }] = getSentFields(server, '/channel/notice')
  // The bill is a text that contains the order number, so the order is found by searching for its
  // number in there.
  const order = orders(server.db).find(({ orderNo }) => bill.includes(orderNo))!
  payOrder(server.db, order, methodOf(bill))
}

interface Purchase {
  user: StartOptions['user']
  /**
   * Changes the seed data before the app starts. The result is ignored.
   */
  prepare?(db: Database): unknown
  /** Where it is sold, or ordered. */
  path: string
  /** From that page to the paid bill. */
  buy(page: Page): Promise<unknown>
  /** What a second purchase would begin with. */
  sells: RegExp
  /** The buyer looks for it among their orders. */
  inOrders?: true
  /**
   * Text in the same place once the server knows of the payment. It is matched against the whole
   * text of that place, so a pattern that ends in `$` demands that nothing follows.
   */
  theirs: RegExp
}

/**
 * For purchases with an agreement between the first button and the payment. The opener of the
 * membership has the same label as the button after the agreement, so 立即支付 is tapped twice there.
 */
async function payAfterAgreement(page: Page, opener: RegExp) {
  await tapAnywhere(page, opener)
  await acceptAgreement(page)
  await tapAnywhere(page, '立即支付')
  await tapAnywhere(page, '确认支付')
}

/**
 * The keys become part of the test titles. Tests further down also look up 'a retrain ticket' and
 * `goods` by key, so rename them there too.
 */
const PURCHASES: Record<string, Purchase> = {
  'a course': {
    user: 'customer',
    path: '/pages/home/courseDetail/CourseDetail?courseId=2043',
    buy: (page) => payInSheet(page, /单篇购买/),
    sells: /单篇购买/,
    theirs: /专栏购买/,
  },
  'a column': {
    user: 'customer',
    path: '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1',
    buy: (page) => payAfterAgreement(page, /购买本专栏/),
    sells: /购买本专栏/,
    theirs: /成为终身会员/,
  },
  'the membership': {
    user: 'customer',
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    buy: (page) => payAfterAgreement(page, /立即支付/),
    sells: /立即支付/,
    theirs: /前往学习/,
  },
  'a team column': {
    user: 'learner',
    path: '/pages/team/teamPurchase/TeamPurchase?columnId=32',
    buy: (page) => payInSheet(page, /立即购买/),
    sells: /立即购买/,
    theirs: /开始学习/,
  },
  'a training': {
    user: 'newcomer',
    path: profilePage('landingTraining/LandingTraining?id=81'),
    async buy(page) {
      await tapAnywhere(page, '立即购买')
      await tapAnywhere(page, '确认')
      await page.getByPlaceholder('本人真实姓名').fill(NEW_BUYER.name)
      await page.getByPlaceholder('本人身份证号').fill(NEW_BUYER.idCard)
      await payInSheet(page, '立即支付')
    },
    sells: /立即购买/,
    theirs: /已购买|添加同行人/,
  },
  'bed and meals': {
    user: 'main',
    // `splice(0)` empties the array in place, so the server sees no bookings when the page opens.
    prepare: (db) => lodgingBookings(db).splice(0), // the ticket's own is paid already
    path: profilePage('accMealOrder/AccMealOrder?ticketId=82'),
    buy: (page) => payInSheet(page, '立即支付'),
    sells: /立即支付|去支付|取消订单/,
    theirs: /支付时间/,
  },
  'an electronic ticket': {
    user: 'newcomer',
    path: profilePage('ticketDetail/TicketDetail?id=202&promoteId=1008'),
    async buy(page) {
      await tapAnywhere(page, '立即报名')
      await page.getByLabel('学员姓名').fill(NEW_BUYER.name)
      await page.getByLabel('学员电话').fill('13800001015')
      await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
      await tapAnywhere(page, '提交')
      await tapAnywhere(page, '确认支付')
    },
    sells: /立即报名|去支付|取消订单/,
    theirs: /申请退票$/,
  },
  'a retrain ticket': {
    user: 'main',
    path: profilePage('ticketSignUp/TicketSignUp?activityId=501'),
    // The page offers the ticket for sale again after the payment is known. So the price and the
    // pay button at the end of its text mark the end of the wait, not a sign of ownership.
    async buy(page) {
      await tapAnywhere(page, '立即支付')
      await tapAnywhere(page, '确认支付')
    },
    sells: /立即支付/,
    theirs: /¥600.50立即支付$/,
  },
  'a class': {
    user: 'newcomer',
    path: profilePage('offlineOpen/OfflineOpen?activityId=502&strategyId=5&promoteId=1001'),
    async buy(page) {
      await tapAnywhere(page, '立即报名')
      await tapAnywhere(page, '愿意')
      await page.getByLabel('姓名').fill(NEW_BUYER.name)
      await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
      await tapAnywhere(page, '立即支付')
      // The click waits up to 20 seconds for the button to become enabled. The next step uses the
      // button 同意 to open the payment sheet.
      await page.getByRole('dialog', { name: 'Velmora会员协议' }).locator('footer button').click({ timeout: 20_000 })
      await payInSheet(page, '同意')
    },
    sells: /立即报名/,
    theirs: /添加同行人/,
  },
  'an exam': {
    user: 'unpaidExaminee',
    path: profilePage('examRegistration/practicalClass/index?id=1'),
    async buy(page) {
      await tapAnywhere(page, '立即报名')
      await payInSheet(page, '去支付')
    },
    sells: /立即报名/,
    theirs: /去考试/,
  },
  goods: {
    user: 'main',
    path: '/pages/shoping/shopDetail/ShopDetail?id=103',
    // The first tap opens a dialog whose button has the same label. The tap in the dialog leads on
    // to the page with 立即支付.
    async buy(page) {
      await tap(page, '立即购买')
      await tapInDialog(page, '立即购买')
      await payInSheet(page, '立即支付')
    },
    inOrders: true,
    sells: /立即支付|取消订单/,
    theirs: /待发货/,
  },
}

for (const [what, { user, prepare, path, buy, inOrders, sells, theirs }] of Object.entries(PURCHASES))
  test(`${what} is paid for once, and nobody is told otherwise`, async ({ startApp, server, getToasts }) => {
    test.slow()
    const { db } = server
    // Separates the payment of this test from orders in the seed data that were paid earlier. The
    // last check relies on it.
    const begun = Date.now()
    // Has to be set before the purchase, or the server would learn of the payment too early.
    notices(db).late = HOUR
    prepare?.(db)
    const page = await startApp({ path, user })
    await page.clock.install()
    await buy(page)
    // The cash desk tells the server first, and the app a moment later.
    await expect.poll(() => page.evaluate(() => localStorage.getItem('money:payments'))).toContain('"state":"paid"')
    expect(await getToasts()).not.toContain('支付失败')

    // The query `?later` makes this a new page load, while a change of the hash alone would keep
    // the app running. The app loses its memory and keeps its local storage, as after a restart.
    await page.goto(`${server.url}/?later#${inOrders ? '/pages/shoping/order/Order' : path}`)
    // In the order list, only the first entry counts, so the buttons of other orders do not
    // matter.
    const place = inOrders ? getTopPage(page).getByRole('article').first() : getTopPage(page)
    await expect(place).toContainText('支付结果确认中')
    // A disabled button is allowed. The check has to follow the one for the waiting text, because
    // a page that is still empty has no buttons either.
    await expect(place.getByRole('button', { name: sells, disabled: false })).toHaveCount(0)
    hearOfMoney(server)
    await expect(place).toContainText(theirs, { timeout: 20_000 })
    await expect(place).not.toContainText('支付结果确认中')
    // An unpaid order counts as paid at 0, which is never later than `begun`.
    expect(orders(db).filter(({ paidAt = 0 }) => paidAt > begun)).toHaveLength(1)
  })

test('a ticket that is looked at before the server knows of it is on its way, not missing', async ({
  startApp,
  server,
  getToasts,
}) => {
  notices(server.db).late = HOUR
  const { user, path, buy } = PURCHASES['a retrain ticket']
  const page = await startApp({ path, user })
  await buy(page)
  await tapAnywhere(page, '查看门票')
  await expect(getTopPage(page)).toContainText('支付结果确认中')
  hearOfMoney(server)
  await expect(getTopPage(page)).toContainText('杭州站', { timeout: 15_000 })
  expect(await getToasts()).not.toContain('门票不存在')
})

test('a tip keeps its heart while the server is late, and the thanked post counts it then', async ({
  startApp,
  server,
}) => {
  notices(server.db).late = HOUR
  const page = await startApp({ path: '/pages/cycle/trendDetail/TrendDetail?postId=80002', user: 'customer' })
  const heart = getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first()
  await heart.click()
  await tapInDialog(page, '感恩')
  await tapInDialog(page, '立即支付')
  await tapAnywhere(page, '确认支付')
  // The app lights the heart by itself, but the number comes from the server. It stays at 3 until
  // the server knows of the tip, and then becomes 4.
  await expect(heart).toHaveClass(/lit/)
  await expect(getTopPage(page)).toContainText('3人感恩')
  hearOfMoney(server)
  await expect(getTopPage(page)).toContainText('4人感恩', { timeout: 15_000 })
  await expect(heart).toHaveClass(/lit/)
})

test('other goods are bought while nobody knows whether the first are paid, and each order is paid once', async ({
  startApp,
  server,
}) => {
  test.slow()
  const { db } = server
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })
  // The notices are lost here rather than delayed, until `mend` is called. That has to happen
  // before the second purchase, whose notice must arrive.
  const mend = server.overrideResponse('/channel/notice', { dropRequest: true }, Infinity)
  await PURCHASES.goods.buy(page)
  await tapAnywhere(page, '稍后再说')
  mend()
  // Has to be read before the second purchase, which puts another order at the front of the list.
  const [plates] = getGoodsOrders(db, 1001)
  await page.goto(`${server.url}/?later#/pages/shoping/shopDetail/ShopDetail?id=102`)
  await PURCHASES.goods.buy(page)
  await expect(getTopPage(page)).toContainText('支付成功')
  payOrder(db, plates, METHOD.WECHAT)
  const news = page.getByRole('alertdialog', { name: '支付成功' })
  await expect(news).toContainText(plates.title, { timeout: 15_000 })
  await tapAnywhere(page, '去查看')
  await expect(getTopPage(page)).toContainText('支付成功')
  await expect.poll(() => getGoodsOrders(db, 1001).slice(0, 2)).toMatchObject([{ state: 'paid' }, { state: 'paid' }])
  expect(getSentFields(server, '/shopOrderPay').map(({ orderNO }) => orderNO)).toContain(plates.orderNo)
  // One request for each of the two orders. Another attempt to pay either of them would make a
  // third.
  expect(getSentFields(server, '/shopOrderPay')).toHaveLength(2)
})

test('goods that took beans are not ordered again after a lost answer and the end of the app', async ({
  startApp,
  server,
}) => {
  const user = getSeedUser(server.db, 'main')
  user.beans = 100_000
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  // The server still creates the order and takes the beans, but the app does not learn of it.
  server.overrideResponse('generateGoodsOrder', { dropResponse: true })
  const pay = async () => {
    await tap(page, '立即支付')
    await tapInDialog(page, '立即支付')
  }
  await pay()
  await expect(page.getByText('网络异常')).toBeVisible()
  // Copies the balance after the first order. `user` is the server's own record, so a second order
  // would lower `user.beans` but not this copy.
  const { beans } = user
  await page.goto(`${server.url}/?later#/pages/shoping/placeOrders/PlaceOrders`)
  await pay()
  await tapAnywhere(page, '查看订单')
  await expect(getTopPage(page)).toContainText('健康豆支付50豆')
  expect([beans < 100_000, user.beans]).toEqual([true, beans])
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a tip in coins whose answer was lost is found under its post, whatever else was bought since', async ({
    startApp,
    server,
  }) => {
    const { db } = server
    const page = await startApp({ path: '/pages/cycle/trendDetail/TrendDetail?postId=80002', user: 'customer' })
    const popup = page.getByRole('dialog', { name: '感恩' })
    await getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first().click()
    await expect(popup).toBeVisible()
    // The tip is created, but its answer is lost, and so are the two other responses. They stay
    // lost until the app has shown that the result is unknown.
    const mend = ['createGratitudeOrder', 'postDetails', 'interactRewardView'].map((call) =>
      server.overrideResponse(call, { dropResponse: true }, Infinity),
    )
    await popup.getByRole('button', { name: '感恩', exact: true }).click()
    await expect(page.getByText('网络异常，还没有确认购买结果')).toBeVisible()
    mend.forEach((done) => done())
    // Stands for another purchase in the meantime, so the balance no longer tells whether the tip
    // was paid.
    getSeedUser(db, 'customer').coins -= 100
    await popup.getByRole('button', { name: '感恩', exact: true }).click()
    await expect(popup).toBeHidden()
    await expect(getTopPage(page)).toContainText('4人感恩')
    // The second tap on 感恩 must find the first tip instead of ordering another one.
    expect(orders(db).filter(({ kind }) => kind === 'tip')).toHaveLength(1)
  })
})
