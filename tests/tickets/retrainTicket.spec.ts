/** The older sign-up form, on which users buy a ticket to attend a class again, or exchange a voucher for a ticket. */

import { TICKET_TYPE } from '../../src/apis/records/tickets.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapOnScreen } from '../support/pageActions.ts'
import { openTicketAfterPayment } from './openTicketAfterPayment.ts'
import { oldVoucherPage, retrainPage } from './routes.ts'

const NEXT_ACTIVITY = OFFLINE_ACTIVITY_ID.NEXT

/** The result page must not show the ticket of this earlier order. */
const EARLIER_ORDER = { payOrderNo: 'earlier', payOrderId: 1, payOrderType: 1, payOrderActivityId: 1 }

test('the result page leads to the ticket that the user has bought', async ({ startApp }) => {
  const page = await startApp({ path: retrainPage(NEXT_ACTIVITY), user: 'main', localStorage: EARLIER_ORDER })
  await expect(getTopPage(page)).toContainText('¥600.50')
  await tapOnScreen(page, '立即支付')
  await tapOnScreen(page, '确认支付')
  await openTicketAfterPayment(page)
  await expect(page).toHaveURL(new RegExp(`orderType=${TICKET_TYPE.RETRAIN}&type=2&activityId=${NEXT_ACTIVITY}`))
  await expect(getTopPage(page)).toContainText('杭州站')
})

test('the result page leads to the ticket that the user has got for a voucher', async ({ startApp }) => {
  const path = oldVoucherPage(NEXT_ACTIVITY)
  const page = await startApp({ path, user: 'learner', localStorage: EARLIER_ORDER })
  await expect(getTopPage(page)).toContainText('¥0立即支付')
  await tapOnScreen(page, '立即支付')
  await tapOnScreen(page, '查看门票')
  await expect(page).toHaveURL(new RegExp(`orderType=${TICKET_TYPE.REGULAR}&type=2&activityId=${NEXT_ACTIVITY}`))
  await expect(getTopPage(page)).toContainText('杭州站')
})
