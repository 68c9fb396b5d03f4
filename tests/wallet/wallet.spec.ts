import { getSeedUser } from '../../server/core/users.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { settleReward } from '../../server/database/wallet/rewards.ts'
import { reviewWithdrawal } from '../../server/database/wallet/withdrawals.ts'
import { expect, test } from '../support/app.ts'
import { agree, onTop, press, stored, tapWith } from '../support/onScreen.ts'
import { albumAllowed, readQrCode, savedPicture, sizeOfPng } from '../support/pictures.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })
test.beforeEach(({ page }) => page.clock.install())

test('a poster, a friend who buys by its code, the reward and its withdrawal', async ({ start, server, toasts }) => {
  test.slow()
  const page = await start({ path: '/pages/mine/mine', user: 0, records: albumAllowed })
  await tapWith(page, /去推荐/)
  await page.getByRole('listitem').filter({ hasText: '一家人的餐桌' }).getByRole('button', { name: '去邀请' }).click()
  const png = await savedPicture(page, () => press(page, '保存图片'))
  expect(sizeOfPng(png)).toEqual({ width: 1160, height: 1440 })
  const link = (await readQrCode(png))!
  expect(link).toBe(
    `${server.url}/pages/profile/vipAndColumnPage/VipAndColumnPage?columnId=12&teacherId=1&promoteId=1001`,
  )
  await press(page, '取消')
  expect(await stored(page, 'shareAnnualImgUrl')).toBeNull()

  getSeedUser(server.db, 2).nickName = '暖&暖=100%'
  await start({ path: link.slice(server.url.length), user: 2 })
  await tapWith(page, /^立即支付/)
  await agree(page)
  await press(page, '立即支付')
  await press(page, '确认支付')
  const bought = () => orders(server.db).find(({ userId, subject }) => userId === 1003 && subject === 12)
  await expect.poll(bought).toMatchObject({ state: 'paid', promoteId: 1001 })

  await start({ path: '/pages/mine/mine', user: 0 })
  await tapWith(page, '分享管理')
  await tapWith(page, '待入账')
  await tapWith(page, '暖&暖=100%')
  await expect(onTop(page)).toContainText(/暖&暖=100%金额待定.*一家人的餐桌/)
  settleReward(server.db, bought()!)
  await page.goBack()
  await tapWith(page, '未提现')
  // The friend paid a part with beans, which earns nothing.
  await expect(page.getByRole('listitem').filter({ hasText: '暖&暖' })).toContainText('¥11.52')

  await press(page, '提现')
  await press(page, '我知道了')
  await page.getByRole('radio', { name: '提现至支付宝' }).check()
  await press(page, '确认提现')
  await page.getByLabel('姓名').fill('陆, 晓雯')
  await press(page, '确认提现')
  await expect.poll(toasts).toContain('账户不能为空！')
  await page.getByLabel('账户').fill('lu @example.com')
  await press(page, '确认提现')
  await expect(onTop(page)).toContainText('提现申请已提交')
  expect(server.requests.filter(({ path }) => path.endsWith('applyWithdrawal'))).toMatchObject([
    { fields: { name: '陆晓雯', account: 'lu@example.com', rewardType: '0' } },
  ])

  await page.goBack()
  await expect(onTop(page)).toContainText('¥0')
  await press(page, '提现')
  await press(page, '我知道了')
  await expect.poll(toasts).toContain('提现审核中')
  reviewWithdrawal(server.db, 1001, '账号没有实名')
  await tapWith(page, '提现记录')
  await page.getByRole('button', { name: '提现失败' }).first().click()
  await expect(page.getByText('账号没有实名')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('too few coins, a top-up whose answer is lost, a restart, the recovery, the purchase', async ({
    start,
    server,
  }) => {
    test.slow()
    const user = getSeedUser(server.db, 2)
    user.coins = 3000
    const COLUMN = '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1'
    const page = await start({ path: COLUMN, user: 2 })
    const buy = async () => {
      await tapWith(page, /^购买本专栏/)
      await agree(page)
      await press(page, '确认支付')
    }
    await buy()
    await press(page, '确定')
    await page.getByRole('radio', { name: /54.4/ }).click()
    const reconnect = server.overrideResponse('finance', { dropRequest: true }, Infinity)
    await press(page, '确认充值')
    await press(page, '确认支付')
    await expect(page.getByText('网络异常')).toBeVisible()

    // The phone hands the purchase over again.
    await page.reload()
    await expect(onTop(page)).toContainText('30.00')
    await expect(page.getByText('网络异常')).toBeVisible()
    reconnect()
    await press(page, '点击这里')
    await expect(page.getByText('Lumiq币充值订单已成功恢复')).toBeVisible()
    await press(page, '知道了')
    await expect(onTop(page)).toContainText('84.40')
    expect(await stored(page, 'iosRecoverPayInfo1003')).toBeNull()

    // What Apple never handed over comes with the restore behind a cancelled payment.
    await page.evaluate("phone.applePurchase('com.velmora.velmoraapp6')")
    await press(page, '确认充值')
    await press(page, '取消支付')
    await expect(onTop(page)).toContainText('89.20')
    expect(await stored(page, 'runtime:applePurchases')).toEqual([])

    await page.goto('about:blank')
    await page.goto(`${server.url}/#${COLUMN}`)
    await buy()
    await expect(page.getByRole('dialog', { name: '购买成功' })).toBeVisible()
    expect(user.coins).toBe(1020)
  })
})
