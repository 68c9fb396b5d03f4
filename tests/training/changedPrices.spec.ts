/** The organizers change a price while the user is signing up. Prices in the database are in cents. */

import { PARTICIPANT_MODE } from '../../src/apis/records/trainingOrders.ts'
import { getPaymentNoticeSettings } from '../../server/payment/paymentNotices.ts'
import { getLodging, getTraining } from '../../server/database/training/trainings.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButtonOnScreen, getSentFields, getTopPage, payInSheet, tapOnScreen } from '../support/pageActions.ts'
import { signUpPage } from './routes.ts'
import { CONFIRMATION_TIMEOUT_MS, fillCompanion } from './signUpForm.ts'

test.use(WITHOUT_ANIMATIONS)

test('a companion is only added to an AI course at the price that the user has seen', async ({
  startApp,
  server,
  getToasts,
}) => {
  const courseId = TRAINING_ID.BOUGHT_AI_COURSE
  // Whatever its value, `isAdd` means that the user adds a companion.
  const page = await startApp({ path: `${signUpPage(courseId)}&isAdd=`, user: 'main' })
  // AI courses have pages of their own, to which the app redirects.
  await expect(page).toHaveURL(new RegExp(`aiShortVideo/SignUp\\?id=${courseId}&isAdd=&promoteId=0$`))

  await test.step('wait for the price, which depends on the companion', async () => {
    await expect(getTopPage(page)).toContainText('待计算')
    await expect(getButtonOnScreen(page, '立即支付')).toBeDisabled()
    const countryCodeInput = page.getByPlaceholder('如86')
    await countryCodeInput.fill('+1')
    await fillCompanion(page, '4155550100')
    // The price of the course is 2980. A companion from abroad pays 200 more.
    await expect(getTopPage(page)).toContainText('合计：¥3180')
    // The page only shows the usual price, crossed out, if it is higher than the total.
    await expect(getTopPage(page)).not.toContainText('¥2980')
  })

  await test.step('place no order after the price has changed', async () => {
    await tapOnScreen(page, '立即支付')
    getTraining(server.db, courseId).price += 10_000 // 100 yuan more.
    await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
    await expect.poll(getToasts).toContain('报价已更新，请确认后再次报名')
    await expect(page.getByRole('dialog')).toBeHidden()
    expect(getSentFields(server, 'trainingGenerateOrder')).toEqual([])
  })

  await test.step('pay the new price', async () => {
    await payInSheet(page, '立即支付')
    await expect(getTopPage(page)).toContainText('订单明细', { timeout: CONFIRMATION_TIMEOUT_MS })
    expect(getSentFields(server, 'trainingGenerateOrder')).toMatchObject([
      { type: String(PARTICIPANT_MODE.ADDED_COMPANION), colleaguesCountryCode: '1', expectedTotalPrice: '3280' },
    ])
  })
})

test('an order that was shown as free but costs money has to be paid before it counts as bought', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: signUpPage(TRAINING_ID.FREE_CAMP), user: 'main' })
  const camp = getTraining(server.db, TRAINING_ID.FREE_CAMP)
  const lodging = getLodging(camp)!
  // By default, the server confirms a payment after a delay. The form for lodging would then load again while the test
  // uses it, so the server confirms the payment for the ticket immediately.
  getPaymentNoticeSettings(server.db).delayMs = 0

  await test.step('pay for the ticket on the page of its order', async () => {
    await expect(getTopPage(page)).toContainText('合计：¥0')
    camp.price = 500
    await tapOnScreen(page, '立即支付')
    await expect(page.getByRole('alertdialog')).toContainText('订单金额为¥5')
    await tapOnScreen(page, '查看订单')
    await expect(getTopPage(page)).toContainText('订单总价￥5等待支付') // This page has the full-width sign "￥".
    expect(await getToasts()).not.toContain('购买成功')
    await payInSheet(page, '去支付')
  })

  await test.step('be told that the lodging costs money, too', async () => {
    // The form for lodging opens after the payment.
    await expect(getTopPage(page)).toContainText('合计：¥0.00', { timeout: CONFIRMATION_TIMEOUT_MS })
    lodging.price = 900
    await tapOnScreen(page, '立即支付')
    await tapOnScreen(page, '查看订单')
    await expect(getTopPage(page)).toContainText('订单总价¥9.00等待支付')
  })

  await test.step('get the lodging for nothing once it is free again', async () => {
    lodging.price = 0
    await tapOnScreen(page, '取消订单')
    await tapOnScreen(page, '立即支付')
    await expect(getTopPage(page)).toContainText(/支付时间.*¥0\.00/)
  })
})
