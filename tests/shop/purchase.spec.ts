/** Users buy goods in the shop: from the search to the receipt, on Android and on iOS. */

import { getSeedUser } from '../../server/core/users.ts'
import { getUserAddresses } from '../../server/database/shop/addresses.ts'
import { getUserGoodsOrders, shipOrder } from '../../server/database/shop/orders.ts'
import { getUserCart } from '../../server/shop/cart.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  expectText,
  getButton,
  getSentFields,
  getTopPage,
  payInSheet,
  tap,
  tapOnScreen,
  tapBack,
  tapInPopup,
} from '../support/pageActions.ts'
import { HANGZHOU, PLATE } from './seedData.ts'

const PLATE_PAGE = `/pages/shoping/shopDetail/ShopDetail?id=${PLATE.goodsId}`

test.use(WITHOUT_ANIMATIONS)

test('a user orders goods from the cart, pays for them later, and confirms the receipt', async ({
  startApp,
  server,
}) => {
  test.slow() // The journey has many steps.
  const { db } = server
  const user = getSeedUser(db, 'teamLeader')
  const page = await startApp({ path: '/pages/shop/Shop', user: 'teamLeader' })

  await test.step('find the goods, although the search contains spaces and emoji', async () => {
    await tap(page, '搜索你想要的商品')
    await page.getByPlaceholder('请输入商品关键字').fill('小 熊😀')
    await tap(page, '晚安小熊')
    await tap(page, /可水洗安抚玩偶/)
  })

  await test.step('buy two of them through the cart', async () => {
    await tap(page, '加入购物车')
    await tapInPopup(page, '中号 35cm')
    await tapInPopup(page, '加入购物车')
    await tap(page, /^购物车\s*1$/) // The number shows how many rows the cart has.
    await tap(page, '增加')
    await page.getByRole('checkbox', { name: '全选' }).click()
    await expectText(page, '合计：119.8') // Two bears for 59.90 yuan each.
    await tap(page, /去结算/)
  })

  await test.step('add a first address, which becomes the default one', async () => {
    await tap(page, '还未设定收货地址，去添加')
    await page.getByLabel('联系人').fill('晨晨爸爸')
    await page.getByLabel('手机号码').fill('13800001001')
    await tap(page, /所在地区/)
    await tapInPopup(page, '确定')
    await page.getByLabel('详细地址').fill('一号院')
    await tap(page, '保存')
    // The user's 31.3 beans pay a part of the bears. The rest is paid in cash: 119.80 + 8 for the delivery - 31.30.
    await expectText(page, '合计：31.3+¥96.5')
    expect(getUserAddresses(db, user.userId)).toMatchObject([{ isDefault: true }])
  })

  await test.step('cancel the payment, which leaves an unpaid order, for which the beans stay reserved', async () => {
    await payInSheet(page, '立即支付', '取消支付')
    await expectText(page, '支付失败')
    expect(getUserCart(db, user.userId)).toEqual([])
    expect(user.beans).toBe(0)
  })

  await test.step('pay in the list of orders', async () => {
    await tap(page, '返回首页')
    await tap(page, '订单')
    await payInSheet(page, '立即支付')
    await expectText(page, '支付成功')
  })

  await test.step('confirm the receipt of two parcels', async () => {
    const [order] = getUserGoodsOrders(db, user.userId)
    shipOrder(db, order.id, ['YD1', 'YD2'])
    await tap(page, '查看订单详情')
    await expect(getButton(page, '复制'), 'one for the order, and one for each parcel').toHaveCount(3)
    await tap(page, '确认收货')
    await tapOnScreen(page, '确定')
    await expect(getTopPage(page).getByRole('article')).toContainText('已完成')
  })
})

test('the form for a new address corrects what the user types, and checks it', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/shoping/address/Address?state=add', user: 'teamLeader' })
  // The form removes the space in the name, and everything but the first eleven digits of the phone number.
  await page.getByLabel('联系人').fill('晨晨 爸爸')
  await page.getByLabel('手机号码').fill('138-0000-1001 99')
  await tap(page, /所在地区/)
  await tapInPopup(page, '确定') // The first region in the list is 东城区 in 北京市.
  await page.getByLabel('详细地址').fill('一号')
  await tap(page, '保存')
  await expect(page.getByText('详细地址不少于3个字')).toBeVisible()

  await page.getByLabel('详细地址').fill('一号院')
  await tap(page, '保存')
  await expect
    .poll(() => getUserAddresses(server.db, getSeedUser(server.db, 'teamLeader').userId))
    .toMatchObject([{ name: '晨晨爸爸', phone: '13800001001', provinceCode: 11, cityCode: 1101, countyCode: '110101' }])
})

test('a tap closes the enlarged picture of a product', async ({ startApp }) => {
  const page = await startApp({ path: PLATE_PAGE, user: 'main' })
  await tap(page, '查看第1张图片')
  await page.getByRole('img', { name: '第1张图片' }).click()
  await expect(getButton(page, '立即购买')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a user who leaves the card payment can pay the same order later', async ({ startApp, server }) => {
    test.slow() // The journey has many steps.
    const page = await startApp({ path: PLATE_PAGE, user: 'main' })

    await test.step('order a plate, and leave the form for a new bank card', async () => {
      await tap(page, '立即购买')
      await tapInPopup(page, '立即购买')
      await tap(page, '立即支付')
      await page.getByRole('radio', { name: '快捷支付' }).click()
      await tapInPopup(page, '立即支付')
      await expectText(page, '新增银行卡支付')
      await tapBack(page)
    })

    await test.step('see the same order, whose address can no longer be changed', async () => {
      // The user's 30 beans, and the rest in cash: 50 for the plate + 8.50 for the delivery - 30.
      await expectText(page, '合计：30+¥28.5')
      await expect(getButton(page, new RegExp(HANGZHOU.recipient))).toBeDisabled()
    })

    await test.step('pay it with the default method', async () => {
      // Not `tap`: the payment sheet has a button with the same name.
      await getTopPage(page).getByRole('main').getByRole('button', { name: '立即支付' }).click()
      await tapInPopup(page, '立即支付')
      await tapOnScreen(page, '确认支付')
      await expectText(page, '支付成功')
      expect(getSentFields(server, 'generateGoodsOrder')).toHaveLength(1)
    })
  })
})
