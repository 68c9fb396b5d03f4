import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { getOrders, payOrder } from '../../server/database/payment/orders.ts'
import { getGoodsOrders } from '../../server/database/shop/orders.ts'
import { getNoticeSettings, parseMethod } from '../../server/payment/paymentNotices.ts'
import { getLodgingBookings } from '../../server/training/lodgingOrders.ts'
import { PAY_METHOD } from '../../src/services/payCodes.ts'
import { expect, test } from '../support/app.ts'
import {
  acceptAgreement,
  getSentFields,
  getTopPage,
  payInSheet,
  tap,
  tapAnywhere,
  tapInDialog,
} from '../support/pageActions.ts'
import { NEW_BUYER } from '../training/newPeople.ts'

/**
 * The server learns of a payment long after the app, which was restarted in between. Until then the product must neither look
 * unpaid nor be sold again.
 */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The server learns of payments only when the test calls `notifyServer`. */
function holdNotices({ db }: MockServer) {
  const HOUR = 3_600_000
  getNoticeSettings(db).delayMs = HOUR
}
function notifyServer(server: MockServer) {
  const [{ order: paymentData }] = getSentFields(server, '/channel/notice')
  const paidOrder = getOrders(server.db).find(({ orderNo }) => paymentData.includes(orderNo))!
  payOrder(server.db, paidOrder, parseMethod(paymentData))
}

const restartApp = (page: Page, { url }: { url: string }, path: string) => page.goto(`${url}/?restarted#${path}`)

interface PurchaseCase {
  user: SeedUserKey
  prepareDatabase?(db: Database): unknown
  /** The page that sells the product. */
  path: string
  /** Does everything from that page to the end of the payment in the payment app. */
  buy(page: Page): Promise<unknown>
  /** The buttons with which the product could be bought or canceled. They must be disabled or missing meanwhile. */
  sellingButtons: RegExp
  /** Text that the page contains once the server knows of the payment. */
  ownedText: RegExp
  /** The user looks for the product in the list of orders, because its page sells it again and again. */
  isInOrderList?: true
}

async function payAfterAgreement(page: Page, openerName: RegExp) {
  await tapAnywhere(page, openerName)
  await acceptAgreement(page)
  await tapAnywhere(page, '立即支付')
  await tapAnywhere(page, '确认支付')
}

const PURCHASES = {
  'a course': {
    user: 'customer',
    path: '/pages/home/courseDetail/CourseDetail?courseId=2043',
    buy: (page) => payInSheet(page, /单篇购买/),
    sellingButtons: /单篇购买/,
    ownedText: /专栏购买/,
  },
  'a column': {
    user: 'customer',
    path: '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1',
    buy: (page) => payAfterAgreement(page, /购买本专栏/),
    sellingButtons: /购买本专栏/,
    ownedText: /成为终身会员/,
  },
  'the membership': {
    user: 'customer',
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    buy: (page) => payAfterAgreement(page, /立即支付/),
    sellingButtons: /立即支付/,
    ownedText: /前往学习/,
  },
  'a team column': {
    user: 'learner',
    path: '/pages/team/teamPurchase/TeamPurchase?columnId=32',
    buy: (page) => payInSheet(page, /立即购买/),
    sellingButtons: /立即购买/,
    ownedText: /开始学习/,
  },
  'a training': {
    user: 'newcomer',
    path: '/pages/profile/landingTraining/LandingTraining?id=81',
    async buy(page) {
      await tapAnywhere(page, '立即购买')
      await tapAnywhere(page, '确认')
      await page.getByPlaceholder('本人真实姓名').fill(NEW_BUYER.name)
      await page.getByPlaceholder('本人身份证号').fill(NEW_BUYER.idCard)
      await payInSheet(page, '立即支付')
    },
    sellingButtons: /立即购买/,
    ownedText: /已购买|添加同行人/,
  },
  lodging: {
    user: 'main',
    prepareDatabase: (db) => getLodgingBookings(db).splice(0), // The user has lodging for this ticket in the seed data.
    path: '/pages/profile/accMealOrder/AccMealOrder?ticketId=82',
    buy: (page) => payInSheet(page, '立即支付'),
    sellingButtons: /立即支付|去支付|取消订单/,
    ownedText: /支付时间/,
  },
  'an electronic ticket': {
    user: 'newcomer',
    path: '/pages/profile/ticketDetail/TicketDetail?id=202&promoteId=1008',
    async buy(page) {
      await tapAnywhere(page, '立即报名')
      await page.getByLabel('学员姓名').fill(NEW_BUYER.name)
      await page.getByLabel('学员电话').fill('13800001015')
      await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
      await tapAnywhere(page, '提交')
      await tapAnywhere(page, '确认支付')
    },
    sellingButtons: /立即报名|去支付|取消订单/,
    ownedText: /申请退票$/,
  },
  'a ticket for a past class': {
    user: 'main',
    path: '/pages/profile/ticketSignUp/TicketSignUp?activityId=501',
    async buy(page) {
      await tapAnywhere(page, '立即支付')
      await tapAnywhere(page, '确认支付')
    },
    sellingButtons: /立即支付/,
    ownedText: /¥600.50立即支付$/, // The page then offers the ticket again.
  },
  'a class': {
    user: 'newcomer',
    path: '/pages/profile/offlineOpen/OfflineOpen?activityId=502&strategyId=5&promoteId=1001',
    async buy(page) {
      await tapAnywhere(page, '立即报名')
      await tapAnywhere(page, '愿意')
      await page.getByLabel('姓名').fill(NEW_BUYER.name)
      await page.getByLabel('身份证号').fill(NEW_BUYER.idCard)
      await tapAnywhere(page, '立即支付')
      const agreement = page.getByRole('dialog', { name: 'Velmora会员协议' })
      await agreement.locator('footer button').click({ timeout: 20_000 })
      await payInSheet(page, '同意')
    },
    sellingButtons: /立即报名/,
    ownedText: /添加同行人/,
  },
  'an exam': {
    user: 'unpaidExaminee',
    path: '/pages/profile/examRegistration/practicalClass/index?id=1',
    async buy(page) {
      await tapAnywhere(page, '立即报名')
      await payInSheet(page, '去支付')
    },
    sellingButtons: /立即报名/,
    ownedText: /去考试/,
  },
  goods: {
    user: 'main',
    path: '/pages/shoping/shopDetail/ShopDetail?id=103',
    async buy(page) {
      await tap(page, '立即购买')
      await tapInDialog(page, '立即购买')
      await payInSheet(page, '立即支付')
    },
    sellingButtons: /立即支付|取消订单/,
    ownedText: /待发货/,
    isInOrderList: true,
  },
} satisfies Record<string, PurchaseCase>

for (const [product, purchase] of Object.entries<PurchaseCase>(PURCHASES)) {
  test(`${product} is not sold again before the server knows of the payment`, async ({
    startApp,
    server,
    getToasts,
  }) => {
    test.slow()
    const { db } = server
    const startedAt = Date.now()
    holdNotices(server)
    purchase.prepareDatabase?.(db)
    const page = await startApp({ path: purchase.path, user: purchase.user })
    await page.clock.install()
    await purchase.buy(page)
    await expect.poll(() => page.evaluate(() => localStorage.getItem('money:payments'))).toContain('"state":"paid"')
    expect(await getToasts()).not.toContain('支付失败')

    await restartApp(page, server, purchase.isInOrderList ? '/pages/shoping/order/Order' : purchase.path)
    const product = purchase.isInOrderList ? getTopPage(page).getByRole('article').first() : getTopPage(page)
    await expect(product).toContainText('支付结果确认中')
    await expect(product.getByRole('button', { name: purchase.sellingButtons, disabled: false })).toHaveCount(0)

    notifyServer(server)
    await expect(product).toContainText(purchase.ownedText, { timeout: 20_000 })
    await expect(product).not.toContainText('支付结果确认中')
    const paidOrders = getOrders(db).filter(({ paidAt = 0 }) => paidAt > startedAt)
    expect(paidOrders).toHaveLength(1)
  })
}

test('the page of a ticket waits until the server knows of the payment', async ({ startApp, server, getToasts }) => {
  holdNotices(server)
  const { user, path, buy } = PURCHASES['a ticket for a past class']
  const page = await startApp({ path, user })
  await buy(page)
  await tapAnywhere(page, '查看门票')
  await expect(getTopPage(page)).toContainText('支付结果确认中')

  notifyServer(server)
  await expect(getTopPage(page)).toContainText('杭州站', { timeout: 15_000 })
  expect(await getToasts()).not.toContain('门票不存在')
})

const POST_PATH = '/pages/cycle/trendDetail/TrendDetail?postId=80002'

test('a post counts a tip when the server knows of the payment', async ({ startApp, server }) => {
  holdNotices(server)
  const page = await startApp({ path: POST_PATH, user: 'customer' })
  const tipButton = getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first()
  await tipButton.click()
  await tapInDialog(page, '感恩')
  await tapInDialog(page, '立即支付')
  await tapAnywhere(page, '确认支付')
  await expect(tipButton).toHaveClass(/tipped/)
  await expect(getTopPage(page)).toContainText('3人感恩')

  notifyServer(server)
  await expect(getTopPage(page)).toContainText('4人感恩', { timeout: 15_000 })
  await expect(tipButton).toHaveClass(/tipped/)
})

test('other goods can be bought while the result of the first order is unknown', async ({ startApp, server }) => {
  test.slow()
  const { db } = server
  const { userId } = getSeedUser(db, 'main')
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })
  const restoreNotices = server.overrideResponse('/channel/notice', { dropRequest: true }, Infinity)
  await PURCHASES.goods.buy(page)
  await tapAnywhere(page, '稍后再说')
  restoreNotices()
  const [firstOrder] = getGoodsOrders(db, userId)

  await restartApp(page, server, '/pages/shoping/shopDetail/ShopDetail?id=102')
  await PURCHASES.goods.buy(page)
  await expect(getTopPage(page)).toContainText('支付成功')

  payOrder(db, firstOrder, PAY_METHOD.WECHAT)
  const paidNotice = page.getByRole('alertdialog', { name: '支付成功' })
  await expect(paidNotice).toContainText(firstOrder.title, { timeout: 15_000 })
  await tapAnywhere(page, '去查看')
  await expect(getTopPage(page)).toContainText('支付成功')
  const getOrderStates = () => getGoodsOrders(db, userId).map(({ state }) => state)
  await expect.poll(() => getOrderStates().slice(0, 2)).toEqual(['paid', 'paid'])
  const payRequests = getSentFields(server, '/shopOrderPay')
  expect(payRequests).toHaveLength(2)
  expect(payRequests.map(({ orderNO }) => orderNO)).toContain(firstOrder.orderNo)
})

test('beans are not spent twice if the response to an order was lost before a restart', async ({
  startApp,
  server,
}) => {
  const BEANS = 100_000
  const user = getSeedUser(server.db, 'main')
  user.beans = BEANS
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })
  async function placeOrder() {
    await tap(page, '立即支付')
    await tapInDialog(page, '立即支付')
  }
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  server.overrideResponse('generateGoodsOrder', { dropResponse: true })
  await placeOrder()
  await expect(page.getByText('网络异常')).toBeVisible()
  const beansAfterOrder = user.beans
  expect(beansAfterOrder).toBeLessThan(BEANS)

  await restartApp(page, server, '/pages/shoping/placeOrders/PlaceOrders')
  await placeOrder()
  await tapAnywhere(page, '查看订单')
  await expect(getTopPage(page)).toContainText('健康豆支付50豆')
  expect(user.beans).toBe(beansAfterOrder)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a tip with a lost response is found at the post, although the coin balance has changed again', async ({
    startApp,
    server,
  }) => {
    const { db } = server
    const page = await startApp({ path: POST_PATH, user: 'customer' })
    const tipPopup = page.getByRole('dialog', { name: '感恩' })
    const giveTip = () => tipPopup.getByRole('button', { name: '感恩', exact: true }).click()
    await getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first().click()
    await expect(tipPopup).toBeVisible()
    const restoreResponses = ['createGratitudeOrder', 'postDetails', 'interactRewardView'].map((endpoint) =>
      server.overrideResponse(endpoint, { dropResponse: true }, Infinity),
    )
    await giveTip()
    await expect(page.getByText('网络异常，还没有确认购买结果')).toBeVisible()

    restoreResponses.forEach((restore) => restore())
    getSeedUser(db, 'customer').coins -= 100
    await giveTip()
    await expect(tipPopup).toBeHidden()
    await expect(getTopPage(page)).toContainText('4人感恩')
    expect(getOrders(db).filter(({ kind }) => kind === 'tip')).toHaveLength(1)
  })
})
