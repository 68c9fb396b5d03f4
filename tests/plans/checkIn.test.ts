import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { PLAN_BUTTON } from '@/apis/records/plans'
import { useCheckIn } from '@/features/plans/useCheckIn'
import { today } from '@/store/today'
import { reopenAppAt } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/activity')
const { submitPlan, getUserPlanLog } = vi.mocked(api)

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => vi.useRealTimers())

const DUE = { planButtonState: PLAN_BUTTON.DUE }
const lost = new RequestError('', 'responseLost')
const night = new Date(2025, 4, 6, 23, 59)
const morning = new Date(2025, 4, 7, 7)

async function plan() {
  await reopenAppAt(night)
  const options = { onSuccess: vi.fn(), reload: vi.fn() }
  return { ...options, checkIn: await runInPage(() => useCheckIn(options)) }
}

test('a check-in that is answered after midnight marks nothing as done today', async () => {
  const { onSuccess, reload, checkIn } = await plan()
  submitPlan.mockImplementationOnce(async () => {
    await reopenAppAt(morning)
    return { state: true }
  })
  await checkIn(4, DUE)
  expect([onSuccess.mock.calls.length, reload.mock.calls.length]).toEqual([0, 1])
})

test('last night’s check-in, still in doubt, is no reason to leave out today’s', async () => {
  const { onSuccess, checkIn } = await plan()
  const lastNight = today.value
  submitPlan.mockRejectedValueOnce(lost)
  getUserPlanLog.mockRejectedValue(lost)
  await checkIn(4, DUE)
  await reopenAppAt(morning)
  getUserPlanLog.mockImplementation(async (fields) => (fields?.dataTime === lastNight ? [{ id: 1 }] : []))
  submitPlan.mockClear()
  await checkIn(4, DUE)
  expect([submitPlan.mock.calls.length, onSuccess.mock.calls]).toEqual([1, [[4]]])
})

test('a plan that was deleted meanwhile leaves the list', async () => {
  const { reload, checkIn } = await plan()
  submitPlan.mockRejectedValueOnce(new RequestError('', 'redirected', { code: RESPONSE_CODE.GOAL_EXPIRED }))
  await checkIn(4, DUE)
  expect(reload).toHaveBeenCalledOnce()
})
