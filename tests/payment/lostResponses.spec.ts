/** The response to an order, or every message about a payment, is lost. The user must not pay or spend beans twice. */

import { getSeedUser } from '../../server/core/users.ts'
import { payOrder } from '../../server/database/payment/orders.ts'
import { getUserGoodsOrders } from '../../server/database/shop/orders.ts'
import { PAY_METHOD } from '../../src/services/payCodes.ts'
import { expect, test } from '../support/app.ts'
import {
  getSentFields,
  getTopPage,
  readLocalStorage,
  tap,
  tapButtonAnywhere,
  tapInPopup,
} from '../support/pageActions.ts'
import { closeUnknownResultNotice, dropRequests, restartApp } from './browserSteps.ts'
import { PURCHASES } from './purchaseCases.ts'
import { trackNewOrders } from './serverState.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('other goods can be bought while the result of the first order is unknown', async ({ startApp, server }) => {
  test.slow()
  const { db } = server
  const { userId } = getSeedUser(db, 'main')
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })
  const restoreRequests = dropRequests(server, '/channel/notice')
  await PURCHASES.goods.buy(page)
  await closeUnknownResultNotice(page)
  restoreRequests()
  const [firstOrder] = getUserGoodsOrders(db, userId) // The newest order comes first.

  await restartApp(page, server, '/pages/shoping/shopDetail/ShopDetail?id=102')
  await PURCHASES.goods.buy(page)
  await expect(getTopPage(page)).toContainText('支付成功')

  payOrder(db, firstOrder, PAY_METHOD.WECHAT)
  const paidNotice = page.getByRole('alertdialog', { name: '支付成功' })
  await expect(paidNotice).toContainText(firstOrder.title, { timeout: 15_000 })
  await tapButtonAnywhere(page, '去查看')
  await expect.poll(() => readLocalStorage(page, 'payOrderNo'), 'the order on the result page').toBe(firstOrder.orderNo)
  await expect(getTopPage(page)).toContainText('支付成功')
  const getOrderStates = () => getUserGoodsOrders(db, userId).map(({ state }) => state)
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
    await tapInPopup(page, '立即支付')
  }
  await tap(page, '立即购买')
  await tapInPopup(page, '立即购买')
  server.overrideNextResponse('generateGoodsOrder', { dropResponse: true })
  await placeOrder()
  await expect(page.getByText('网络异常')).toBeVisible()
  const beansAfterOrder = user.beans
  expect(beansAfterOrder).toBeLessThan(BEANS)

  // The page has stored what the user is buying.
  await restartApp(page, server, '/pages/shoping/placeOrders/PlaceOrders')
  await placeOrder()
  await tapButtonAnywhere(page, '查看订单')
  await expect(getTopPage(page)).toContainText('健康豆支付50豆')
  expect(user.beans).toBe(beansAfterOrder)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a tip is not repeated after its response was lost, even if the coin balance has changed since', async ({
    startApp,
    server,
  }) => {
    const getNewOrders = trackNewOrders(server.db)
    const page = await startApp({ path: '/pages/cycle/trendDetail/TrendDetail?postId=80002', user: 'customer' })
    const tipPopup = page.getByRole('dialog', { name: '感恩' })
    const giveTip = () => tipPopup.getByRole('button', { name: '感恩', exact: true }).click()
    await getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first().click()
    await expect(tipPopup).toBeVisible()
    const restoreResponses = ['createGratitudeOrder', 'postDetails', 'interactRewardView'].map((endpoint) =>
      server.overrideNextResponse(endpoint, { dropResponse: true }, Infinity),
    )
    await giveTip()
    await expect(page.getByText('网络异常，还没有确认购买结果')).toBeVisible()

    restoreResponses.forEach((restore) => restore())
    getSeedUser(server.db, 'customer').coins -= 100
    await giveTip()
    await expect(tipPopup).toBeHidden()
    await expect(getTopPage(page)).toContainText('4人感恩')
    expect(getNewOrders()).toHaveLength(1)
  })
})
