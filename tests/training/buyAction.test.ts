import { beforeEach, describe, expect, test } from 'vitest'
import { BUY_MESSAGE, TRAIN_TYPE } from '@/apis/records/training'
import { useBuyAction } from '@/features/training/detail/useBuyAction'
import { useTicket } from '@/features/training/detail/useTicket'
import { createTicketProduct } from '@/features/training/products'
import { useProject } from '@/features/training/useProject'
import { PAY_METHOD } from '@/services/payCodes'
import { storedPayments } from '@/services/purchase/payments'
import { getUserId } from '@/store/session'
import { countRequests, openPageWith, resetAppBeforeEach, server } from '../payment/sellers'

const TICKET_ID = 8
const OPTION = { id: 2, surplusCount: 1 }

resetAppBeforeEach()
beforeEach(() => {
  server.responses = {
    getTrainingTicketDetail: { trainType: TRAIN_TYPE.CAMP, ticketList: [OPTION] },
    getTrainingTicketUserStatus: { buyMessage: BUY_MESSAGE.BUY },
  }
})

const openTicketPage = () =>
  openPageWith(
    () => {
      const project = useProject('deveruvo', 'detail')
      const ticket = useTicket(project)
      return { ...ticket, ...useBuyAction(project, ticket, () => {}) }
    },
    { id: TICKET_ID },
  )

test('the buy button offers to add a companion as soon as the server knows of the payment for the ticket', async () => {
  await openTicketPage() // Logs the user in.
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
  const page = await openTicketPage()
  expect(page.button.value).toMatchObject({ text: '支付结果确认中', isDisabled: true })

  server.responses.getTrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.ADD_COMPANION, hasPaidTicket: true }
  void page.request.reload()
  await page.request.getLatestData()
  expect(page.button.value).toMatchObject({ action: 'addCompanion' })
})

describe('the choice of a price option', () => {
  test('leads to the sign-up', async () => {
    const page = await openTicketPage()
    await page.onBuyButtonTap()
    expect(page.isOptionSheetOpen.value).toBe(true)
    await page.chooseOption(OPTION)
    expect(countRequests('buyTicketCheck')).toBe(1)
  })

  test('is ignored if the user has bought the ticket on another phone meanwhile', async () => {
    const page = await openTicketPage()
    await page.onBuyButtonTap()
    server.responses.getTrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.ADD_COMPANION, hasPaidTicket: true }
    void page.request.reload()
    await page.chooseOption(OPTION)
    expect(countRequests('buyTicketCheck')).toBe(0)
    expect(page.isOptionSheetOpen.value).toBe(false)
  })
})
