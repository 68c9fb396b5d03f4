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
import type { Payment } from '@/services/purchase/payments'
import type { PaymentState, PayOutcome } from '@/services/purchase/paymentStates'
import { NETWORK_FAILURE, REJECTION, server } from './fakeServer'
import { getNoticeOutcome, HOME_PAGE, openSellingPageBeforeEach, SELLING_PAGE } from './sellingPage'
import { getStoredState, ORDER_NO, restartWithPayment } from './storedPayment'
import { waitForNextPage } from './waits'

// Each test starts with the selling page open. That decides how a result is shown, so tests about
// the notice leave this page first.
openSellingPageBeforeEach()

const MINUTE = 60_000
/**
 * This is computed once, when the file loads, so it lies at least a minute back by the time a test
 * runs.
 */
const MINUTE_AGO = Date.now() - MINUTE
const HOURS_AGO = Date.now() - 3 * 60 * MINUTE

/**
 * The notice and the state are checked separately because one doesn't follow from the other. A
 * payment can stay "unknown" with or without a notice. Fields in `payment` replace those of the
 * stored payment, and a case without it uses the stored payment as it is.
 */
interface RestartCase {
  title: string
  payment?: Partial<Payment>
  /** What the server responds when the app asks whether the order is paid. */
  serverStatus: 'SUCCESS' | 'NOTPAY' | typeof REJECTION | typeof NETWORK_FAILURE
  /** The outcome in the notice that the user sees. */
  noticeOutcome: PayOutcome | 'no notice'
  /** The state of the payment after the restart. */
  finalState: PaymentState
}

/** An order that has expired a minute ago. */
const EXPIRED = { createdAt: MINUTE_AGO - MINUTE, expiresAt: MINUTE_AGO }

// "NOTPAY" makes a payment "unpaid" only if it began hours ago, or if its order has expired and
// the user had returned by then. An expired order alone leaves it "unknown", because the user may
// have paid just before the end. It never takes back a success that WeChat has reported, whether
// or not the order can expire. The payment of another user stays "paying", even though the server
// would answer "SUCCESS".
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
    noticeOutcome: 'no notice',
    finalState: 'unpaid',
  },
  {
    title: 'the payment began hours ago, and the server rejects questions about it',
    payment: { createdAt: HOURS_AGO },
    serverStatus: REJECTION,
    noticeOutcome: 'no notice',
    finalState: 'unpaid',
  },
  {
    title: 'the order has expired after the user returned without a result',
    payment: { ...EXPIRED, state: 'unknown', returnedAt: MINUTE_AGO },
    serverStatus: 'NOTPAY',
    noticeOutcome: 'no notice',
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
    noticeOutcome: 'no notice',
    finalState: 'paid',
  },
  {
    title: 'WeChat has reported success for an order that never expires',
    payment: { expiresAt: 0, state: 'paid' }, // 0 means that the order never expires.
    serverStatus: 'NOTPAY',
    noticeOutcome: 'no notice',
    finalState: 'paid',
  },
  {
    title: 'the user has closed the notice before the restart',
    payment: { state: 'unknown', hasUnreadNotice: false },
    serverStatus: 'NOTPAY',
    noticeOutcome: 'no notice',
    finalState: 'unknown',
  },
  {
    title: 'the payment belongs to another user',
    payment: { userId: 5 },
    serverStatus: 'SUCCESS',
    noticeOutcome: 'no notice',
    finalState: 'paying',
  },
])(
  'if $title, the notice says "$noticeOutcome", and the state is "$finalState"',
  async ({ payment = {}, serverStatus, noticeOutcome, finalState }) => {
    // The selling page must be closed here. If it is open after the restart, it shows the result
    // by reloading, and there is no notice to check.
    await relaunch(HOME_PAGE)
    // The response must be set before the restart, because that is when the app asks about the
    // payment.
    server.responses.orderPayQuery = serverStatus
    await restartWithPayment(payment)
    // Without a notice there is no outcome, so the fallback turns that into the words used in the
    // table and in the titles.
    expect(getNoticeOutcome() ?? 'no notice').toBe(noticeOutcome)
    expect(getStoredState()).toBe(finalState)
  },
)

test('the result page shows the order that the notice was about, not the one that was stored last', async () => {
  await relaunch(HOME_PAGE)
  // The result page reads its order from storage. This leftover value would send it to the wrong
  // order if it weren't overwritten.
  storage.set('payOrderNo', 'a later order')
  server.responses.orderPayQuery = 'SUCCESS'
  await restartWithPayment({ purpose: 'goods', orderId: 4, queryType: QUERY_TYPE.GOODS })
  // The notice carries the order, so the product is opened from it and not from what storage holds
  // at this moment.
  await openPaidProduct(findUnreadNotice()!)
  // All four records must come from the payment in the notice. If one were left over, the result
  // page would ask about a mixture of two orders.
  expect(storage.get('payOrderNo')).toBe(ORDER_NO)
  expect(storage.get('payOrderId')).toBe(4)
  expect(storage.get('payType')).toBe(PAY_METHOD.WECHAT)
  expect(storage.get('queryType')).toBe(QUERY_TYPE.GOODS)
})

test('the selling page reloads to show the result, without a notice, if it is open again', async () => {
  // The page is remembered before the restart, because its new copy has the same path. Only this
  // object can tell the two apart.
  const payingPage = getOpenPages().at(-1)!
  server.responses.orderPayQuery = 'SUCCESS'
  await restartWithPayment({})
  await waitForNextPage()
  expect(findUnreadNotice()).toBeUndefined()
  // The path alone would also be right if nothing had reloaded. The closed view proves that the
  // old page is gone.
  expect(payingPage.view.isClosed).toBe(true)
  expect(getCurrentPath(), 'a new copy of the page').toBe(SELLING_PAGE)
})
