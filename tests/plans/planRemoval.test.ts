/** Tests how the app finds out whether the server has deleted a plan after the response was lost. */

import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import * as api from '@/apis/plans'
import { PLAN_TYPE } from '@/apis/records/plans'
import { usePlanRemoval } from '@/features/plans/usePlanRemoval'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

// Replaces the API with mocks in which the deletion fails with a lost response, so that only the
// list of plans can tell whether the plan is gone. A missing list proves nothing, and must not
// count as success.
vi.mock('@/apis/plans')
const { deletePlan, getUserPlanList } = vi.mocked(api)

const PLAN_ID = '4'
const OTHER_PLAN = { planId: 5 }

test.each([
  {
    title: 'reports success if the plan is no longer in the list',
    plans: { personalPlanList: [OTHER_PLAN] },
    isRemoved: true,
  },
  { title: 'does not report success if the server sends no list', plans: undefined, isRemoved: false },
])('after a lost response, the app $title', async ({ plans, isRemoved }) => {
  deletePlan.mockRejectedValueOnce(new RequestError('', 'responseLost'))
  getUserPlanList.mockResolvedValue(plans!)
  const confirmAndRemove = await runInPage(
    () => usePlanRemoval({ type: PLAN_TYPE.PERSONAL, isOwner: () => true, getTemplateId: () => 1 }),
    { query: { planId: PLAN_ID } },
  )
  // This isn't awaited yet, because the removal waits for the dialog that is confirmed below.
  const removal = confirmAndRemove()
  await vi.waitFor(() => expect(feedback.dialogs).toHaveLength(1))
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await removal
  // Comparing with `isRemoved` covers both cases: without a list, any other toast or none is
  // accepted.
  expect(feedback.toast?.text === '删除成功').toBe(isRemoved)
})
