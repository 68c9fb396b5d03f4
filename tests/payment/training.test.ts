/**
 * After the payment for a training or its lodging, the app waits until the server has booked it, and then opens the
 * next page.
 */

import { beforeEach, expect, test } from 'vitest'
import { TRAIN_TYPE } from '@/apis/records/training'
import { getCurrentPath, getOpenPages, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { finishTrainingPayment, prepareTicketPayment } from '@/services/training'
import { advanceTime } from '../support/clock'
import { server } from './fakeServer'
import { HOME_PAGE, setUpApp } from './realPages'

const TICKET_ID = 8
const ORDER_NO = 'T1'

/**
 * After the payment for a ticket, the user can also book lodging on this page. AI trainings have a page of their own.
 */
const LODGING_URL = `/pages/profile/accMealOrder/AccMealOrder?ticketId=${TICKET_ID}`

/** The app asks the server for the result at these intervals, and gives up after `MAX_ATTEMPTS`. */
const POLL_INTERVAL_MS = 600
const MAX_ATTEMPTS = 8

/** Waits until the app has asked once more, and has opened the next page. */
const waitForNextPoll = () => advanceTime(POLL_INTERVAL_MS + 100)

setUpApp()
beforeEach(() => {
  server.responses = { orderPayQuery: 'SUCCESS', getTrainingTicketUserStatus: { hasPaidTicket: true } }
})

test('the page for lodging opens once the ticket is paid', async () => {
  server.responses.orderPayQuery = 'NOTPAY'
  const payment = prepareTicketPayment(
    { trainType: TRAIN_TYPE.AI, paymentBusinessType: QUERY_TYPE.AI_TRAINING, hasAccMealConfig: true },
    TICKET_ID,
    { orderCode: ORDER_NO, orderId: 3, payType: PAY_METHOD.WECHAT },
  )!
  const finished = finishTrainingPayment(payment)
  await waitForNextPoll()
  expect(getCurrentPath()).toBe(HOME_PAGE)

  server.responses.orderPayQuery = 'SUCCESS'
  await waitForNextPoll()
  expect(await finished).toBe(true)
  expect(getCurrentPath()).toBe('pages/profile/aiShortVideo/AccMealOrder')
  expect(getOpenPages()[0].query).toEqual({ ticketId: String(TICKET_ID) })
  expect(storage.get('trainingPaymentContext')).toBeUndefined()
})

test.each([
  {
    product: 'a ticket',
    payment: { ticketId: TICKET_ID, orderCode: ORDER_NO, nextUrl: LODGING_URL },
    statusPage: 'pages/profile/landingTraining/LandingTraining',
  },
  {
    product: 'lodging',
    payment: {
      ticketId: TICKET_ID,
      orderCode: ORDER_NO,
      lodging: true,
      nextUrl: `/pages/profile/accMealOrder/AccMealOrderDetail?ticketId=${TICKET_ID}`,
    },
    statusPage: 'pages/profile/accMealOrder/AccMealOrderDetail',
  },
])(
  'if the server does not book $product in time, the page with the state of the order opens',
  async ({ payment, statusPage }) => {
    // The server has the money, but it has booked neither the ticket nor the lodging. The `orderStatus` 1 (paid)
    // belongs to an earlier booking, and `unpaidOrderInfo` to this one.
    server.responses.getTrainingTicketUserStatus = {}
    server.responses.getTrainAccMealOrderDetail = { orderStatus: 1, unpaidOrderInfo: { orderCode: ORDER_NO } }
    const finished = finishTrainingPayment(payment)
    await advanceTime(MAX_ATTEMPTS * POLL_INTERVAL_MS)
    expect(await finished).toBe(false)
    expect(getCurrentPath()).toBe(statusPage)
    expect(feedback.toast?.text).toBe('支付结果确认中，请稍后在报名详情继续')
    expect(feedback.loadingOverlays).toEqual([])
  },
)

test('a free ticket counts as bought only once the server has booked it', async () => {
  server.responses.getTrainingTicketUserStatus = {}
  const finished = finishTrainingPayment({ ticketId: TICKET_ID, nextUrl: LODGING_URL, free: true })
  await waitForNextPoll()
  expect(feedback.toast?.text).not.toBe('购买成功')

  server.responses.getTrainingTicketUserStatus = { hasPaidTicket: true }
  await waitForNextPoll()
  expect(await finished).toBe(true)
  expect(feedback.toast?.text).toBe('购买成功')
})

test('a user who has opened another page stays there', async () => {
  server.responses.orderPayQuery = 'NOTPAY'
  const finished = finishTrainingPayment({ ticketId: TICKET_ID, orderCode: ORDER_NO, nextUrl: LODGING_URL })
  await relaunch('pages/mine/mine')
  server.responses.orderPayQuery = 'SUCCESS'
  await waitForNextPoll()
  expect(await finished).toBe(true)
  expect(getCurrentPath()).toBe('pages/mine/mine')
})
