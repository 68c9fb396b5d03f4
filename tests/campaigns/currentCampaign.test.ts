/** The app reports finished tasks to the current campaign. */

import { expect, test, vi } from 'vitest'
import * as api from '@/apis/campaigns'
import { LOTTERY } from '@/features/campaigns/drawKinds'
import { useCampaign } from '@/features/campaigns/useCampaign'
import { getCurrentCampaignId, setCurrentCampaign } from '@/services/campaign'
import { returnToPage, runInPage } from '../support/runInPage'

vi.mock('@/apis/campaigns')

test('a campaign is the current one again when the user returns to its page from another campaign', async () => {
  vi.mocked(api.getLotteryActivityDetail).mockResolvedValue({})
  await runInPage(() => useCampaign(LOTTERY, api.getLotteryActivityDetail, () => {}), { query: { activityId: '1' } })
  expect(getCurrentCampaignId()).toBe('1')

  setCurrentCampaign('2')
  returnToPage()
  expect(getCurrentCampaignId()).toBe('1')
})
