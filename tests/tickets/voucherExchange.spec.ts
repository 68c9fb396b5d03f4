/** Tests the exchange of a voucher for a ticket to a class. */

import { INTRO_STATUS, ORDER_ERROR } from '../../src/apis/records/classSignUp.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { expect, test } from '../support/app.ts'
import { tapOnScreen } from '../support/pageActions.ts'
import { classSignUpPage } from './routes.ts'

const EXCHANGE_PAGE = classSignUpPage(OFFLINE_ACTIVITY_ID.NEXT, INTRO_STATUS.EXCHANGE_VOUCHER)

const EXCHANGE_ENDPOINT = 'actualCombatClassFreeConvertibility'
const INTRO_ENDPOINT = 'actualCombatClassOfflineActivityIntroducePage'

test('the user can try again after the server has refused an exchange', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: EXCHANGE_PAGE, user: 'main' })
  // The server reports this error in a successful response.
  server.overrideNextResponse(EXCHANGE_ENDPOINT, { data: { type: ORDER_ERROR.IDENTITY_USED } })
  await tapOnScreen(page, '免费兑换')
  await expect.poll(getToasts).toEqual(['该身份证号已被使用'])

  await tapOnScreen(page, '免费兑换')
  await expect(page).toHaveURL(/CallResult\?state=true&offlineTicket=1/)
  expect(await getToasts()).toContain('报名成功')
})

test('if the response to an exchange is lost, the user sees after a reload that it has worked', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: EXCHANGE_PAGE, user: 'main' })
  server.overrideNextResponse(EXCHANGE_ENDPOINT, { dropResponse: true })
  // After a lost response, the app reads the status in the introduction to find out whether the user has a ticket.
  const restoreIntro = server.overrideResponses(INTRO_ENDPOINT, { dropRequest: true })
  await tapOnScreen(page, '免费兑换')
  await expect.poll(getToasts).toContain('网络异常，暂时不知道是否报名成功，请稍后再试')
  restoreIntro()

  // The server now refuses to send the form, because the user has a ticket. It would do the same for a closed class, so
  // the app has to find out the reason.
  await page.reload()
  await expect(page.getByRole('alertdialog')).toContainText(/您已报名，报名人：陆晓雯，身份证号：\d{6}\*/)
  await tapOnScreen(page, '知道了')
  await expect(page).toHaveURL(/TicketsManage/)
})
