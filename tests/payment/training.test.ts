import { beforeEach, describe, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { TRAIN_TYPE } from '@/apis/records/training'
import App from '@/app/App.vue'
import { getCurrentPath, getOpenPages, relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { finishTrainingPayment, getTicketQueryType, prepareTicketPayment } from '@/services/training'
import { advanceTime } from '../support/clock'

/** What the server says about the payment, the ticket and the lodging. */
const server = vi.hoisted(() => ({
  /** The responses to `orderPayQuery`, in this order. The last one is repeated. */
  paymentStatuses: [] as Array<'SUCCESS' | 'NOTPAY'>,
  ticketStatus: {} as { hasPaidTicket?: boolean },
  lodgingOrder: {} as object,
}))
vi.mock('@/apis/payment', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  orderPayQuery: async () => {
    const { paymentStatuses } = server
    return paymentStatuses.length > 1 ? paymentStatuses.shift() : paymentStatuses[0]
  },
}))
vi.mock('@/apis/training', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  getTrainingTicketUserStatus: async () => server.ticketStatus,
  getTrainAccMealOrderDetail: async () => server.lodgingOrder,
}))

const HOME_PAGE = 'pages/index/Index'
const TICKET_ID = 8
const ORDER_NO = 'T1'
/**
 * After the payment for a ticket, the user can also book lodging on this page. AI trainings have a page of their own.
 */
const LODGING_URL = `/pages/profile/accMealOrder/AccMealOrder?ticketId=${TICKET_ID}`

/** The app asks the server for the result at these intervals, and gives up after `MAX_ATTEMPTS`. */
const POLL_INTERVAL_MS = 600
const MAX_ATTEMPTS = 8

setPageLoader(async () => ({ default: defineComponent(() => () => h('p')) }))
createApp(App).mount(document.body.appendChild(document.createElement('div')))

beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  Object.assign(server, {
    paymentStatuses: ['SUCCESS'],
    ticketStatus: { hasPaidTicket: true },
    lodgingOrder: {},
  })
  feedback.toast = undefined
  await relaunch(HOME_PAGE)
})

test('the page for lodging opens once the ticket is paid', async () => {
  server.paymentStatuses = ['NOTPAY', 'NOTPAY', 'SUCCESS']
  const payment = prepareTicketPayment(
    { trainType: TRAIN_TYPE.AI, paymentBusinessType: QUERY_TYPE.AI_TRAINING, hasAccMealConfig: true },
    TICKET_ID,
    { orderCode: ORDER_NO, orderId: 3, payType: PAY_METHOD.WECHAT },
  )!
  const finished = finishTrainingPayment(payment)
  await advanceTime(POLL_INTERVAL_MS - 1)
  expect(getCurrentPath()).toBe(HOME_PAGE)

  await advanceTime(POLL_INTERVAL_MS + 100)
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
    // The server has the money, but it has booked neither the ticket nor the lodging. The status is that of an earlier
    // booking.
    server.ticketStatus = {}
    server.lodgingOrder = { orderStatus: 1, unpaidOrderInfo: { orderCode: ORDER_NO } }
    const finished = finishTrainingPayment(payment)
    await advanceTime(MAX_ATTEMPTS * POLL_INTERVAL_MS)
    expect(await finished).toBe(false)
    expect(getCurrentPath()).toBe(statusPage)
    expect(feedback.toast?.text).toBe('支付结果确认中，请稍后在报名详情继续')
    expect(feedback.loadingOverlays).toEqual([])
  },
)

test('a free ticket counts as bought only once the server has booked it', async () => {
  server.ticketStatus = {}
  const finished = finishTrainingPayment({ ticketId: TICKET_ID, nextUrl: LODGING_URL, free: true })
  await advanceTime(POLL_INTERVAL_MS + 100)
  expect(feedback.toast?.text).not.toBe('购买成功')

  server.ticketStatus = { hasPaidTicket: true }
  await advanceTime(POLL_INTERVAL_MS)
  expect(await finished).toBe(true)
  expect(feedback.toast?.text).toBe('购买成功')
})

test('a user who has opened another page stays there', async () => {
  server.paymentStatuses = ['NOTPAY', 'SUCCESS']
  const finished = finishTrainingPayment({ ticketId: TICKET_ID, orderCode: ORDER_NO, nextUrl: LODGING_URL })
  await relaunch('pages/mine/mine')
  await advanceTime(POLL_INTERVAL_MS)
  expect(await finished).toBe(true)
  expect(getCurrentPath()).toBe('pages/mine/mine')
})

describe("a ticket's query type", () => {
  test('depends on the type of the training if the ticket contains no query type', () => {
    expect(getTicketQueryType({ trainType: String(TRAIN_TYPE.SUMMIT) })).toBe(QUERY_TYPE.SUMMIT)
  })

  test('comes from the ticket itself if the ticket contains one', () => {
    const UNKNOWN_QUERY_TYPE = 30
    const summitTicket = { trainType: TRAIN_TYPE.SUMMIT, paymentBusinessType: UNKNOWN_QUERY_TYPE }
    const aiTicket = { trainType: TRAIN_TYPE.AI, paymentBusinessType: String(QUERY_TYPE.AI_TRAINING) }
    expect(getTicketQueryType(summitTicket)).toBe(UNKNOWN_QUERY_TYPE)
    expect(getTicketQueryType(aiTicket)).toBe(QUERY_TYPE.AI_TRAINING)
  })

  test('must be that of AI trainings if the ticket is for one', () => {
    const ticket = { trainType: TRAIN_TYPE.AI, paymentBusinessType: QUERY_TYPE.CAMP }
    expect(() => getTicketQueryType(ticket)).toThrow('AI短视频支付业务配置缺失或不一致')
  })

  test('cannot be determined for an unknown type of training', () => {
    const UNKNOWN_TRAIN_TYPE = 8
    expect(() => getTicketQueryType({ trainType: UNKNOWN_TRAIN_TYPE })).toThrow('无法确认门票支付类型，请重新加载')
  })
})
