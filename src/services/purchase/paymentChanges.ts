/** Stores payments and changes their state, as the table in `paymentStates.ts` says. */

import { shallowRef, watch } from 'vue'
import { getPayments, isSamePayment, storedPayments, type Payment } from './payments'
import { getOutcome, paymentStates, wasPaid, type PaymentEvent, type StartEvent } from './paymentStates'

/**
 * Finds the stored version of a payment, with its present state. If the user has tried to pay for the same order again,
 * that is the latest attempt.
 */
export const findStoredPayment = (payment: Payment) =>
  getPayments().find((stored) => {
    const isSameOrder = payment.orderNo !== '' && stored.orderNo === payment.orderNo
    return isSameOrder || isSamePayment(stored, payment)
  })

/** Stores a payment that begins now. It replaces an earlier attempt to pay for the same order. */
export function storeNewPayment(payment: Payment, event: StartEvent) {
  const earlierAttempt = findStoredPayment(payment)
  if (earlierAttempt) storedPayments.remove(earlierAttempt)
  const earlierMethods = earlierAttempt ? getUsedMethods(earlierAttempt) : undefined
  const state = paymentStates.new.transitions[event]!
  storedPayments.put({ ...payment, state, earlierMethods })
}

/**
 * Returns all methods that were tried for an order. The server is asked about each of them, because an earlier attempt
 * may still succeed.
 */
const getUsedMethods = ({ earlierMethods = [], method }: Payment) => [...new Set([...earlierMethods, method])]

/** The payment that was paid or confirmed last. */
const lastPaidPayment = shallowRef<Payment>()

/**
 * Moves a payment to the state that follows from the event, and stores it. Returns the changed payment, or `undefined`
 * if the event changes nothing or the user has logged out.
 */
export function applyEvent(payment: Payment, event: PaymentEvent): Payment | undefined {
  const stored = findStoredPayment(payment)
  if (!stored) return undefined
  // What happens to an earlier attempt to pay for the order doesn't change the latest one, except that the order is
  // paid.
  const isEarlierAttempt = !isSamePayment(stored, payment)
  const isSuccess = event === 'paid' || event === 'confirmed'
  if (isEarlierAttempt && !isSuccess) return undefined
  const nextState = paymentStates[stored.state].transitions[event]
  if (!nextState) return undefined

  const changed: Payment = { ...stored, state: nextState }
  if (event === 'paid' || event === 'unpaid') changed.resultReceivedAt = Date.now()
  if (event === 'noResultYet' || event === 'otherPurchaseStarted') changed.returnedAt ??= Date.now()
  const isNoticeOutdated = getOutcome(changed) !== getOutcome(stored)
  if (isNoticeOutdated) changed.hasUnreadNotice = false
  storedPayments.put(changed)
  if (wasPaid(changed)) lastPaidPayment.value = changed
  return changed
}

/**
 * Calls `callback` when a payment becomes paid or confirmed, which may be after its page was closed. If several
 * payments do so at once, there is only one call, for the last of them. Call this in `setup`: it ends with the
 * component.
 */
export const onPaid = (callback: (payment: Payment) => unknown) =>
  watch(lastPaidPayment, (payment) => {
    if (payment) return callback(payment)
  })
