import { shallowRef, watch } from 'vue'
import { getPayments, storedPayments, type Payment } from './payments'
import { getOutcome, paymentStates, wasPaid, type PaymentEvent } from './paymentStates'

/** All changes of stored payments. Their states follow the table in `paymentStates.ts`. */

/**
 * The stored version of a payment, with its present state. If the user pays for the same
 * order again, that is the latest attempt.
 */
export const findStoredPayment = ({ createdAt, orderNo }: Payment) =>
  getPayments().find((stored) => stored.createdAt === createdAt || (orderNo !== '' && stored.orderNo === orderNo))

/** Events with which a new payment begins. */
export type StartEvent = 'submitted' | 'cardListOpened' | 'moneyRequested'

/** Stores a payment that begins now. It replaces an earlier attempt to pay for the same order. */
export function startPayment(payment: Payment, event: StartEvent) {
  const started: Payment = { ...payment, state: paymentStates.new.transitions[event]! }
  const earlierAttempt = findStoredPayment(payment)
  if (earlierAttempt) {
    storedPayments.remove(earlierAttempt)
    const earlierMethods = new Set([...(earlierAttempt.earlierMethods ?? []), earlierAttempt.method])
    started.earlierMethods = [...earlierMethods]
  }
  storedPayments.put(started)
}

/** The payment that was paid or confirmed last. */
const lastPaidPayment = shallowRef<Payment>()

/**
 * Returns the payment in its new state. Returns `undefined` if the event changes
 * nothing, or if the user has logged out.
 */
export function applyEvent(payment: Payment, event: PaymentEvent): Payment | undefined {
  const stored = findStoredPayment(payment)
  const state = stored && paymentStates[stored.state].transitions[event]
  if (!state) return undefined
  // An attempt that fails late doesn't end a later attempt to pay for the same order.
  const isEarlierAttempt = stored.createdAt !== payment.createdAt
  if (event === 'unpaid' && isEarlierAttempt) return undefined

  const changed: Payment = { ...stored, state }
  if (event === 'paid' || event === 'unpaid') changed.resultReceivedAt = Date.now()
  if (event === 'returnedWithoutResult' || event === 'otherPurchaseStarted') changed.returnedAt ??= Date.now()
  const isNoticeOutdated = getOutcome(changed) !== getOutcome(stored)
  if (isNoticeOutdated) changed.hasUnreadNotice = false
  storedPayments.put(changed)
  if (wasPaid(changed)) lastPaidPayment.value = changed
  return changed
}

/** Calls `callback` whenever a payment becomes paid or confirmed, which may be after its page was closed. */
export const onPaid = (callback: (payment: Payment) => unknown) =>
  watch(lastPaidPayment, (payment) => {
    if (payment) return callback(payment)
  })

// Notices for the user, which `PaymentNotice.vue` shows above all pages

/** The latest payment about which the user has to be told. */
export const findUnreadNotice = () =>
  getPayments()
    .filter(({ hasUnreadNotice }) => hasUnreadNotice)
    .at(-1)

/** Tells the user the result above all pages, for example because the paying page was closed. */
export const showPaymentNotice = (payment: Payment) => setUnreadNotice(payment, true)
export const dismissPaymentNotice = (payment: Payment) => setUnreadNotice(payment, false)

function setUnreadNotice(payment: Payment, hasUnreadNotice: boolean) {
  const stored = findStoredPayment(payment)
  if (stored) storedPayments.put({ ...stored, hasUnreadNotice })
}
