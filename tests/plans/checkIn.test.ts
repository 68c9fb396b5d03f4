/** Checking in with one tap, when the day changes or the plan is deleted in the meantime. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import * as api from '@/apis/plans'
import { PLAN_BUTTON } from '@/apis/records/plans'
import { useCheckIn } from '@/features/plans/useCheckIn'
import { today } from '@/store/today'
import { reopenAppAt } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/plans')
const { submitPlan, getUserPlanLog } = vi.mocked(api)

const BEFORE_MIDNIGHT = new Date(2025, 4, 6, 23, 59)
const NEXT_MORNING = new Date(2025, 4, 7, 7)
const PLAN_ID = 4
const DUE_PLAN = { planButtonState: PLAN_BUTTON.DUE }
const RESPONSE_LOST = new RequestError('', 'responseLost')

beforeEach(() => {
  vi.resetAllMocks()
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => {
  vi.useRealTimers()
})

async function openPage() {
  const onCheckedIn = vi.fn()
  const reload = vi.fn()
  const checkInToPlan = await runInPage(() => useCheckIn({ onCheckedIn, reload }))
  return { checkIn: () => checkInToPlan(PLAN_ID, DUE_PLAN), onCheckedIn, reload }
}

test('a check-in whose response arrives after midnight does not count for the new day', async () => {
  await reopenAppAt(BEFORE_MIDNIGHT)
  const { checkIn, onCheckedIn, reload } = await openPage()
  submitPlan.mockImplementationOnce(async () => {
    await reopenAppAt(NEXT_MORNING)
    return { state: true }
  })
  await checkIn()
  expect(onCheckedIn).not.toHaveBeenCalled()
  expect(reload, 'the page shows the plan of the new day').toHaveBeenCalledOnce()
})

test("an unconfirmed check-in from yesterday doesn't keep the user from checking in today", async () => {
  await reopenAppAt(BEFORE_MIDNIGHT)
  const { checkIn, onCheckedIn } = await openPage()
  const firstDay = today.value
  submitPlan.mockRejectedValueOnce(RESPONSE_LOST)
  // The app looks in the log whether the check-in has arrived, but this request fails too.
  getUserPlanLog.mockRejectedValue(RESPONSE_LOST)
  await checkIn()

  await reopenAppAt(NEXT_MORNING)
  const checkInsOfFirstDay = [{ id: 1 }]
  getUserPlanLog.mockImplementation(async (fields) => (fields?.dataTime === firstDay ? checkInsOfFirstDay : []))
  submitPlan.mockResolvedValueOnce({ state: true })
  await checkIn()
  expect(submitPlan, 'once on each day').toHaveBeenCalledTimes(2)
  expect(onCheckedIn).toHaveBeenCalledExactlyOnceWith(PLAN_ID)
})

test('if the plan has been deleted, the page loads its data again', async () => {
  const { checkIn, reload } = await openPage()
  // The server sends the same code for deleted plans and for expired goals. Whenever the app receives this code, it shows
  // the message and opens the home page, so the error has the reason 'redirected'.
  submitPlan.mockRejectedValueOnce(new RequestError('', 'redirected', { code: RESPONSE_CODE.GOAL_EXPIRED }))
  await checkIn()
  expect(reload).toHaveBeenCalledOnce()
})
