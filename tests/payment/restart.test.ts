/**
 * The app was killed while the user was paying. After its restart, it finds out how the payment has ended. The state
 * "paid" means that WeChat has reported success, and "confirmed" that the server has the money.
 */

import { expect, test } from 'vitest'
import { getCurrentPath, getOpenPages, relaunch } from '@/navigation'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { openPaidProduct } from '@/services/purchase/afterPayment'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { resumePayments } from '@/services/purchase/paymentResults'
import type { Payment } from '@/services/purchase/payments'
import type { PaymentState, PayOutcome } from '@/services/purchase/paymentStates'
import { PERSON_STATUS } from '@/apis/records/trainingOrders'
import {
  getNoticeOutcome,
  HOME_PAGE,
  NETWORK_FAILURE,
  openSellingPageBeforeEach,
  PRODUCT,
  REJECTION,
  SELLING_PAGE,
  SELLING_PAGE_URL,
  server,
  setPaymentStatus,
  type PaymentStatus,
} from './sellingPage'
import { waitForNextPage } from './waits'

openSellingPageBeforeEach()

const STORAGE_KEY = 'money:payments'
const ORDER_NO = 'K1'
const MINUTE = 60_000
const MINUTE_AGO = Date.now() - MINUTE
const HOURS_AGO = Date.now() - 3 * 60 * MINUTE

async function restartWithPayment(changes: Partial<Payment>) {
  const payment: Payment = {
    createdAt: Date.now(),
    orderNo: ORDER_NO,
    purpose: 'course',
    product: PRODUCT,
    method: PAY_METHOD.WECHAT,
    target: SELLING_PAGE_URL,
    pageUrl: SELLING_PAGE_URL,
    state: 'paying',
    ...changes,
  }
  storage.set(STORAGE_KEY, [payment])
  await resumePayments()
}
const getStoredState = () => storage.get<Payment[]>(STORAGE_KEY)![0].state

interface RestartCase {
  title: string
  payment?: Partial<Payment>
  /** What the server responds when the app asks whether the order is paid. */
  serverStatus: PaymentStatus
  /** The outcome in the notice that the user sees. Missing if there is no notice. */
  noticeOutcome?: PayOutcome
  /** The state of the payment after the restart. */
  finalState: PaymentState
}
/** An order that has expired a minute ago. */
const EXPIRED = { createdAt: MINUTE_AGO - MINUTE, expiresAt: MINUTE_AGO }

test.each<RestartCase>([
  { title: 'the server has the money', serverStatus: 'SUCCESS', noticeOutcome: 'paid', finalState: 'confirmed' },
  {
    title: 'the server does not know of the payment yet',
    serverStatus: 'NOTPAY',
    noticeOutcome: 'unknown',
    finalState: 'unknown',
  },
  {
    title: 'the server cannot be asked',
    serverStatus: NETWORK_FAILURE,
    noticeOutcome: 'unknown',
    finalState: 'unknown',
  },
  {
    title: 'the payment began hours ago',
    payment: { createdAt: HOURS_AGO },
    serverStatus: 'NOTPAY',
    finalState: 'unpaid',
  },
  {
    title: 'the payment began hours ago, and the server rejects questions about it',
    payment: { createdAt: HOURS_AGO },
    serverStatus: REJECTION,
    finalState: 'unpaid',
  },
  {
    title: 'the order has expired after the user returned without a result',
    payment: { ...EXPIRED, state: 'unknown', returnedAt: MINUTE_AGO },
    serverStatus: 'NOTPAY',
    finalState: 'unpaid',
  },
  {
    title: 'the order has expired while the user was paying',
    payment: EXPIRED,
    serverStatus: 'NOTPAY',
    noticeOutcome: 'unknown',
    finalState: 'unknown',
  },
  {
    title: 'the order has expired after WeChat reported success',
    payment: { ...EXPIRED, state: 'paid' },
    serverStatus: 'NOTPAY',
    finalState: 'paid',
  },
  {
    title: 'WeChat has reported success for an order that never expires',
    payment: { expiresAt: 0, state: 'paid' },
    serverStatus: 'NOTPAY',
    finalState: 'paid',
  },
  {
    title: 'the user has closed the notice before the restart',
    payment: { state: 'unknown' },
    serverStatus: 'NOTPAY',
    finalState: 'unknown',
  },
  {
    title: 'the payment belongs to another user',
    payment: { userId: 5 },
    serverStatus: 'SUCCESS',
    finalState: 'paying',
  },
])(
  '$title: notice $noticeOutcome, state $finalState',
  async ({ payment = {}, serverStatus, noticeOutcome, finalState }) => {
    await relaunch(HOME_PAGE)
    setPaymentStatus(serverStatus)
    await restartWithPayment(payment)
    expect(getNoticeOutcome()).toBe(noticeOutcome)
    expect(getStoredState()).toBe(finalState)
  },
)

// The records of some products prove a payment, even if the server's list of payments doesn't contain it.

const EXAM_PATH = '/practice/cert/exam/entry/check'
const TRAINING_ORDER_PATH = '/vlmr/web/study/v1.0/getUnpaidOrder'
const CLASS_TICKET_PATH = '/vlmr/study/practice/3.8.400/payTicketDetail'
/** A part of the ticket for the training 81. */
const TICKET_PART = { kind: 'training', id: '81-3' }
const OTHER_ORDER = { orderNum: 'K0', orderStatus: PERSON_STATUS.PAID }

interface ProductRecordCase {
  title: string
  payment: Partial<Payment>
  /** The endpoint that sends the record of the product. */
  path: string
  record: object
  finalState: PaymentState
}
test.each<ProductRecordCase>([
  {
    title: 'an exam that no longer waits for the order confirms the payment',
    payment: { purpose: 'exam' },
    path: EXAM_PATH,
    record: { activityType: 1 }, // It would contain the `orderCode` of an unpaid order.
    finalState: 'confirmed',
  },
  {
    title: 'an exam that still waits for the order confirms nothing',
    payment: { purpose: 'exam' },
    path: EXAM_PATH,
    record: { orderCode: ORDER_NO },
    finalState: 'paid',
  },
  {
    title: 'an exam that still waits for the order confirms nothing, even if the order number is not a string',
    payment: { purpose: 'exam', orderNo: '51' },
    path: EXAM_PATH,
    record: { orderCode: 51 },
    finalState: 'paid',
  },
  {
    title: 'a paid part of a training ticket confirms the payment',
    payment: { purpose: 'ticket', product: TICKET_PART },
    path: TRAINING_ORDER_PATH,
    record: { ...OTHER_ORDER, trainingOrderInfoList: [{ orderNum: ORDER_NO, orderStatus: PERSON_STATUS.PAID }] },
    finalState: 'confirmed',
  },
  {
    title: 'an unpaid part of a training ticket confirms nothing',
    payment: { purpose: 'ticket', product: TICKET_PART },
    path: TRAINING_ORDER_PATH,
    record: { ...OTHER_ORDER, trainingOrderInfoList: [{ orderNum: ORDER_NO, orderStatus: PERSON_STATUS.UNPAID }] },
    finalState: 'paid',
  },
  {
    title: 'the order for another part of the ticket confirms nothing',
    payment: { purpose: 'ticket', product: TICKET_PART },
    path: TRAINING_ORDER_PATH,
    record: OTHER_ORDER,
    finalState: 'paid',
  },
  {
    title: 'the ticket for a class confirms the payment',
    payment: { purpose: 'retrainTicket' },
    path: CLASS_TICKET_PATH,
    record: { title: '复训' },
    finalState: 'confirmed',
  },
  {
    title: 'the ticket for a class confirms nothing if WeChat has not reported success',
    payment: { purpose: 'retrainTicket', state: 'unknown' },
    path: CLASS_TICKET_PATH,
    record: { title: '复训' },
    finalState: 'unknown',
  },
])('without a confirmation by orderPayQuery, $title', async ({ payment, path, record, finalState }) => {
  await relaunch(HOME_PAGE)
  setPaymentStatus('NOTPAY')
  server.responses[path] = record
  await restartWithPayment({ state: 'paid', ...payment })
  expect(getStoredState()).toBe(finalState)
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

test('the selling page reloads to show the result, without a notice, if it is open again', async () => {
  const payingPage = getOpenPages().at(-1)!
  setPaymentStatus('SUCCESS')
  await restartWithPayment({})
  await waitForNextPage()
  expect(findUnreadNotice()).toBeUndefined()
  expect(payingPage.view.isClosed).toBe(true)
  expect(getCurrentPath(), 'a new copy of the page').toBe(SELLING_PAGE)
})
