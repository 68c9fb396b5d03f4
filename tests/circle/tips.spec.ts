/** Tipping for a post or comment: with money on Android, and with coins on iPhones. */

import { getSeedUser } from '../../server/core/users.ts'
import { getBankCards } from '../../server/payment/bank.ts'
import { getLastSmsCode, trackNewOrders } from '../payment/serverState.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getArticle, getButton, getTopPage, tap, tapOnScreen } from '../support/pageActions.ts'
import { SLEEP_POST_ID, SLEEP_POST_PATH } from './seedPosts.ts'

test.use(WITHOUT_ANIMATIONS)

test('the user pays a tip by bank card, and returns to the post, which shows the tip', async ({ startApp, server }) => {
  const getNewOrders = trackNewOrders(server.db)
  const { userId } = getSeedUser(server.db, 'customer')
  getBankCards(server.db).push({ id: 1, userId, agreeId: 'a', bankName: '工商银行', number: '6222021234567890123' })
  const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })
  await getButton(page, '感恩').first().click() // Opens the dialog with the amounts.
  await page.getByRole('radio', { name: '¥6.60' }).click()
  await tap(page, '感恩') // Confirms the amount.

  await page.getByRole('radio', { name: '快捷支付' }).click()
  await tap(page, '立即支付')
  await tap(page, '确认支付')
  const codeInput = page.getByPlaceholder('短信验证码')
  await codeInput.waitFor()
  await codeInput.fill(getLastSmsCode(server.db))
  await tap(page, '提交')

  await expect(getTopPage(page)).toContainText('4人感恩') // Three of them are in the seed data.
  await expect(page).toHaveURL(new RegExp(`postId=${SLEEP_POST_ID}`))
  expect(getNewOrders()).toMatchObject([{ kind: 'tip', price: 660, state: 'paid' }])
})

test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a user who tips again after spending the last coin is asked to buy more', async ({ startApp, server }) => {
    const user = getSeedUser(server.db, 'customer')
    user.coins = 100 // In hundredths, so this is a single coin.
    const page = await startApp({ path: SLEEP_POST_PATH, user: 'customer' })
    const comment = getArticle(page, '恭喜妈妈解放双手')
    const popup = page.getByRole('dialog', { name: '感恩' })
    /** Checks the balance in the popup, and confirms the default amount of one coin. */
    async function checkBalanceAndTip(expectedBalance: string) {
      await comment.getByRole('button', { name: '感恩', exact: true }).click()
      await expect(popup).toContainText(expectedBalance)
      await tap(page, '感恩')
      await expect(popup).toBeHidden()
    }

    await checkBalanceAndTip('余额：1Lumiq币')
    await expect(comment).toContainText('1人感恩')
    expect(user.coins).toBe(0)
    // The balance isn't enough for another tip.
    await checkBalanceAndTip('余额：0Lumiq币')
    await expect(page.getByText('当前Lumiq币余额不足，是否前去充值？')).toBeVisible()
    await tapOnScreen(page, '确定')
    await expect(page).toHaveURL(/recharge/)
  })
})
