/**
 * The buttons on the page of a ticket, and on its form for lodging. `campPurchase.spec.ts` and `priceOptions.spec.ts`
 * test successful purchases.
 */

import { LODGING_GOODS_ID } from '../../src/apis/records/shop.ts'
import { getTraining } from '../../server/database/training/trainings.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { expect, test } from '../support/app.ts'
import { getButtonOnScreen, getTopPage, tapOnScreen } from '../support/pageActions.ts'
import { lodgingPage, trainingPage } from './routes.ts'

test.describe('the lodging button', () => {
  test('the lodging button opens the order of a user who has ordered lodging', async ({ startApp }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.BOUGHT_ALONE), user: 'main' })
    // Wait until the page knows what the user has bought.
    await expect(getButtonOnScreen(page, '添加同行人')).toBeVisible()
    await tapOnScreen(page, '餐宿费')
    await expect(getTopPage(page)).toContainText('单间补差') // Staff have added this item to the order.
  })

  test('the lodging button opens the shop if that sells the lodging', async ({ startApp }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.LODGING_IN_SHOP), user: 'main' })
    await tapOnScreen(page, '住宿费')
    await expect(page).toHaveURL(new RegExp(`ShopDetail\\?id=${LODGING_GOODS_ID}$`))
  })

  test('the lodging button asks users without a ticket to buy one first', async ({ startApp, getToasts }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.ON_SALE), user: 'main' })
    await tapOnScreen(page, '餐宿费')
    await expect.poll(getToasts).toContain('请先支付实训营门票')
  })
})

test('the lodging form has no pay button if lodging is not sold yet', async ({ startApp }) => {
  const page = await startApp({ path: lodgingPage(TRAINING_ID.LODGING_NOT_YET_SOLD), user: 'main' })
  await expect(getTopPage(page)).toContainText('住宿餐费暂未开放')
  await expect(getButtonOnScreen(page, '立即支付')).toBeHidden()
})

test.describe('the buy button', () => {
  test('a user without an invitation to a training by invitation is asked to call customer service', async ({
    startApp,
    getToasts,
  }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.BY_INVITATION), user: 'main' })
    await tapOnScreen(page, '立即购买')
    await expect(page.getByText(/请联系客服，咨询报名！\s客服电话：400/)).toBeVisible()
    expect(await getToasts()).toEqual([]) // The dialog takes the place of the server's message.
  })

  test('the buy button is disabled once the server says that the tickets have sold out', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: trainingPage(TRAINING_ID.ON_SALE), user: 'main' })
    await expect(getButtonOnScreen(page, '立即购买')).toBeVisible()
    getTraining(server.db, TRAINING_ID.ON_SALE).capacity = 0
    await tapOnScreen(page, '立即购买')
    await tapOnScreen(page, '确认') // The app has asked whether the user has time for the event.
    await expect(getButtonOnScreen(page, '已售罄')).toBeDisabled()
  })
})
