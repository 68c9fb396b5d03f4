/**
 * The network loses the response to an order, or all messages about a payment. The user must not pay or spend beans
 * twice.
 */

import { getSeedUser } from '../../server/core/users.ts'
import { payOrder } from '../../server/database/payment/orders.ts'
import { getUserGoodsOrders } from '../../server/database/shop/orders.ts'
import { PAY_METHOD } from '../../src/services/payCodes.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getSentFields, getTopPage, readLocalStorage, tap, tapOnScreen, tapInPopup } from '../support/pageActions.ts'
import { closeUnknownResultNotice, dropRequests, restartApp } from './browserSteps.ts'
import { PURCHASES } from './purchaseCases.ts'
import { trackNewOrders } from './serverState.ts'

test.use(WITHOUT_ANIMATIONS)

const OTHER_GOODS_PATH = '/pages/shoping/shopDetail/ShopDetail?id=102'

test('other goods can be bought while the result of the first order is unknown', async ({ startApp, server }) => {
  test.slow()
  const { db } = server
  const { userId } = getSeedUser(db, 'main')
  const getGoodsOrders = () => getUserGoodsOrders(db, userId) // The newest order comes first.
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })

  await test.step('buy goods, while WeChat cannot tell the server about the payment', async () => {
    // The user pays, but the notice never reaches the server, so there the order stays unpaid.
    // Requests are restored before the next step, because the second purchase needs its own notice
    // to get through.
    const restoreRequests = dropRequests(server, '/channel/notice')
    await PURCHASES.goods.buy(page)
    await closeUnknownResultNotice(page)
    restoreRequests()
  })
  // This must be read before the second purchase. Afterwards, the newer order would stand at index
  // 0.
  const [firstOrder] = getGoodsOrders()

  await test.step('buy other goods after a restart', async () => {
    await restartApp(page, server, OTHER_GOODS_PATH)
    // `buy` works on whatever goods page is open, so here it buys the goods with the id 102.
    await PURCHASES.goods.buy(page)
    await expect(getTopPage(page)).toContainText('支付成功')
  })

  await test.step('the server learns of the first payment, and a notice leads to its order', async () => {
    // Marks the order as paid directly in the database, in place of the notice that was dropped.
    // The test tells the app nothing, so the app has to discover the payment itself, which is why
    // the next check allows 15 seconds.
    payOrder(db, firstOrder, PAY_METHOD.WECHAT)
    const paidNotice = page.getByRole('alertdialog', { name: '支付成功' })
    await expect(paidNotice).toContainText(firstOrder.title, { timeout: 15_000 })
    await tapOnScreen(page, '去查看')
    const getShownOrderNo = () => readLocalStorage(page, 'payOrderNo') // The result page shows this order.
    await expect.poll(getShownOrderNo).toBe(firstOrder.orderNo)
    await expect(getTopPage(page)).toContainText('支付成功')
  })

  await test.step('both orders are paid, and the app has asked for money once for each', async () => {
    // Only the two newest orders matter, as the user may have older ones.
    const getLastStates = () =>
      getGoodsOrders()
        .map(({ state }) => state)
        .slice(0, 2)
    await expect.poll(getLastStates).toEqual(['paid', 'paid'])
    const payRequests = getSentFields(server, '/shopOrderPay')
    // One request belongs to each order. A third would mean that the app had asked for money again
    // for an order it already knew.
    expect(payRequests).toHaveLength(2)
    expect(payRequests.map(({ orderNO }) => orderNO)).toContain(firstOrder.orderNo)
  })
})

test('beans are not spent twice if the response to an order was lost before a restart', async ({
  startApp,
  server,
}) => {
  const BEANS = 100_000 // In hundredths of a bean. This is more than the order can use.
  const user = getSeedUser(server.db, 'main')
  // `user` is the server's own record, not a copy. So the test can set the balance here and later
  // read from the same object what the server has deducted.
  user.beans = BEANS
  const page = await startApp({ path: PURCHASES.goods.path, user: 'main' })
  async function placeOrder() {
    await tap(page, '立即支付')
    await tapInPopup(page, '立即支付')
  }
  await tap(page, '立即购买')
  await tapInPopup(page, '立即购买')
  // The server still carries out the order and takes the beans, and only its answer is lost. The
  // override covers a single response, so the second attempt after the restart is answered
  // normally.
  server.overrideNextResponse('generateGoodsOrder', { dropResponse: true })
  await placeOrder()
  await expect(page.getByText('网络异常')).toBeVisible()
  const beansAfterOrder = user.beans
  // Proves that the first attempt did spend beans. Without this, the final comparison would also
  // pass if no beans had ever been taken.
  expect(beansAfterOrder).toBeLessThan(BEANS)

  // The page has stored what the user is buying.
  await restartApp(page, server, '/pages/shoping/placeOrders/PlaceOrders')
  await placeOrder()
  await tapOnScreen(page, '查看订单')
  await expect(getTopPage(page)).toContainText('健康豆支付50豆') // The price of the goods. Beans can't pay the freight.
  // The goods cost 50 beans, which are 5,000 hundredths. A second deduction would lower the
  // balance by that amount again.
  expect(user.beans).toBe(beansAfterOrder)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a tip is not repeated after its response was lost, even if the coin balance has changed since', async ({
    startApp,
    server,
  }) => {
    // Must be called before the tip, since it counts the orders made from here on.
    const getNewOrders = trackNewOrders(server.db)
    const page = await startApp({ path: '/pages/cycle/trendDetail/TrendDetail?postId=80002', user: 'customer' })
    const tipPopup = page.getByRole('dialog', { name: '感恩' })
    const giveTip = () => tipPopup.getByRole('button', { name: '感恩', exact: true }).click()
    await getTopPage(page).getByRole('button', { name: '感恩', exact: true }).first().click()
    await expect(tipPopup).toBeVisible()
    // The responses about the post are lost too, so the app can't look up there whether the tip
    // went through. Each override returns a function that ends it, and these are called together
    // below.
    const restoreResponses = ['createGratitudeOrder', 'postDetails', 'interactRewardView'].map((endpoint) =>
      server.overrideResponses(endpoint, { dropResponse: true }),
    )
    await giveTip()
    await expect(page.getByText('网络异常，还没有确认购买结果')).toBeVisible()

    restoreResponses.forEach((restore) => restore())
    // The user has spent a coin elsewhere. So the balance doesn't tell whether the tip was paid.
    getSeedUser(server.db, 'customer').coins -= 100
    // The popup has stayed open, so this is a second tap on the same button. The app has to settle
    // the first tip instead of ordering another.
    await giveTip()
    await expect(tipPopup).toBeHidden()
    await expect(getTopPage(page)).toContainText('4人感恩') // In the seed data, three users have tipped.
    expect(getNewOrders()).toHaveLength(1)
  })
})
