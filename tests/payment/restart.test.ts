import { expect, test } from 'vitest'
import { getCurrentRoute, getOpenPages, relaunch } from '@/navigation'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { openPaidProduct } from '@/services/purchase/afterPayment'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { resumePayments } from '@/services/purchase/paymentResults'
import type { Payment } from '@/services/purchase/payments'
import type { PaymentState, PayOutcome } from '@/services/purchase/paymentStates'
import { advanceTime } from '../support/clock'
import {
  getNoticeOutcome,
  HOME_PAGE,
  NO_NETWORK,
  openSellingPageBeforeEach,
  PAID_ROUTE,
  PRODUCT,
  REJECTION,
  SELLING_PAGE,
  server,
  setPaymentStatus,
} from './sellingPage'

/** The app was killed while the user was paying. After its restart it finds out how the payment has ended. */

openSellingPageBeforeEach()

const STORAGE_KEY = 'money:payments'
const ORDER_NO = 'K1'
const MINUTE = 60_000
const HOUR = 60 * MINUTE

async function restartWithPayment(changes: Partial<Payment>) {
  const payment: Payment = {
    createdAt: Date.now(),
    orderNo: ORDER_NO,
    purpose: 'course',
    product: PRODUCT,
    method: PAY_METHOD.WECHAT,
    target: PAID_ROUTE,
    pageUrl: PAID_ROUTE,
    state: 'paying',
    ...changes,
  }
  storage.set(STORAGE_KEY, [payment])
  await resumePayments()
}
const getStoredState = () => storage.get<Payment[]>(STORAGE_KEY)![0].state

interface Restart {
  title: string
  payment?: Partial<Payment>
  /** What the server responds when the app asks whether the order is paid. */
  serverStatus: Parameters<typeof setPaymentStatus>[0]
  /** The outcome in the notice that the user sees. Missing if there is no notice. */
  notice?: PayOutcome
  /** The state of the payment that is stored in the end. */
  state: PaymentState
}
/** For orders that have expired a minute ago. */
const expiresAt = Date.now() - MINUTE
test.each<Restart>([
  { title: 'the server has the money', serverStatus: 'SUCCESS', notice: 'paid', state: 'confirmed' },
  { title: 'the server does not know of the payment yet', serverStatus: 'NOTPAY', notice: 'unknown', state: 'unknown' },
  { title: 'the server cannot be asked', serverStatus: NO_NETWORK, notice: 'unknown', state: 'unknown' },
  {
    title: 'the payment began hours ago',
    payment: { createdAt: Date.now() - 3 * HOUR },
    serverStatus: 'NOTPAY',
    state: 'unpaid',
  },
  {
    title: 'the payment began hours ago, and the server rejects questions about it',
    payment: { createdAt: Date.now() - 3 * HOUR },
    serverStatus: REJECTION,
    state: 'unpaid',
  },
  {
    title: 'the order has expired after the user returned without a result',
    payment: { expiresAt, state: 'unknown', returnedAt: expiresAt },
    serverStatus: 'NOTPAY',
    state: 'unpaid',
  },
  {
    title: 'the order has expired while the user was paying',
    payment: { expiresAt },
    serverStatus: 'NOTPAY',
    notice: 'unknown',
    state: 'unknown',
  },
  {
    title: 'the order has expired after WeChat reported success',
    payment: { expiresAt, state: 'paid' },
    serverStatus: 'NOTPAY',
    state: 'paid',
  },
  {
    title: 'WeChat has reported success for an order that never expires',
    payment: { expiresAt: 0, state: 'paid' },
    serverStatus: 'NOTPAY',
    state: 'paid',
  },
  {
    title: 'the user has closed the notice before the restart',
    payment: { state: 'unknown' },
    serverStatus: 'NOTPAY',
    state: 'unknown',
  },
  { title: 'another user has paid', payment: { userId: 5 }, serverStatus: 'SUCCESS', state: 'paying' },
])('$title: notice $notice, state $state', async ({ payment = {}, serverStatus, notice, state }) => {
  await relaunch(HOME_PAGE)
  setPaymentStatus(serverStatus)
  await restartWithPayment(payment)
  expect(getNoticeOutcome()).toBe(notice)
  expect(getStoredState()).toBe(state)
})

const EXAM_PATH = '/practice/cert/exam/entry/check'
const TRAINING_ORDER_PATH = '/vlmr/web/study/v1.0/getUnpaidOrder'
const CLASS_TICKET_PATH = '/vlmr/study/practice/3.8.400/payTicketDetail'
const TICKET_PART = { kind: 'training', id: '81-3' }
const UNPAID = 0
const PAID = 1
const OTHER_ORDER = { orderNum: 'K0', orderStatus: 2 }

interface Proof {
  title: string
  payment: Partial<Payment>
  /** The endpoint that sends the record of the product. */
  path: string
  record: object
  state: PaymentState
}
test.each<Proof>([
  {
    title: 'an exam that no longer waits for the order confirms the payment',
    payment: { purpose: 'exam' },
    path: EXAM_PATH,
    record: { activityType: 1 },
    state: 'confirmed',
  },
  {
    title: 'an exam that still waits for the order confirms nothing',
    payment: { purpose: 'exam' },
    path: EXAM_PATH,
    record: { orderCode: ORDER_NO },
    state: 'paid',
  },
  {
    title: 'an exam that still waits for the order confirms nothing, even if the order number is not a string',
    payment: { purpose: 'exam', orderNo: '51' },
    path: EXAM_PATH,
    record: { orderCode: 51 },
    state: 'paid',
  },
  {
    title: 'a paid part of a training ticket confirms the payment',
    payment: { purpose: 'ticket', product: TICKET_PART },
    path: TRAINING_ORDER_PATH,
    record: { ...OTHER_ORDER, trainingOrderInfoList: [{ orderNum: ORDER_NO, orderStatus: PAID }] },
    state: 'confirmed',
  },
  {
    title: 'an unpaid part of a training ticket confirms nothing',
    payment: { purpose: 'ticket', product: TICKET_PART },
    path: TRAINING_ORDER_PATH,
    record: { ...OTHER_ORDER, trainingOrderInfoList: [{ orderNum: ORDER_NO, orderStatus: UNPAID }] },
    state: 'paid',
  },
  {
    title: 'the order for another part of the ticket confirms nothing',
    payment: { purpose: 'ticket', product: TICKET_PART },
    path: TRAINING_ORDER_PATH,
    record: OTHER_ORDER,
    state: 'paid',
  },
  {
    title: 'the ticket for a class confirms the payment',
    payment: { purpose: 'retrainTicket' },
    path: CLASS_TICKET_PATH,
    record: { title: '复训' },
    state: 'confirmed',
  },
  {
    title: 'the ticket for a class confirms nothing if WeChat has not reported success',
    payment: { purpose: 'retrainTicket', state: 'unknown' },
    path: CLASS_TICKET_PATH,
    record: { title: '复训' },
    state: 'unknown',
  },
])('the server finds no payment, but a record of the product: $title', async ({ payment, path, record, state }) => {
  await relaunch(HOME_PAGE)
  setPaymentStatus('NOTPAY')
  server.responses[path] = record
  await restartWithPayment({ state: 'paid', ...payment })
  expect(getStoredState()).toBe(state)
})

test('the result page shows the order that the notice was about, not the one that was stored last', async () => {
  await relaunch(HOME_PAGE)
  storage.set('payOrderNo', 'a later order')
  setPaymentStatus('SUCCESS')
  await restartWithPayment({ purpose: 'goods', orderId: 4, queryType: QUERY_TYPE.GOODS })
  await openPaidProduct(findUnreadNotice()!)
  expect(storage.get('payOrderNo')).toBe(ORDER_NO)
  expect(storage.get('payOrderId')).toBe(4)
  expect(storage.get('payType')).toBe(PAY_METHOD.WECHAT)
  expect(storage.get('queryType')).toBe(QUERY_TYPE.GOODS)
})

test('the page that has paid shows the result itself if it is open again', async () => {
  const payingPage = getOpenPages().at(-1)!
  setPaymentStatus('SUCCESS')
  await restartWithPayment({})
  await advanceTime(1500)
  expect(findUnreadNotice()).toBeUndefined()
  expect(payingPage.view.isClosed).toBe(true)
  expect(getCurrentRoute()).toBe(SELLING_PAGE)
})
