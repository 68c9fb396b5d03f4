/** What a tap on the buy button of a ticket's page does. */

import { beforeEach, describe, expect, test } from 'vitest'
import { BUY_MESSAGE, TRAIN_TYPE } from '@/apis/records/training'
import { useBuyAction } from '@/features/training/detail/useBuyAction'
import { useTicket } from '@/features/training/detail/useTicket'
import { createTicketProduct } from '@/features/training/products'
import { useProject } from '@/features/training/useProject'
import { PAY_METHOD } from '@/services/payCodes'
import { storedPayments } from '@/services/purchase/payments'
import { getUserId } from '@/store/session'
import { openPageWith, resetAppBeforeEach } from '../payment/composables'
import { countRequests, server } from '../payment/fakeServer'

const TICKET_ID = 8
const OPTION = { id: 2, surplusCount: 1 }

resetAppBeforeEach()
beforeEach(() => {
  server.responses = {
    getTrainingTicketDetail: { trainType: TRAIN_TYPE.CAMP, ticketList: [OPTION] },
    getTrainingTicketUserStatus: { buyMessage: BUY_MESSAGE.BUY },
  }
})

/** Logs in a user, and opens the page of the ticket. */
const openTicketPage = () =>
  openPageWith(
    () => {
      const project = useProject('deveruvo', 'detail') // The project of all trainings except the AI courses.
      const ticket = useTicket(project)
      const offerSignUpByPhone = () => {}
      return { ...ticket, ...useBuyAction(project, ticket, offerSignUpByPhone) }
    },
    { id: TICKET_ID },
  )

/** Stores a payment for the ticket by the user who is logged in. The server hasn't confirmed it yet. */
const storeUnconfirmedPayment = () =>
  storedPayments.put({
    createdAt: Date.now(),
    userId: getUserId(),
    state: 'paid',
    purpose: 'ticket',
    product: createTicketProduct(TICKET_ID, { isForCompanion: false }),
    orderNo: 'N1',
    method: PAY_METHOD.WECHAT,
    target: '/',
    pageUrl: '/',
  })

test('the buy button waits until the server has confirmed a payment, and then offers to add a companion', async () => {
  await openTicketPage()
  storeUnconfirmedPayment()
  const page = await openTicketPage()
  expect(page.button.value).toMatchObject({ text: '支付结果确认中', isDisabled: true })

  server.responses.getTrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.ADD_COMPANION, hasPaidTicket: true }
  void page.request.reload()
  // With the new status, the app notices that the payment is confirmed, and loads the data once more. Unlike `reload`,
  // `getLatestData` waits for both requests.
  await page.request.getLatestData()
  expect(page.button.value).toMatchObject({ action: 'addCompanion' })
})

describe('the choice of a price option', () => {
  test('the choice leads to the sign-up', async () => {
    const page = await openTicketPage()
    await page.onBuyButtonTap()
    expect(page.isOptionSheetOpen.value).toBe(true)
    await page.chooseOption(OPTION)
    expect(countRequests('buyTicketCheck')).toBe(1) // The sign-up begins with this request.
  })

  test('the choice is ignored if the user has bought the ticket on another phone meanwhile', async () => {
    const page = await openTicketPage()
    await page.onBuyButtonTap()
    server.responses.getTrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.ADD_COMPANION, hasPaidTicket: true }
    void page.request.reload() // Not awaited, because `chooseOption` has to wait for the new status.
    await page.chooseOption(OPTION)
    expect(countRequests('buyTicketCheck')).toBe(0)
    expect(page.isOptionSheetOpen.value).toBe(false)
  })
})
