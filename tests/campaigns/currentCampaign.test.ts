/** The app reports finished tasks to the current campaign. */

import { expect, test, vi } from 'vitest'
import * as api from '@/apis/campaigns'
import { LOTTERY } from '@/features/campaigns/drawKinds'
import { useCampaign } from '@/features/campaigns/useCampaign'
import {
  clearCurrentCampaign,
  finishNewDaysFun as reportTaskCode,
  getCurrentCampaignId,
  NewDaysTaskType,
  setCurrentCampaign,
} from '@/services/campaign'
import { startSession } from '@/store/session'
import { fakeFetch } from '../support/fakeFetch'
import { returnToPage, runInPage } from '../support/runInPage'

vi.mock('@/apis/campaigns')

test('a campaign is the current one again when the user returns to its page from another campaign', async () => {
  vi.mocked(api.getLotteryActivityDetail).mockResolvedValue({})
  await runInPage(() => useCampaign(LOTTERY, api.getLotteryActivityDetail, () => {}), { query: { activityId: '1' } })
  expect(getCurrentCampaignId()).toBe('1')

  // Stands for a visit to another campaign, which overwrites the stored id. Coming back has to
  // restore '1' without the page being set up again.
  setCurrentCampaign('2')
  returnToPage()
  expect(getCurrentCampaignId()).toBe('1')
})

test('a task that could not be reported causes no error', async () => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  // The test before ends with campaign '1' as the current one. Without this line, `activityId`
  // could be '1' instead of empty.
  clearCurrentCampaign()
  const requests = fakeFetch({}) // All requests fail.
  // A rejected promise would fail the test here, so this line proves that the error is swallowed.
  expect(await reportTaskCode(NewDaysTaskType.share)).toBeUndefined()
  // The body is form-encoded, so every value comes back as a string, and the task type is compared
  // as one.
  const fields = Object.fromEntries(new URLSearchParams(requests[0].body))
  expect(fields).toMatchObject({ activityId: '', taskType: String(NewDaysTaskType.share) })
})
