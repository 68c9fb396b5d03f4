/*
 * Plays two long stories through the app in a browser, against the mock server. In the first, the
 * id in a poster's link ends up in a friend's order, the order's reward becomes a balance, and the
 * balance is withdrawn. In the second, a payment on iOS outlives a lost connection and a reload
 * before its coins pay for a column. The tests change `server.db` directly for what happens
 * outside the app, such as the review. Each step needs the state that the previous ones left, so
 * their order matters.
 */
import { getSeedUser } from '../../server/core/users.ts'
import { orders } from '../../server/database/payment/orders.ts'
import { settleReward } from '../../server/database/wallet/rewards.ts'
import { reviewWithdrawal } from '../../server/database/wallet/withdrawals.ts'
import { expect, test } from '../support/app.ts'
import { acceptAgreement, getTopPage, tapAnywhere, readLocalStorage, tapContaining } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, readQrCode, captureSavedPicture, readPngSize } from '../support/pictures.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })
// Installed before the app starts, so that all its timers run on this clock.
test.beforeEach(({ page }) => page.clock.install())

test('a poster, a friend who buys by its code, the reward and its withdrawal', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: '/pages/mine/mine', user: 'main', localStorage: ALBUM_ALLOWED })
  await tapContaining(page, /去推荐/)
  await page.getByRole('listitem').filter({ hasText: '一家人的餐桌' }).getByRole('button', { name: '去邀请' }).click()
  const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
  expect(readPngSize(png)).toEqual({ width: 1160, height: 1440 })
  const link = (await readQrCode(png))!
  // `promoteId` is the user who shared the poster. The order below must carry the same id, or
  // nobody would earn the reward.
  expect(link).toBe(
    `${server.url}/pages/profile/vipAndColumnPage/VipAndColumnPage?columnId=12&teacherId=1&promoteId=1001`,
  )
  await tapAnywhere(page, '取消')
  expect(await readLocalStorage(page, 'shareAnnualImgUrl')).toBeNull()

  // These characters have a meaning in URLs, so the name would arrive damaged if a page passed it
  // on unencoded.
  getSeedUser(server.db, 'customer').nickName = '暖&暖=100%'
  await startApp({ path: link.slice(server.url.length), user: 'customer' })
  await tapContaining(page, /^立即支付/)
  await acceptAgreement(page)
  await tapAnywhere(page, '立即支付')
  await tapAnywhere(page, '确认支付')
  // Looks the order up anew at each call, so it can be polled.
  const bought = () => orders(server.db).find(({ userId, subject }) => userId === 1003 && subject === 12)
  await expect.poll(bought).toMatchObject({ state: 'paid', promoteId: 1001 })

  await startApp({ path: '/pages/mine/mine', user: 'main' })
  await tapContaining(page, '分享管理')
  await tapContaining(page, '待入账')
  await tapContaining(page, '暖&暖=100%')
  await expect(getTopPage(page)).toContainText(/暖&暖=100%金额待定.*一家人的餐桌/)
  // Until the server settles the reward, its amount is pending, and there is nothing to withdraw.
  settleReward(server.db, bought()!)
  await page.goBack()
  await tapContaining(page, '未提现')
  // The friend paid a part with beans, which earns nothing.
  await expect(page.getByRole('listitem').filter({ hasText: '暖&暖' })).toContainText('¥11.52')

  await tapAnywhere(page, '提现')
  await tapAnywhere(page, '我知道了')
  await page.getByRole('radio', { name: '提现至支付宝' }).check()
  await tapAnywhere(page, '确认提现')
  await page.getByLabel('姓名').fill('陆, 晓雯')
  await tapAnywhere(page, '确认提现')
  await expect.poll(getToasts).toContain('账户不能为空！')
  await page.getByLabel('账户').fill('lu @example.com')
  await tapAnywhere(page, '确认提现')
  await expect(getTopPage(page)).toContainText('提现申请已提交')
  // The app removes the comma and the spaces from the input. The single entry also shows that the
  // attempt without an account never reached the server.
  expect(server.requests.filter(({ path }) => path.endsWith('applyWithdrawal'))).toMatchObject([
    { fields: { name: '陆晓雯', account: 'lu@example.com', rewardType: '0' } },
  ])

  await page.goBack()
  await expect(getTopPage(page)).toContainText('¥0')
  await tapAnywhere(page, '提现')
  await tapAnywhere(page, '我知道了')
  await expect.poll(getToasts).toContain('提现审核中')
  // The reason makes this a rejection, and the user has to find it in the history.
  reviewWithdrawal(server.db, 1001, '账号没有实名')
  await tapContaining(page, '提现记录')
  await page.getByRole('button', { name: '提现失败' }).first().click()
  await expect(page.getByText('账号没有实名')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('too few coins, a top-up whose answer is lost, a restart, the recovery, the purchase', async ({
    startApp,
    server,
  }) => {
    test.slow()
    const user = getSeedUser(server.db, 'customer')
    // Coins are counted in hundredths: 3000 appears as 30.00.
    user.coins = 3000
    const COLUMN = '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1'
    const page = await startApp({ path: COLUMN, user: 'customer' })
    const buy = async () => {
      await tapContaining(page, /^购买本专栏/)
      await acceptAgreement(page)
      await tapAnywhere(page, '确认支付')
    }
    await buy()
    await tapAnywhere(page, '确定')
    await page.getByRole('radio', { name: /54.4/ }).click()
    // Holds for every request until `reconnect` is called, so the attempt after the reload fails
    // too.
    const reconnect = server.overrideResponse('finance', { dropRequest: true }, Infinity)
    await tapAnywhere(page, '确认充值')
    await tapAnywhere(page, '确认支付')
    await expect(page.getByText('网络异常')).toBeVisible()

    // The phone hands the purchase over again.
    await page.reload()
    await expect(getTopPage(page)).toContainText('30.00')
    await expect(page.getByText('网络异常')).toBeVisible()
    reconnect()
    await tapAnywhere(page, '点击这里')
    await expect(page.getByText('Lumiq币充值订单已成功恢复')).toBeVisible()
    await tapAnywhere(page, '知道了')
    // 30.00 + 54.40 = 84.40: the payment was sent several times, but credited once.
    await expect(getTopPage(page)).toContainText('84.40')
    expect(await readLocalStorage(page, 'iosRecoverPayInfo1003')).toBeNull()

    // What Apple never handed over comes with the restore behind a cancelled payment.
    await page.evaluate("phone.applePurchase('com.velmora.velmoraapp6')")
    await tapAnywhere(page, '确认充值')
    await tapAnywhere(page, '取消支付')
    // The restored purchase adds 4.80 to the 84.40.
    await expect(getTopPage(page)).toContainText('89.20')
    expect(await readLocalStorage(page, 'runtime:applePurchases')).toEqual([])

    // Going straight to a URL that differs only behind the `#` wouldn't load the app anew.
    await page.goto('about:blank')
    await page.goto(`${server.url}/#${COLUMN}`)
    await buy()
    await expect(page.getByRole('dialog', { name: '购买成功' })).toBeVisible()
    // 8920 coins less 7900 for the column. The 3000 from the start weren't enough for that.
    expect(user.coins).toBe(1020)
  })
})
