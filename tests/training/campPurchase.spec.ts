/** The purchase of a camp. `changedPrices.spec.ts` tests what happens if a price changes meanwhile. */

import type { Page } from '@playwright/test'
import { PARTICIPANT_MODE } from '../../src/apis/records/trainingOrders.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { MEAL_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { trackNewOrders } from '../payment/serverState.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { WITHOUT_HOME_POPUP } from '../support/homePopups.ts'
import {
  getButtonOnScreen,
  getSentFields,
  getTopPage,
  payInSheet,
  tapOnScreen,
  tapBack,
} from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { NEW_BUYER, NEW_COMPANION } from './newPeople.ts'
import { signUpPage } from './routes.ts'
import { CONFIRMATION_TIMEOUT_MS, fillBuyer, fillCompanion } from './signUpForm.ts'

test.use(WITHOUT_ANIMATIONS)

/** The training that the user buys, `TRAINING_ID.ON_SALE`, has this picture in the banner of the home tab. */
const BANNER_PICTURE = 'banner/camp-1'
const TICKET_NO_PREFIX = `VL${TRAINING_ID.ON_SALE}-`

// This is one test, because each step needs what the user has done before.
test('a user buys a camp and its lodging for two people, after they have canceled the first payment', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const getNewOrders = trackNewOrders(server.db)
  const buyer = getSeedUser(server.db, 'newcomer')
  const page = await startApp({ path: '/pages/index/Index', user: 'newcomer', localStorage: WITHOUT_HOME_POPUP })

  await test.step('open the sign-up form from a banner', async () => {
    // Unlike `click()`, this works while the carousel shows another banner.
    await page.locator(`img[src*="${BANNER_PICTURE}"]`).first().dispatchEvent('click')
    await tapOnScreen(page, '立即购买')
    await expect(page.getByText('请确保活动时间可出席')).toBeVisible()
    await tapOnScreen(page, '确认')
  })

  await test.step('fill in the form, and correct the errors that it reports', async () => {
    await page.getByRole('radio', { name: '两人同行' }).check()
    await tapOnScreen(page, '立即支付')
    await expect(page.getByText('*请输入同行人姓名')).toBeVisible()
    await fillBuyer(page)
    // The app has to trim the name: the order below is expected without the spaces.
    await page.getByPlaceholder('本人真实姓名').fill(` ${NEW_BUYER.name} `)
    // A deliberate mistake: the companion can't have the buyer's phone number.
    await fillCompanion(page, buyer.telephone)
    await tapOnScreen(page, '立即支付')
    await expect.poll(getToasts).toContain('同行人手机号不能与购票人一致')
    await page.getByPlaceholder('同行人手机号').fill('139 0000 0000')
  })

  await test.step('cancel the payment', async () => {
    // The price for two people, followed by their list price, which is crossed out.
    await expect(getTopPage(page)).toContainText(/合计：¥3960\s*¥4760/)
    await payInSheet(page, '立即支付', '取消支付')
    await expect(getTopPage(page)).toContainText('支付失败')
    expect(getSentFields(server, '/trainingGenerateOrder')).toMatchObject([
      {
        ...NEW_BUYER,
        type: String(PARTICIPANT_MODE.BUYER_AND_COMPANION),
        entryScene: 'banner',
        telephone: buyer.telephone,
        colleaguesTelephone: '13900000000',
      },
    ])
  })

  await test.step('pay for the same order, although the server confirms the payment late', async () => {
    await goBackToTicket(page)
    await tapOnScreen(page, '立即购买')
    await tapOnScreen(page, '确认')
    await expect(getTopPage(page)).toContainText(NEW_COMPANION.name)
    await expect(getTopPage(page)).toContainText(/等待支付\d+分\d+秒/)
    const unpaidResponseCount = 2
    server.overrideResponses('/orderPayQuery', { data: 'NOTPAY' }, { count: unpaidResponseCount })
    await payInSheet(page, '去支付')
    // The form for lodging opens once the payment is confirmed.
    await expect(page.getByRole('checkbox', { name: '第一天晚餐' })).toBeVisible({ timeout: CONFIRMATION_TIMEOUT_MS })
    expect(getSentFields(server, '/orderPayQuery').length).toBeGreaterThan(unpaidResponseCount)
  })

  await test.step('order lodging and meals', async () => {
    await page.getByRole('checkbox', { name: '第一天晚餐' }).check()
    await page.getByRole('checkbox', { name: '第一天午餐' }).check()
    // 560 for the room, 58.50 for the dinner, and 45 for the lunch.
    await expect(getTopPage(page)).toContainText('合计：¥663.50')
    await payInSheet(page, '立即支付')
    await expect(getTopPage(page)).toContainText(/支付时间.*¥663\.50/, { timeout: CONFIRMATION_TIMEOUT_MS })
    await expect(getTopPage(page)).toContainText(NEW_BUYER.name)
    const mealIds = `${MEAL_ID.FIRST_DINNER},${MEAL_ID.FIRST_LUNCH}` // In the order in which the user has chosen them.
    expect(getSentFields(server, '/accMeal/order/create')).toMatchObject([{ mealIds }])
  })

  await test.step('see that everything is paid', async () => {
    await tapBack(page)
    await expect(page.getByRole('button', { name: new RegExp(`已购买 \\(${TICKET_NO_PREFIX}`) })).toBeDisabled()
    // These prices are in cents.
    expect(getNewOrders()).toMatchObject([
      { kind: 'training', price: 396_000, state: 'paid' },
      { kind: 'lodging', price: 66_350, state: 'paid' },
    ])
  })

  await test.step('find the ticket in the list of tickets', async () => {
    // Loads the app again in the same browser page, so `page` can still be used.
    await startApp({ path: profilePage('ticketsManage/TicketsManage'), user: 'newcomer' })
    await page.getByRole('tab', { name: '落地训门票' }).click()
    await expect(getTopPage(page)).toContainText(TICKET_NO_PREFIX)
    await tapOnScreen(page, '查看详情')
    await expect(getTopPage(page)).toContainText(NEW_COMPANION.name)
  })
})

test('a rejection that the app does not know shows a general message', async ({ startApp, server, getToasts }) => {
  const UNKNOWN_ERROR = 9 // Not one of `IDENTITY_ERROR`.
  const page = await startApp({ path: signUpPage(TRAINING_ID.FREE_CAMP), user: 'main' })
  await expect(getTopPage(page)).toContainText('合计：¥0')
  server.overrideNextResponse('trainingGenerateOrder', { data: { type: UNKNOWN_ERROR } })
  await tapOnScreen(page, '立即支付')
  await expect.poll(getToasts).toContain('暂时无法报名，请联系客服')
})

/** Waits for the user's status, because the buy button depends on it. */
async function goBackToTicket(page: Page) {
  const statusResponse = page.waitForResponse(/getTrainingTicketUserStatus/)
  await tapBack(page)
  await statusResponse
  await expect(getButtonOnScreen(page, '立即购买')).toBeVisible()
}
