/** Users earn rewards by inviting friends, and withdraw them. */

import { WITHDRAWAL_METHOD } from '../../src/apis/records/wallet.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getOrders } from '../../server/database/payment/orders.ts'
import { settleReward } from '../../server/database/wallet/orderRewards.ts'
import { rejectWithdrawal } from '../../server/database/wallet/withdrawals.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  acceptAgreement,
  expectText,
  getSentFields,
  readLocalStorage,
  tapOnScreen,
  tapContaining,
} from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize, readQrCode } from '../support/pictures.ts'

test.use(WITHOUT_ANIMATIONS)
// Runs before `startApp` loads the page, so the app uses the controlled clock from the start.
test.beforeEach(({ page }) => page.clock.install()) // For `acceptAgreement`.

const COLUMN_ID = 12
const COLUMN_NAME = '一家人的餐桌'

/**
 * The column costs 79 yuan. The friend pays 46.40 of them with money, and the rest with beans, for which there is no
 * reward. 8 yuan are donated, and the reward is 30 percent of what remains: (46.40 - 8) * 0.3 = 11.52.
 */
const REWARD = '¥11.52'

/** A name with characters that have a special meaning in addresses. */
const FRIEND_NAME = '暖&暖=100%'

test("a user invites a friend with a poster, and gets a reward for the friend's order", async ({
  startApp,
  server,
}) => {
  test.slow()
  const user = getSeedUser(server.db, 'main')
  const friend = getSeedUser(server.db, 'customer')
  // The name is changed before the app starts. If a page put it into an address without encoding
  // it, the `&` would cut it off after the first character.
  friend.nickName = FRIEND_NAME
  // A function, because the order does not exist yet. Until the friend has bought the column it
  // returns undefined, and `expect.poll` calls it again.
  const findFriendOrder = () =>
    getOrders(server.db).find(({ userId, productId }) => userId === friend.userId && productId === COLUMN_ID)

  const page = await startApp({ path: '/pages/mine/mine', user: 'main', localStorage: ALBUM_ALLOWED })
  // `promoteId` ties the friend's order to the user. The QR code is compared with this exact text,
  // so the order of the parameters matters too.
  const linkedPath = `/pages/profile/vipAndColumnPage/VipAndColumnPage?columnId=${COLUMN_ID}&teacherId=1&promoteId=${user.userId}`

  await test.step('save a poster with a QR code that contains the link', async () => {
    await tapContaining(page, /去推荐/)
    // Every column has its own button, so the row is found first by its name.
    const columnRow = page.getByRole('listitem').filter({ hasText: COLUMN_NAME })
    await columnRow.getByRole('button', { name: '去邀请' }).click()
    const poster = await captureSavedPicture(page, () => tapOnScreen(page, '保存图片'))
    expect(readPngSize(poster), 'twice the size of the background').toEqual({ width: 1160, height: 1440 })
    expect(await readQrCode(poster)).toBe(server.url + linkedPath)
    await tapOnScreen(page, '取消')
    // The app deletes the stored poster when the user closes it.
    expect(await readLocalStorage(page, 'shareAnnualImgUrl')).toBeNull()
  })

  await test.step('the friend opens the link, and buys the column', async () => {
    // `startApp` always uses the same browser page, which shows the app of the friend from here on.
    await startApp({ path: linkedPath, user: 'customer' })
    await tapContaining(page, /^立即支付/)
    await acceptAgreement(page)
    await tapOnScreen(page, '立即支付')
    await tapOnScreen(page, '确认支付')
    // The tap returns before the server has handled the payment, hence the polling. The order must
    // also have kept the promoter from the link.
    await expect.poll(findFriendOrder).toMatchObject({ state: 'paid', promoteId: user.userId })
  })

  await test.step('the reward is pending at first', async () => {
    await startApp({ path: '/pages/mine/mine', user: 'main' }) // The app of the user `main` again.
    await tapContaining(page, '分享管理')
    await tapContaining(page, '待入账')
    await tapContaining(page, FRIEND_NAME)
    // As long as the reward is pending, the page shows no amount, only that it is still to be
    // determined.
    await expectText(page, `${FRIEND_NAME}金额待定`)
    await expectText(page, COLUMN_NAME)
  })

  await test.step('the reward can be withdrawn later', async () => {
    // No action in the app settles a reward, so the test does it on the server. It has to happen
    // before the tab 未提现 is opened, which would otherwise not contain the reward.
    settleReward(server.db, findFriendOrder()!)
    await page.goBack()
    await tapContaining(page, '未提现')
    await expect(page.getByRole('listitem').filter({ hasText: FRIEND_NAME })).toContainText(REWARD)
  })
})

test('a user withdraws rewards to Alipay, and sees why the withdrawal was rejected', async ({
  startApp,
  server,
  getToasts,
}) => {
  // Triples the time limit, as this test goes through many pages.
  test.slow()
  const page = await startApp({ path: '/pages/mine/mine', user: 'main' })
  await tapContaining(page, '分享管理')

  await test.step('fill in the form, from which the app removes spaces and commas', async () => {
    await tapOnScreen(page, '提现')
    await tapOnScreen(page, '我知道了')
    await page.getByRole('radio', { name: '提现至支付宝' }).check()
    await tapOnScreen(page, '确认提现')
    await page.getByLabel('姓名').fill('陆, 晓雯')
    // The account is still empty, so this tap must only show the message and send nothing.
    await tapOnScreen(page, '确认提现')
    await expect.poll(getToasts).toContain('账户不能为空！')
    await page.getByLabel('账户').fill('lu @example.com')
    await tapOnScreen(page, '确认提现')
    // Wait for the result page first: the sent fields are read once, without polling.
    await expectText(page, '提现申请已提交')
    // The array has one element, so exactly one application was sent, in spite of the earlier tap.
    // The space and the comma are gone from the name, and the space from the account.
    expect(getSentFields(server, 'applyWithdrawal')).toMatchObject([
      { name: '陆晓雯', account: 'lu@example.com', rewardType: String(WITHDRAWAL_METHOD.ALIPAY) },
    ])
  })

  await test.step('no other withdrawal is possible during the review', async () => {
    await page.goBack()
    // The lookahead excludes amounts that merely begin with a zero: `¥0` matches, but `¥0.50` does
    // not.
    await expectText(page, /¥0(?![\d.])/) // The balance.
    await tapOnScreen(page, '提现')
    await tapOnScreen(page, '我知道了')
    // The balance is also too small now, but the message names the review, which takes precedence.
    await expect.poll(getToasts).toContain('提现审核中')
  })

  await test.step('a rejected withdrawal shows the reason', async () => {
    const reason = '账号没有实名'
    // Plays the part of the reviewer directly on the server. This comes before the records are
    // opened, so that they load with the new state.
    rejectWithdrawal(server.db, getSeedUser(server.db, 'main').userId, reason)
    await tapContaining(page, '提现记录')
    // Older withdrawals may have failed too, so the name of the button can match several.
    await page.getByRole('button', { name: '提现失败' }).first().click() // The latest one.
    await expect(page.getByText(reason)).toBeVisible()
  })
})
