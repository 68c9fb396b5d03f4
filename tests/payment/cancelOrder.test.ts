/** An order must not be canceled while its payment may still arrive. */

import { describe, expect, test } from 'vitest'
import { EXAM_STATE } from '@/apis/records/exams'
import { ORDER_STATE } from '@/apis/records/shop'
import { useUnpaidOrder } from '@/features/exams/registration/useUnpaidOrder'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { interceptBack } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { ensureUnpaid } from '@/services/purchase'
import { getPayments } from '@/services/purchase/payments'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { advanceTime } from '../support/clock'
import { confirmDialogIfOpen, openPageWith, payWithWechat, resetAppBeforeEach } from './composables'
import { countRequests, LOGIN_EXPIRED, NETWORK_FAILURE, server } from './fakeServer'
import { phone } from './simulatedPhone'

// Each test therefore starts with a phone that reports an unknown result for a payment. The last
// test overrides this with its own outcome.
resetAppBeforeEach()

const ORDER_NO = 'N1'
const PRICE = '100.00'

/** The response that the page for an exam's unpaid order loads. */
const UNPAID_EXAM_ORDER = { orderCode: ORDER_NO, orderId: 1, certExamId: 3, price: 100, surplusTime: 900 }

/**
 * The common shape of both kinds of orders, so that the same tests can run for exams and for
 * goods.
 */
interface OrderActions {
  pay(): Promise<unknown>
  cancel(): Promise<unknown>
}

/**
 * Has to run as the setup of a page, as `openPageWith` does it. The order itself comes from the
 * server's response, not from an argument.
 */
function useExamOrder(): OrderActions {
  const { purchase, cancel } = useUnpaidOrder()
  return {
    pay: () => payWithWechat(purchase, PRICE),
    cancel: () => cancel('订单已取消'), // The message after the cancellation.
  }
}

/**
 * Unlike the exam page, this composable gets the order as an argument, and ignores the callbacks
 * about changes.
 */
function useGoodsOrder(): OrderActions {
  const { purchase, runOperation } = useOrderOperations({ onChanged() {}, onOutdated() {} })
  const order = { orderId: 1, orderNo: ORDER_NO, orderState: ORDER_STATE.UNPAID, cash: 100 }
  return {
    async pay() {
      // The operation runs to its end first, and only then does `purchase` start the payment with
      // WeChat.
      await runOperation('pay', order)
      await payWithWechat(purchase, PRICE)
    },
    async cancel() {
      // Awaiting this right away would block the test, because the operation waits for the dialog
      // that is only confirmed below. The clock has to advance first, so that the dialog exists.
      const cancellation = runOperation('cancel', order)
      await advanceTime()
      feedback.dialogs[0].close({ confirmed: true, value: '' }) // The app always asks first.
      await cancellation
    },
  }
}

/** Presses the back key, and confirms in the dialog that this opens. */
async function stopCancellation() {
  interceptBack() // This closes the notice about the unknown result.
  // With the notice gone, this second press reaches the cancellation and opens its dialog. Without
  // an open dialog, the confirmation below does nothing.
  interceptBack()
  confirmDialogIfOpen()
  await advanceTime()
}

describe.each([
  { product: 'an exam', setup: useExamOrder, cancelEndpoint: 'examRegistrationCancelOrder' },
  { product: 'goods', setup: useGoodsOrder, cancelEndpoint: 'cancelOrder' },
] as const)('orders for $product', ({ setup, cancelEndpoint }) => {
  // Leaves the app with one payment whose result is unknown. The tests set `orderPayQuery` only
  // afterwards, so its answer takes effect when the cancellation asks for it.
  async function openAndPay() {
    server.responses = {
      examRegistrationPayDetail: UNPAID_EXAM_ORDER,
      cancelOrder: true, // The order for goods was canceled.
    }
    const order = await openPageWith(setup)
    await order.pay()
    return order
  }

  test('an order that the server has recorded as paid is not canceled', async () => {
    const order = await openAndPay()
    server.responses.orderPayQuery = 'SUCCESS'
    await order.cancel()
    expect(countRequests(cancelEndpoint)).toBe(0)
    // The state changes from 'unknown' to 'confirmed' because the cancellation asked the server
    // first, and that answer also prevented the request to cancel.
    expect(getPayments()[0].state).toBe('confirmed')
  })

  test('an unpaid order is only canceled after the time that the server may need to learn of a payment', async () => {
    const order = await openAndPay()
    server.responses.orderPayQuery = 'NOTPAY'
    // Not awaited, since the cancellation can't finish until the test advances the fake clock.
    void order.cancel()
    // The payment began a moment ago, so the test looks shortly before and after the end of the delay.
    const MARGIN_MS = 2000
    await advanceTime(MAX_SERVER_DELAY_MS - MARGIN_MS)
    expect(countRequests(cancelEndpoint)).toBe(0)
    expect(getPayments()[0].state).toBe('unknown')

    // Together, the two steps reach 2000 ms past the delay: first MAX - 2000, then 4000 more. The
    // exact end isn't tested, as opening the page and paying may already have used some time.
    await advanceTime(2 * MARGIN_MS)
    expect(countRequests(cancelEndpoint)).toBe(1)
    expect(getPayments()[0].state).toBe('unpaid')
  })

  test.each([
    { case: 'leaves the page', stopWaiting: () => openPageWith(() => undefined) },
    { case: 'stops the cancellation', stopWaiting: stopCancellation },
  ])(
    'the loading sign disappears if the user $case before the result of the payment is known',
    async ({ stopWaiting }) => {
      const order = await openAndPay()
      server.responses.orderPayQuery = 'NOTPAY'
      void order.cancel()
      await advanceTime()
      // Checked before the user stops waiting. Otherwise the test would also pass if the sign had
      // never appeared.
      expect(feedback.loadingOverlays).toHaveLength(1)
      await stopWaiting()
      expect(feedback.loadingOverlays).toHaveLength(0)
    },
  )
})

// In both cases, the server no longer has an unpaid order.
test.each([
  { result: 'is canceled', examState: EXAM_STATE.OPEN, message: '订单已取消' },
  {
    result: 'was paid on another phone',
    examState: EXAM_STATE.REGISTERED,
    message: '网络异常，还没有取消成功，请再试一次',
  },
])('if the response to a cancellation is lost, the user learns that the order $result', async (order) => {
  server.responses = {
    examRegistrationPayDetail: UNPAID_EXAM_ORDER,
    examRegistrationCancelOrder: NETWORK_FAILURE,
  }
  const { cancel } = await openPageWith(useExamOrder)
  // Changed only after the page has loaded its unpaid order. From now on the server reports no
  // such order, and `examState` alone decides which message the user sees: OPEN means canceled,
  // REGISTERED means that it was paid.
  server.responses.examRegistrationPayDetail = {}
  server.responses.examRegistrationDetail = { examState: order.examState }
  await cancel()
  expect(feedback.toast?.text).toBe(order.message)
})

test('after an expired login, the app no longer waits for the server to confirm a paid order', async () => {
  // Has to be set before `pay`, since the phone then reports success by itself. The payment
  // becomes 'paid', which is not yet the 'confirmed' that follows from the server's answer.
  phone.automaticOutcome = 'paid'
  const { pay } = await openPageWith(useGoodsOrder)
  await pay()
  expect(getPayments()[0].state).toBe('paid')

  server.responses.orderPayQuery = LOGIN_EXPIRED
  // The clock isn't advanced here, so the rejection must not depend on a further wait. The empty
  // list of overlays then shows that the failure also cleaned up the loading sign.
  await expect(ensureUnpaid(ORDER_NO)).rejects.toMatchObject({ reason: 'loginExpired' })
  expect(feedback.loadingOverlays).toEqual([])
})
