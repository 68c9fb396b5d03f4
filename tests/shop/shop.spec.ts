/*
 * Drives the shop's pages in a browser against the mock server, and checks what the pages show as
 * well as what the server's database or request log holds. The purchases go from a product through
 * the payment sheet to an order, with a cancelled or abandoned payment on the way in two of them.
 * The expected totals follow from the prices and bean balances in the seed data. One more test
 * covers the layout of the order list.
 */
import { users } from '../../server/core/users.ts'
import { orderBindings } from '../../server/live/orderBindings.ts'
import { issuePass } from '../../server/live/service.ts'
import { getAddresses } from '../../server/database/shop/addresses.ts'
import { getCart } from '../../server/shop/cart.ts'
import { getGoodsOrders, shipOrder } from '../../server/database/shop/orders.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, payInSheet, tapAnywhere, tap, tapInDialog } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('search, cart, a new address, beans and money, a cancelled payment, the order list, receipt', async ({
  startApp,
  server,
}) => {
  test.slow()
  const { db } = server
  const page = await startApp({ path: '/pages/shop/Shop', user: 'teamLeader' })
  await tap(page, '搜索你想要的商品')
  // The space and the emoji must not keep the search from offering the bear.
  await page.getByPlaceholder('请输入商品关键字').fill('小 熊😀')
  await tap(page, '晚安小熊')
  await tap(page, /可水洗安抚玩偶/)

  await tap(page, '加入购物车')
  await tapInDialog(page, '中号 35cm')
  await tapInDialog(page, '加入购物车')
  await tap(page, /^购物车\s*1$/)
  await tap(page, '增加')
  await page.getByRole('checkbox', { name: '全选' }).click()
  await expect(getTopPage(page)).toContainText('合计：119.8')
  await tap(page, /去结算/)

  await tap(page, '还未设定收货地址，去添加')
  // The form drops the space from the name and keeps the first eleven digits of the phone number,
  // so 138-0000-1001 99 is saved as 13800001001.
  await page.getByLabel('联系人').fill('晨晨 爸爸')
  await page.getByLabel('手机号码').fill('138-0000-1001 99')
  await tap(page, /所在地区/)
  await tapInDialog(page, '确定')
  // Two characters are one short of the minimum, so nothing is saved and the form stays open with
  // its other fields filled in.
  await page.getByLabel('详细地址').fill('一号')
  await tap(page, '保存')
  await expect(page.getByText('详细地址不少于3个字')).toBeVisible()
  await page.getByLabel('详细地址').fill('一号院')
  await tap(page, '保存')
  // Two bears cost 119.80 and the delivery 8. The 31.3 beans count as one yuan each, which leaves
  // 119.80 + 8 - 31.30 = 96.50 in cash.
  await expect(getTopPage(page)).toContainText('合计：31.3+¥96.5')
  expect(getAddresses(db, 1002)).toMatchObject([
    { name: '晨晨爸爸', phone: '13800001001', provinceCode: 11, cityCode: 1101, countyCode: '110101', isDefault: true },
  ])

  await payInSheet(page, '立即支付', '取消支付')
  await expect(getTopPage(page)).toContainText('支付失败')
  // Cancelling the payment doesn't undo the order: the cart stays empty and the beans stay
  // reserved, so the same order can be paid from the list.
  expect([getCart(db, 1002), users(db).all[1].beans]).toEqual([[], 0])
  await tap(page, '返回首页')
  await tap(page, '订单')
  await payInSheet(page, '立即支付')
  await expect(getTopPage(page)).toContainText('支付成功')

  const [order] = getGoodsOrders(db, 1002)
  shipOrder(db, order.id, ['YD1', 'YD2'])
  await tap(page, '查看订单详情')
  // One button belongs to the order, and one to each of the two parcels.
  await expect(getButton(page, '复制')).toHaveCount(3)
  await tap(page, '确认收货')
  await tapAnywhere(page, '确定')
  await expect(getTopPage(page).getByRole('article')).toContainText('已完成')
})

test.describe(() => {
  test.use({ os: 'ios' })
  test('whoever leaves the card list without paying pays the same order next time', async ({ startApp, server }) => {
    test.slow()
    const page = await startApp({ path: '/pages/shoping/shopDetail/ShopDetail?id=103', user: 'main' })
    await tap(page, '查看第1张图片')
    await page.getByRole('img', { name: '第1张图片' }).click()
    await tap(page, '立即购买')
    await tapInDialog(page, '立即购买')
    await tap(page, '立即支付')
    await page.getByRole('radio', { name: '快捷支付' }).click()
    await tapInDialog(page, '立即支付')
    await expect(getTopPage(page)).toContainText('新增银行卡支付')
    await getTopPage(page).locator('.back').click()

    // The plate costs 50 and its delivery 8.50. After 30 beans, 28.50 is left in cash.
    await expect(getTopPage(page)).toContainText('合计：30+¥28.5')
    await expect(getButton(page, /陆晓雯/)).toBeDisabled()
    // The payment sheet has a button with the same name, so this one is looked up in the main area
    // of the page.
    await getTopPage(page).getByRole('main').getByRole('button', { name: '立即支付' }).click()
    await tapInDialog(page, '立即支付')
    await tapAnywhere(page, '确认支付')
    await expect(getTopPage(page)).toContainText('支付成功')
    // Both attempts to pay must share one order, so the second may not send another request to
    // create it.
    expect(server.requests.filter(({ path }) => path.endsWith('generateGoodsOrder'))).toHaveLength(1)
  })
})

test('the tabs of the order list stay while it is scrolled', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/shoping/order/Order', user: 'main' })
  await getTopPage(page).locator('.van-pull-refresh').waitFor() // its code comes after the page's
  await getTopPage(page).getByRole('article').last().scrollIntoViewIfNeeded()
  // This proves that the list has scrolled. Without it, the visible tabs would prove nothing.
  await expect(getTopPage(page).getByRole('article').first()).not.toBeInViewport()
  await expect(page.getByRole('tab', { name: '全部' })).toBeInViewport()
})

test('a purchase from a live room is bound to it, and leads back there', async ({ startApp, server }) => {
  test.slow()
  const room = {
    traceId: 't1',
    liveId: '9',
    goodsId: '106',
    source: 'velmora',
    sourceType: 'A',
    returnUrl: `${server.url}/live-web/`,
    reentryUrl: `${server.url}/live-web/#/pages/live/detail/index?liveId=9`,
    liveApiBase: `${server.url}/live-api`,
    handoffToken: issuePass(server.db, 'handOff', 1001, 't1').code,
    timestamp: Date.now(),
  }
  const records = { LiveTradeContext: room, LiveTradeReentryContext: room }
  const page = await startApp({
    path: '/pages/shoping/orderDetail/OrderDetail?orderId=7002&liveReentry=1',
    user: 'main',
    localStorage: records,
  })
  const edges = async (name: string | RegExp) => (await getButton(page, name).boundingBox())!
  const service = await edges('联系客服')
  // The right edge of the service button must lie left of the other button's left edge, so the two
  // can't overlap.
  expect(service.x + service.width).toBeLessThan((await edges(/回到直播间/)).x)

  await startApp({
    path: '/pages/shoping/shopDetail/ShopDetail?id=106&liveReentry=1',
    user: 'main',
    localStorage: records,
  })
  await expect(getButton(page, /回到直播间/)).toBeVisible()
  await expect(getButton(page, '立即购买')).toBeVisible()
  await expect(getButton(page, /购物车|^首页/)).toHaveCount(0)
  await tap(page, '立即购买')
  await tapInDialog(page, '立即购买')
  await tap(page, '立即支付')
  // The wait has to start before the tap, or the new page could open unnoticed.
  const opened = page.context().waitForEvent('page')
  await tapInDialog(page, '立即支付')
  // The height chart costs 9.90 and its delivery is free here, so the user's 30 beans cover
  // everything and no cash step follows.
  await expect(await opened).toHaveURL(/liveId=9.*payStatus=success.*paidBy=bean/)
  const [order] = getGoodsOrders(server.db, 1001)
  expect(orderBindings(server.db)).toEqual([
    { traceId: 't1', orderId: order.id, orderNo: order.orderNo, handoffToken: room.handoffToken },
  ])
})
