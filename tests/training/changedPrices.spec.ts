import { getNoticeSettings } from '../../server/payment/paymentNotices.ts'
import { getLodging, getTraining } from '../../server/database/training/trainings.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getSentFields, getTopPage, payInSheet, tapAnywhere } from '../support/pageActions.ts'
import { signUpPage } from './routes.ts'
import { fillCompanion } from './signUpForm.ts'

/** The organizers change a price while the user is signing up. Prices in the database are in cents. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('an AI course opens on its own pages, and is only ordered at the price that the user has seen', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: `${signUpPage(TRAINING_ID.BOUGHT_AI_COURSE)}&isAdd=`, user: 'main' })
  await expect(page).toHaveURL(/aiShortVideo\/SignUp\?id=96&isAdd=&promoteId=0$/)

  await test.step('wait for the price, which depends on the companion', async () => {
    await expect(getTopPage(page)).toContainText('待计算')
    await expect(getButtonAnywhere(page, '立即支付')).toBeDisabled()
    await page.getByPlaceholder('如86').fill('+1')
    await fillCompanion(page, '4155550100')
    await expect(getTopPage(page)).toContainText('合计：¥3180')
    await expect(getTopPage(page)).not.toContainText('¥2980') // The usual price is lower, so it isn't crossed out.
  })

  await test.step('place no order after the price has changed', async () => {
    await tapAnywhere(page, '立即支付')
    getTraining(server.db, TRAINING_ID.BOUGHT_AI_COURSE).price += 10_000
    await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
    await expect.poll(getToasts).toContain('报价已更新，请确认后再次报名')
    await expect(page.getByRole('dialog')).toBeHidden()
  })

  await test.step('pay the new price', async () => {
    await payInSheet(page, '立即支付')
    await expect(getTopPage(page)).toContainText('订单明细', { timeout: 20_000 })
    expect(getSentFields(server, 'trainingGenerateOrder')).toMatchObject([
      { type: '3', colleaguesCountryCode: '1', expectedTotalPrice: '3280' },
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
  // Otherwise the page of the lodging would load again in the middle of the test, when the payment arrives.
  getNoticeSettings(server.db).delayMs = 0

  await test.step('show a message for a rejection that the app does not know', async () => {
    await expect(getTopPage(page)).toContainText('合计：¥0')
    server.overrideResponse('trainingGenerateOrder', { data: { type: 9 } })
    await tapAnywhere(page, '立即支付')
    await expect.poll(getToasts).toContain('暂时无法报名，请联系客服')
  })

  await test.step('pay for the ticket on the page of its order', async () => {
    camp.price = 500
    await tapAnywhere(page, '立即支付')
    await expect(page.getByRole('alertdialog')).toContainText('订单金额为¥5')
    await tapAnywhere(page, '查看订单')
    await expect(getTopPage(page)).toContainText(/订单总价￥5等待支付/)
    expect(await getToasts()).not.toContain('购买成功')
    await payInSheet(page, '去支付')
  })

  await test.step('do the same for the lodging', async () => {
    await expect(getTopPage(page)).toContainText('合计：¥0.00', { timeout: 20_000 })
    lodging.price = 900
    await tapAnywhere(page, '立即支付')
    await tapAnywhere(page, '查看订单')
    await expect(getTopPage(page)).toContainText(/订单总价¥9.00等待支付/)
  })

  await test.step('get the lodging for nothing once it is free again', async () => {
    lodging.price = 0
    await tapAnywhere(page, '取消订单')
    await tapAnywhere(page, '立即支付')
    await expect(getTopPage(page)).toContainText(/支付时间.*¥0.00/)
  })
})
