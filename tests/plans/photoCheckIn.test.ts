/** The page for a check-in with photos, after the response to an earlier check-in was lost. */

import { expect, test, vi } from 'vitest'
import * as api from '@/apis/plans'
import { PLAN_TYPE } from '@/apis/records/plans'
import TargetClick from '@/pages/home/targetClick/TargetClick.vue'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { createAttemptStore } from '@/services/attempts'
import { today } from '@/store/today'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/plans')
const { getPlanDetails, getUserPlanLog } = vi.mocked(api)

const PLAN_ID = 2
const TEXT = '跳绳三百个'
const DAY_MS = 24 * 3_600_000
const getTextField = () => document.querySelector('textarea')!

/** Stores on the phone that the user sent a check-in yesterday, and that the app hasn't received a response. */
function storeUnconfirmedCheckIn() {
  // The draft of the user with the id 1, whom `runInPage` logs in.
  storage.set(`unsent:1:checkIn:${PLAN_ID}`, { value: TEXT, serverVersion: '' })
  createAttemptStore(`checkIn:${PLAN_ID}`).set({
    // The attachments are the paths of the photos, and whether the check-in is posted to the circle.
    content: { text: TEXT, attachments: [['blob:1'], false] },
    snapshot: [], // The ids of the check-ins that the server had before.
    sentAt: Date.now() - DAY_MS,
  })
}

test("yesterday's unconfirmed check-in is found on the server, and its text disappears from the form", async () => {
  getPlanDetails.mockResolvedValue({ type: PLAN_TYPE.PERSONAL })
  getUserPlanLog.mockImplementation(async (fields) => {
    const isBeforeToday = Number(fields?.dataTime) < today.value
    return isBeforeToday ? [{ id: 5, content: TEXT, imageList: ['1.png'] }] : []
  })
  // This stores the check-in right before the component is created.
  await runInPage(storeUnconfirmedCheckIn, { component: TargetClick, query: { planId: PLAN_ID } })
  expect(getTextField().value).toBe(TEXT)
  await vi.waitFor(() => expect(feedback.toast?.text).toBe('上一次已经打卡成功')) // "Your last check-in was successful"
  expect(getTextField().value).toBe('')
})
