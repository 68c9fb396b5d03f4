import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { getCurrentRoute, getOpenPages, relaunch } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import App from '@/app/App.vue'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { finishTrainingPayment, storeTicketOrder, getTicketQueryType } from '@/services/training'

const asked = vi.hoisted(() => ({ paid: [] as unknown[], ticket: {} as unknown, lodging: {} as unknown }))
vi.mock('@/apis/payment', async (original) => ({
  ...(await original<object>()),
  orderPayQuery: vi.fn(async () => (asked.paid.length > 1 ? asked.paid.shift() : asked.paid[0])),
}))
vi.mock('@/apis/study', async (original) => ({
  ...(await original<object>()),
  getTrainingTicketUserStatus: vi.fn(async () => asked.ticket),
  getTrainAccMealOrderDetail: vi.fn(async () => asked.lodging),
}))

setPageLoader(async () => ({ default: defineComponent(() => () => h('p')) }))
createApp(App).mount(document.body.appendChild(document.createElement('div')))

const order = { orderCode: 'T1', orderId: 3, payType: 1 } as const
beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  Object.assign(asked, { paid: ['SUCCESS'], ticket: { hasPaidTicket: true }, lodging: {} })
  await relaunch('pages/index/Index')
})

test('a ticket goes on to its lodging once the server knows of the money', async () => {
  asked.paid = ['NOTPAY', 'NOTPAY', 'SUCCESS']
  const finishing = finishTrainingPayment(
    storeTicketOrder({ trainType: 7, paymentBusinessType: 22, hasAccMealConfig: true }, 8, order)!,
  )
  await vi.advanceTimersByTimeAsync(599)
  expect(getCurrentRoute()).toBe('pages/index/Index')
  await vi.advanceTimersByTimeAsync(700)
  expect(await finishing).toBe(true)
  expect([getCurrentRoute(), getOpenPages()[0].query, storage.get('trainingPaymentContext')]).toEqual([
    'pages/profile/aiShortVideo/AccMealOrder',
    { ticketId: '8' },
    undefined,
  ])
})

test.each([
  [
    'ticket that never gets paid',
    { ticketId: 8, orderCode: 'T1', nextUrl: '/pages/profile/accMealOrder/AccMealOrder?ticketId=8' },
    'pages/profile/landingTraining/LandingTraining',
  ],
  [
    'lodging whose own order is still open',
    {
      ticketId: 8,
      orderCode: 'T1',
      lodging: true,
      nextUrl: '/pages/profile/accMealOrder/AccMealOrderDetail?ticketId=8',
    },
    'pages/profile/accMealOrder/AccMealOrderDetail',
  ],
])('a %s shows how it stands', async (_, payment, page) => {
  Object.assign(asked, { ticket: {}, lodging: { orderStatus: 1, unpaidOrderInfo: { orderCode: 'T1' } } })
  const finishing = finishTrainingPayment(payment)
  await vi.advanceTimersByTimeAsync(8 * 600)
  expect(await finishing).toBe(false)
  expect([getCurrentRoute(), feedback.toast?.text, feedback.loadingOverlays]).toEqual([
    page,
    '支付结果确认中，请稍后在报名详情继续',
    [],
  ])
})

test('a free ticket with lodging is called bought only once it is', async () => {
  const nextUrl = '/pages/profile/accMealOrder/AccMealOrder?ticketId=8'
  asked.ticket = {}
  const finishing = finishTrainingPayment({ ticketId: 8, nextUrl, free: true })
  await vi.advanceTimersByTimeAsync(700)
  expect(feedback.toast?.text).not.toBe('购买成功')
  asked.ticket = { hasPaidTicket: true }
  await vi.advanceTimersByTimeAsync(600)
  expect([await finishing, feedback.toast?.text]).toEqual([true, '购买成功'])
})

test('a member who has left meanwhile stays where they are', async () => {
  asked.paid = ['NOTPAY', 'SUCCESS']
  const finishing = finishTrainingPayment({
    ticketId: 8,
    nextUrl: '/pages/profile/accMealOrder/AccMealOrder?ticketId=8',
  })
  await relaunch('pages/mine/mine')
  await vi.advanceTimersByTimeAsync(600)
  expect([await finishing, getCurrentRoute()]).toEqual([true, 'pages/mine/mine'])
})

test("the server finds a ticket's payment by its kind, or by the number that the ticket names", () => {
  expect(
    [{ trainType: '5' }, { trainType: 5, paymentBusinessType: 30 }, { trainType: 7, paymentBusinessType: '22' }].map(
      getTicketQueryType,
    ),
  ).toEqual([18, 30, 22])
  expect(() => getTicketQueryType({ trainType: 7, paymentBusinessType: 16 })).toThrow(
    'AI短视频支付业务配置缺失或不一致',
  )
  expect(() => getTicketQueryType({ trainType: 8 })).toThrow('无法确认门票支付类型，请重新加载')
})
