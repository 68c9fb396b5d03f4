/** Tickets with price options, such as seats in the front row. Also upgrades, and the time before the sale starts. */

import type { Page } from '@playwright/test'
import { getTraining } from '../../server/database/training/trainings.ts'
import { OPTION_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  getButtonOnScreen,
  getSentFields,
  getTopPage,
  payInSheet,
  tapOnScreen,
  tapBack,
} from '../support/pageActions.ts'
import { trainingPage } from './routes.ts'
import { fillBuyer } from './signUpForm.ts'

test.use(WITHOUT_ANIMATIONS)

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE

/** An unpaid order expires after 30 minutes. */
const AFTER_EXPIRY_MS = 31 * MINUTE

/** How long the server takes to check the chosen option, in tests of what the app does meanwhile. */
const CHECK_DELAY_MS = 1000

async function chooseOption(page: Page, name: string) {
  await tapOnScreen(page, '立即购买')
  await page.getByRole('radio', { name }).check()
  await tapOnScreen(page, '确定')
}

test('a user who chooses another option is sent to their unpaid order, and can pay that until it expires', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: trainingPage(TRAINING_ID.CAMP_WITH_OPTIONS), user: 'newcomer' })

  await test.step('order the chosen option without paying', async () => {
    await chooseOption(page, '前排席')
    await expect(getTopPage(page)).toContainText(/门票前排席（含午宴）.*合计：¥1280/)
    await fillBuyer(page)
    await payInSheet(page, '立即支付', '取消支付')
    await expect(getTopPage(page)).toContainText('支付失败')
    expect(getSentFields(server, 'trainingGenerateOrder')).toMatchObject([
      { ticketItemIds: String(OPTION_ID.FRONT_ROW) },
    ])
  })

  await test.step('choose another option', async () => {
    // Whether there is an unpaid order depends on the user's status, which the page loads again.
    const statusResponse = page.waitForResponse(/getTrainingTicketUserStatus/)
    await tapBack(page)
    await statusResponse
    await chooseOption(page, '普通席')
    await expect(getTopPage(page)).toContainText(/「前排席（含午宴）」订单还没有支付.*订单总价￥1280/)
  })

  await test.step('see the pay sheet close when the order expires', async () => {
    await tapOnScreen(page, '去支付')
    await expect(page.getByRole('dialog', { name: '确认支付' })).toBeVisible()
    // The countdown reads the clock at every tick, so the clock can be replaced while the app is running.
    await page.clock.install()
    await page.clock.fastForward(AFTER_EXPIRY_MS)
    await expect(getTopPage(page)).toContainText('订单已关闭')
    await expect(page.getByRole('dialog', { name: '确认支付' })).toBeHidden()
  })
})

test.describe('the sheet with the options of a summit', () => {
  test('the sheet stays open while the server checks the choice, and disables a sold out option the next time', async ({
    startApp,
    server,
    getToasts,
  }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.SUMMIT), user: 'newcomer' })
    const frontRow = getTraining(server.db, TRAINING_ID.SUMMIT).items!.find(({ id }) => id === OPTION_ID.FRONT_ROW)!
    const sheet = page.getByRole('dialog', { name: '票价选择' })
    await tapOnScreen(page, '立即购买')
    await sheet.getByRole('radio', { name: frontRow.name }).check()
    frontRow.capacity = 0 // Sold out.
    server.overrideNextResponse('buyTicketCheck', { delayMs: CHECK_DELAY_MS })
    await tapOnScreen(page, '确定')
    await expect(getButtonOnScreen(page, '确定')).toBeDisabled()
    await expect.poll(getToasts).toEqual(['门票已售罄'])
    await expect(sheet).toBeHidden()

    // The tickets that are left, without those for the front row.
    await expect(getTopPage(page)).toContainText('132张') // 120 ordinary seats, and 12 VIP seats.
    await tapOnScreen(page, '立即购买')
    await expect(sheet.getByRole('radio', { name: frontRow.name })).toBeDisabled()
  })

  test('the sign-up is canceled if the user closes the sheet while the server checks the choice', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.SUMMIT), user: 'newcomer' })
    const sheet = page.getByRole('dialog', { name: '票价选择' })
    await tapOnScreen(page, '立即购买')
    await sheet.getByRole('radio', { name: '普通席' }).check()
    server.overrideNextResponse('buyTicketCheck', { delayMs: CHECK_DELAY_MS })
    await tapOnScreen(page, '确定')
    await sheet.getByRole('button', { name: '关闭' }).click()
    // Without the cancellation, the sign-up form would open after the delayed response.
    await page.waitForTimeout(2 * CHECK_DELAY_MS)
    await expect(page).toHaveURL(/landingTraining\/LandingTraining/)
  })
})

test('a user upgrades to a more expensive option, and pays the difference', async ({ startApp }) => {
  const page = await startApp({ path: trainingPage(TRAINING_ID.UPGRADEABLE_SUMMIT), user: 'main' })
  await page.getByRole('button', { name: '升级更高门票' }).click()
  await expect(page.getByRole('radio')).toHaveCount(1) // Only one option is more expensive. It is selected already.
  await tapOnScreen(page, '确定')
  // A VIP seat costs 2680. The user has paid 1080 for the front row, which is the price for alumni.
  await expect(getTopPage(page)).toContainText('补差价：¥1600')
  await payInSheet(page, '立即支付')
  await expect(getTopPage(page)).toContainText('支付成功')
})

test('the buy button counts down to the sale, and then lets the user buy', async ({ startApp, page }) => {
  await page.clock.install()
  await startApp({ path: trainingPage(TRAINING_ID.SALE_NOT_STARTED), user: 'main' })
  await expect(getButtonOnScreen(page, '购买倒计时：2天')).toBeVisible()
  await page.clock.fastForward(3 * DAY)
  await expect(getButtonOnScreen(page, '立即购买')).toBeVisible()
})
