/*
 * Checks that the form shows the server's reason for a rejection, and not a later connection
 * error. The API is mocked: the overview request supplies the student id, and `saveHomework` makes
 * further overview requests fail just before it rejects.
 */
import { expect, test, vi } from 'vitest'
import { createRejection, RequestError } from '@/apis/http'
import * as api from '@/apis/programme'
import { useLegacyReframe } from '@/features/programme/training/useLegacyReframe'
import { usePage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/programme')
const { getZarvicLearningOverview, saveHomework } = vi.mocked(api)

test('the student reads why the older reframe form was rejected, even if the connection is lost afterwards', async () => {
  getZarvicLearningOverview.mockResolvedValue({ studentId: 9 })
  saveHomework.mockImplementationOnce(async () => {
    // Changed only during the submission, because the form needs a working overview request while
    // it loads.
    getZarvicLearningOverview.mockRejectedValue(new RequestError('网络异常', 'responseLost'))
    throw createRejection({ code: 1, msg: '作业已截止' })
  })
  const query = { activityId: 7, contentId: 11, resourceId: 21, scheduleId: 31 }
  const form = await runInPage(() => useLegacyReframe(usePage()), { query })
  await waitForPromises()

  form.answers.value = form.answers.value.map(() => '我听他说完')
  await form.submit()
  expect(feedback.toast?.text).toBe('作业已截止')
})
