/** The page on which a salesperson signs up students for activities, and postpones their tickets. */

import { expect, test } from 'vitest'
import { STUDENT_TICKET_STATUS } from '@/apis/records/studentOrders'
import { useStudent } from '@/pages/profile/studentList/useStudent'
import { useTicketChanges } from '@/pages/profile/studentList/useTicketChanges'
import { feedback, MESSAGE_READING_MS } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

const TICKET_ID = 5
const ACTIVITY = { activityId: 3, activityName: '杭州站' }
/**
 * The first answer to `studentDetail` in the test has no `ticketStatus`. This one shows the app
 * that the sign-up has arrived.
 */
const SIGNED_UP = { ticketList: [{ ticketId: TICKET_ID, ticketStatus: STUDENT_TICKET_STATUS.SIGNED_UP }] }

/**
 * Requests stay open until the test answers them, so the order of the calls below is the order in
 * which the app gets its data.
 */
const { respond, loseResponse, getPendingEndpoints } = holdRequests()

test('after a lost response, no ticket can be changed until the user has read the result and the page shows it', async () => {
  const { signUp, isChanging } = await runInPage(() => useTicketChanges(useStudent()), { query: { orderId: 7 } })
  await respond('studentDetail', { ticketList: [{ ticketId: TICKET_ID }] })
  await respond('signUpActivityList', { activityList: [ACTIVITY] })

  // Not awaited, because the request is only settled by the next line. Awaiting it here would
  // block the test.
  signUp(TICKET_ID, ACTIVITY.activityId)
  await loseResponse('helpOtherSignUp')
  await advanceTime(MESSAGE_READING_MS)
  expect(getPendingEndpoints(), 'the app is still asking whether the sign-up has arrived').toEqual(['studentDetail'])
  expect(isChanging.value).toBe(true)

  // This answers the question whether the sign-up has arrived. The same endpoint is answered again
  // below, when the page loads its data anew, and only after both reloads are changes allowed.
  await respond('studentDetail', SIGNED_UP)
  expect(feedback.toast?.text).toBe('报名成功')
  await advanceTime(MESSAGE_READING_MS)
  expect(isChanging.value).toBe(true)
  await respond('studentDetail', SIGNED_UP)
  await respond('signUpActivityList', { activityList: [ACTIVITY] })
  expect(isChanging.value).toBe(false)
})
