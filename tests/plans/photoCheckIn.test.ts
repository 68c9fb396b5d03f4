import { expect, test, vi } from 'vitest'
import * as api from '@/apis/activity'
import TargetClick from '@/pages/home/targetClick/TargetClick.vue'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { createAttemptStore } from '@/services/attempts'
import { today } from '@/store/today'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/activity')
const { getPlanDetails, getUserPlanLog } = vi.mocked(api)

test('a check-in that arrived unheard before midnight has left its box in the morning', async () => {
  const text = '跳绳三百个'
  getPlanDetails.mockResolvedValue({ type: 1 })
  getUserPlanLog.mockImplementation(async (fields) =>
    Number(fields?.dataTime) < today.value ? [{ id: 5, content: text, imageList: ['1.png'] }] : [],
  )
  await runInPage(
    () => {
      storage.set('unsent:1:checkIn:2', { value: text, serverVersion: '' })
      createAttemptStore('checkIn:2').set({
        content: { text, attachments: [['blob:1'], false] },
        snapshot: [],
        sentAt: Date.now(),
      })
    },
    { component: TargetClick, query: { planId: 2 } },
  )
  expect(document.querySelector('textarea')?.value).toBe(text)
  await vi.waitFor(() => expect(feedback.toast?.text).toBe('上一次已经打卡成功'))
  expect(document.querySelector('textarea')?.value).toBe('')
})
