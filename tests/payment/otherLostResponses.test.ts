import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { INTRO_STATUS } from '@/apis/records/tickets'
import { REFUND_STATUS } from '@/apis/records/electronicTickets'
import { useRefund } from '@/pages/profile/ticketForm/useRefund'
import { useRetrainTicket } from '@/pages/profile/ticketSignUp/useRetrainTicket'
import { useFishGift } from '@/pages/zarvic/record/useFishGift'
import { feedback } from '@/platform/feedback'
import { countRequests, LOST, openPageWith, REJECTION, server, startEachTestAnew } from './sellers'

/**
 * Gifts, refunds and exchanges whose response is lost. They don't use `usePurchase`, which protects purchases, so each of
 * them has a protection of its own against being repeated.
 */

startEachTestAnew()

test.each([
  { situation: 'is not repeated if the quota is lower afterwards', quotaAfterwards: 2, gifts: 1 },
  { situation: 'is repeated if the quota is the same afterwards', quotaAfterwards: 3, gifts: 2 },
])('a gift of a fish $situation', async ({ quotaAfterwards, gifts }) => {
  const thread = { fishCount: ref(0), list: { reload() {} } }
  const actions = {
    runSheetAction: (action: () => Promise<unknown>) => action().catch(() => {}),
    assertCanParticipate() {},
    showError() {},
    sheet: ref(),
    sheetError: ref(''),
  }
  const props = { model: { myStudentId: 1, authorStudentId: 2 }, keys: {} }
  const gift = await openPageWith(() => useFishGift(props as never, thread as never, actions as never))
  // `fishUsable` is the quota: how many fish the user may still give away.
  server.responses = { myFishConcern: { fishBalance: 9, fishUsable: 3 }, sendFish: LOST }
  await gift.openFishSheet()
  await gift.sendFish()

  server.responses = { myFishConcern: { fishBalance: 9, fishUsable: quotaAfterwards }, sendFish: { flag: true } }
  await gift.sendFish()
  expect(countRequests('sendFish')).toBe(gifts)
  expect(thread.fishCount.value).toBe(1)
  expect(actions.sheet.value).toBeUndefined()
})

test('an application for a refund succeeds if the first one has arrived and the second is rejected', async () => {
  const createTicket = (refundStatus: number) => ({
    currentTicket: { receive: true },
    ticketInfo: { id: 1, refundStatus },
  })
  server.responses = { electronicTicketDetail: createTicket(REFUND_STATUS.NONE), refundTicket: LOST }
  const { reason, submit, status } = await openPageWith(() => useRefund('5'))
  reason.value = '有事'
  await submit()

  server.responses = { electronicTicketDetail: createTicket(REFUND_STATUS.APPLIED), refundTicket: REJECTION }
  await submit()
  expect(status.value).toBe('accepted')
})

test('a presale ticket is not exchanged again if the first exchange has arrived', async () => {
  const EXCHANGE = 6 // The `payType` in the route with which the user exchanges a presale ticket.
  server.responses = { signUpForFree: LOST, IntroducePage: LOST }
  const { signUp } = await openPageWith(useRetrainTicket, { activityId: 1, payType: EXCHANGE })
  await signUp()

  server.responses = { signUpForFree: { state: 0 }, IntroducePage: { type: INTRO_STATUS.SIGNED_UP } }
  void signUp()
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('您已报名'))
  expect(countRequests('signUpForFree')).toBe(1)
})
