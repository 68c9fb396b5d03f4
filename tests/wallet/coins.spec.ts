/** Purchases on iOS, where users pay with coins, which they buy from Apple. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { acceptAgreement, expectText, readLocalStorage, tapOnScreen, tapContaining } from '../support/pageActions.ts'

test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })
test.beforeEach(({ page }) => page.clock.install()) // For `acceptAgreement`.

const COLUMN_PRICE = 7900 // In hundredths of a coin.

/** This product of Apple's contains 4.80 coins. */
const SMALLEST_COIN_PRODUCT = 'com.velmora.velmoraapp6'
const COLUMN_PAGE = '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1'

async function buyColumn(page: Page) {
  await tapContaining(page, /^购买本专栏/)
  await acceptAgreement(page)
  await tapOnScreen(page, '确认支付')
}

test('a user with too few coins buys some, recovers them after a network error, and buys a column', async ({
  startApp,
  server,
}) => {
  test.slow()
  const user = getSeedUser(server.db, 'customer')
  user.coins = 3000 // In hundredths, so the app shows 30.00 coins.
  const page = await startApp({ path: COLUMN_PAGE, user: 'customer' })

  const readPaymentsWithoutCoins = () => readLocalStorage(page, `iosRecoverPayInfo${user.userId}`)

  /** Ends the outage that begins here: the server receives no payments for coins. */
  const endOutage = server.overrideResponses('finance', { dropRequest: true })
  await test.step('pay for coins while the server is unreachable', async () => {
    await buyColumn(page)
    await tapOnScreen(page, '确定') // The user has too few coins, and agrees to buy some.
    await page.getByRole('radio', { name: /54\.4/ }).click()
    await tapOnScreen(page, '确认充值')
    await tapOnScreen(page, '确认支付') // In the payment dialog of the phone.
    await expect(page.getByText('网络异常')).toBeVisible()
    expect(await readPaymentsWithoutCoins()).toHaveLength(1)
  })

  await test.step('recover the coins after a restart of the app', async () => {
    await page.reload()
    await expectText(page, '30.00') // The user still has only the coins from before.
    await expect(page.getByText('网络异常'), 'the phone has delivered the payment again').toBeVisible()
    endOutage()
    await tapOnScreen(page, '点击这里') // The link in the notes that recovers missing coins.
    await expect(page.getByText('Lumiq币充值订单已成功恢复')).toBeVisible()
    await tapOnScreen(page, '知道了')
    await expectText(page, '84.40') // 54.40 coins more.
    expect(await readPaymentsWithoutCoins()).toBeNull()
  })

  await test.step('get the coins for an earlier payment when another one is canceled', async () => {
    // The simulated phone has a payment that the app doesn't know about.
    await page.evaluate(`phone.addApplePurchase('${SMALLEST_COIN_PRODUCT}')`)
    await tapOnScreen(page, '确认充值')
    await tapOnScreen(page, '取消支付')
    await expectText(page, '89.20') // 4.80 coins more.
    const unfinishedPayments = await readLocalStorage(page, 'runtime:applePurchases')
    expect(unfinishedPayments).toEqual([])
  })

  await test.step('buy the column', async () => {
    // The next address differs only in its hash, so the browser wouldn't load the app again without this.
    await page.goto('about:blank')
    await page.goto(`${server.url}/#${COLUMN_PAGE}`)
    await buyColumn(page)
    await expect(page.getByRole('dialog', { name: '购买成功' })).toBeVisible()
    expect(user.coins).toBe(8920 - COLUMN_PRICE)
  })
})
