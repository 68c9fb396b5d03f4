import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { acceptAgreement, expectText, readLocalStorage, tapAnywhere, tapContaining } from '../support/pageActions.ts'

test.use({ os: 'ios', contextOptions: { reducedMotion: 'reduce' } })
test.beforeEach(({ page }) => page.clock.install())

const COLUMN_PAGE = '/pages/home/becomeVip/becomeVip?columnId=12&courseId=2011&teacher=1'

async function buyColumn(page: Page) {
  await tapContaining(page, /^购买本专栏/)
  await acceptAgreement(page)
  await tapAnywhere(page, '确认支付')
}

test('a user with too few coins buys some, recovers them after a network error, and buys a column', async ({
  startApp,
  server,
}) => {
  test.slow()
  const user = getSeedUser(server.db, 'customer')
  user.coins = 3000 // In cents, so the app shows 30.00 coins.
  const page = await startApp({ path: COLUMN_PAGE, user: 'customer' })

  const endOutage = await test.step('buy coins, which the server does not learn', async () => {
    await buyColumn(page)
    await tapAnywhere(page, '确定')
    await page.getByRole('radio', { name: /54.4/ }).click()
    const reconnect = server.overrideResponse('finance', { dropRequest: true }, Infinity)
    await tapAnywhere(page, '确认充值')
    await tapAnywhere(page, '确认支付')
    await expect(page.getByText('网络异常')).toBeVisible()
    return reconnect
  })

  await test.step('recover them after a restart of the app', async () => {
    await page.reload()
    await expectText(page, '30.00') // The user still has only the coins from before.
    await expect(page.getByText('网络异常'), 'the phone has delivered the payment again').toBeVisible()
    endOutage()
    await tapAnywhere(page, '点击这里')
    await expect(page.getByText('Lumiq币充值订单已成功恢复')).toBeVisible()
    await tapAnywhere(page, '知道了')
    await expectText(page, '84.40') // 54.40 coins more.
    expect(await readLocalStorage(page, `iosRecoverPayInfo${user.userId}`)).toBeNull()
  })

  await test.step('get the coins for an earlier payment when another one is canceled', async () => {
    await page.evaluate("phone.addApplePurchase('com.velmora.velmoraapp6')")
    await tapAnywhere(page, '确认充值')
    await tapAnywhere(page, '取消支付')
    await expectText(page, '89.20') // The earlier payment was for 4.80 coins.
    expect(await readLocalStorage(page, 'runtime:applePurchases')).toEqual([])
  })

  await test.step('buy the column', async () => {
    await page.goto('about:blank')
    await page.goto(`${server.url}/#${COLUMN_PAGE}`)
    await buyColumn(page)
    await expect(page.getByRole('dialog', { name: '购买成功' })).toBeVisible()
    expect(user.coins, 'in cents: 89.20 coins without the 79 for the column').toBe(1020)
  })
})
