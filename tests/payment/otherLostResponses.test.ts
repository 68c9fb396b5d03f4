/**
 * Gifts, refunds and exchanges whose response is lost. They don't use `usePurchase`, so each of them has to make sure
 * by itself that the server does nothing twice.
 */

import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { REFUND_STATUS } from '@/apis/records/electronicTickets'
import { useRefund } from '@/pages/profile/ticketForm/useRefund'
import { useRetrainTicket } from '@/pages/profile/ticketSignUp/useRetrainTicket'
import { useFishGift } from '@/pages/zarvic/record/useFishGift'
import { feedback } from '@/platform/feedback'
import { openPageWith, resetAppBeforeEach } from './composables'
import { countRequests, NETWORK_FAILURE, REJECTION, server } from './fakeServer'

resetAppBeforeEach()

/** Opens the sheet in which a student rewards homework with a fish. Nothing else of the page exists. */
async function openFishSheet() {
  const thread = { fishCount: ref(0), list: { reload() {} } }
  const sheet = ref<string>()
  const actions = {
    openSheetIfAllowed: (open: () => Promise<unknown>) => open(),
    assertCanParticipate() {},
    handleError() {},
    openSheet(name: string) {
      sheet.value = name
    },
    closeSheet() {
      sheet.value = undefined
    },
    sheet,
    sheetError: ref(''),
  }
  const props = { model: { myStudentId: 1, authorStudentId: 2 }, keys: {} }
  const gift = await openPageWith(() => useFishGift(props as never, thread as never, actions as never))
  await gift.openFishSheet()
  return { submit: gift.submit, fishCount: thread.fishCount, sheet }
}

/** How many more fish the user can give. The server calls this `fishUsable`. */
const QUOTA = 3
test.each([
  { situation: 'is not sent again if the quota has dropped', quotaAfterwards: QUOTA - 1, requestCount: 1 },
  { situation: 'is sent again if the quota is unchanged', quotaAfterwards: QUOTA, requestCount: 2 },
])('a gift of a fish $situation', async ({ quotaAfterwards, requestCount }) => {
  server.responses = { myFishConcern: { fishBalance: 9, fishUsable: QUOTA }, sendFish: NETWORK_FAILURE }
  const { submit, fishCount, sheet } = await openFishSheet()
  await submit()

  server.responses = { myFishConcern: { fishBalance: 9, fishUsable: quotaAfterwards }, sendFish: { flag: true } }
  await submit()
  expect(countRequests('sendFish')).toBe(requestCount)
  expect(fishCount.value).toBe(1)
  expect(sheet.value).toBeUndefined()
})

test('a repeated application for a refund counts as accepted if the server had received the first one', async () => {
  const TICKET_ID = '5'
  const createTicketResponse = (refundStatus: number) => ({
    currentTicket: { receive: true }, // The user has a ticket.
    ticketInfo: { id: 1, refundStatus },
  })
  server.responses = { electronicTicketDetail: createTicketResponse(REFUND_STATUS.NONE), refundTicket: NETWORK_FAILURE }
  const { reason, submit, status } = await openPageWith(() => useRefund(TICKET_ID))
  reason.value = '有事'
  await submit()

  server.responses = { electronicTicketDetail: createTicketResponse(REFUND_STATUS.APPLIED), refundTicket: REJECTION }
  await submit()
  expect(status.value).toBe('accepted')
})

test('a voucher is not exchanged for a ticket again if the server had received the first request', async () => {
  const EXCHANGE = 6 // With this `payType` in its query, the page exchanges a voucher instead of selling a ticket.
  // The second endpoint says whether the user has signed up.
  server.responses = {
    signUpForFree: NETWORK_FAILURE,
    actualCombatClassOfflineActivityIntroducePage: NETWORK_FAILURE,
  }
  const { signUp } = await openPageWith(useRetrainTicket, { activityId: 1, payType: EXCHANGE })
  await signUp()

  server.responses = {
    signUpForFree: { state: 0 },
    actualCombatClassOfflineActivityIntroducePage: { type: INTRO_STATUS.SIGNED_UP },
  }
  void signUp() // Not awaited, since it waits for the dialog.
  await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('您已报名'))
  expect(countRequests('signUpForFree')).toBe(1)
})
