/** The requests with which the app gets an entry ticket for a release event. */

import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import * as releaseEventApi from '@/apis/releaseEvent'
import { RELEASE_EVENT_STAGE } from '@/pages/home/releaseEvent/flow'
import { useReleaseEvent } from '@/pages/home/releaseEvent/useReleaseEvent'
import { feedback } from '@/platform/feedback'
import { runInPage } from '../support/runInPage'

// Without a factory, Vitest replaces each function of this module with a mock that returns
// undefined until a test gives it a result.
vi.mock('@/apis/releaseEvent')
const api = vi.mocked(releaseEventApi)

const PROFILE = { displayName: '林小鹿', avatarUrl: '/me.png' }

test('if the entry cannot be loaded after the ticket was issued, the next attempt issues no second ticket', async () => {
  // The entry as it is before a ticket exists: it has no `ticketNo`.
  api.getReleaseEventEntry.mockResolvedValue({ questions: [] })
  const showTicketPicture = vi.fn()
  const { ticketProfile, stage } = await runInPage(() => useReleaseEvent(showTicketPicture), {
    query: { activityId: '41', shareCode: 'spring' },
  })
  ticketProfile.profile.value = PROFILE

  // Loads of the entry change only once the ticket is issued: the next one fails, later ones
  // return ticket 7. The single rejection is used up before the lasting result.
  api.issueReleaseEventTicket.mockImplementation(async () => {
    api.getReleaseEventEntry.mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
    api.getReleaseEventEntry.mockResolvedValue({ questions: [], ...PROFILE, ticketNo: 7 })
  })
  await ticketProfile.saveProfile()
  expect(feedback.toast?.text).toBe('入场券资料已保存，但入场券加载失败，请重试')

  await ticketProfile.saveProfile()
  // The count covers both saves, so the second save must have found the issued ticket by loading
  // the entry again.
  expect(api.issueReleaseEventTicket).toHaveBeenCalledTimes(1)
  expect(api.remakeReleaseEventTicket).not.toHaveBeenCalled()
  expect(stage.value).toBe(RELEASE_EVENT_STAGE.TICKET)
  expect(showTicketPicture).toHaveBeenCalledTimes(1)
})
