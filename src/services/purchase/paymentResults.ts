/**
 * Acts on the results of payments. `handleResult` gets a result that is known, `fetchAndHandleResult` finds it out
 * first. As long as the result is open or the server hasn't confirmed it, `pollResult` asks for it again.
 */

import { isHandledByApp } from '@/apis/http'
import type { Page } from '@/navigation'
import { showLoadingOverlay } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { leavePayingPage, reactToFailure, reactToSuccess, updateAppAfterPurchase } from './afterPayment'
import { clearChannelResult, isCashierResultAmbiguous, readChannelResult } from './channelResults'
import { CONFIRMING_RESULT } from './confirmation'
import { fetchResult, waitForResult } from './fetchResult'
import { onNextShow } from './pageTiming'
import { findPayingPage, payingPages } from './payingPages'
import { applyEvent, findStoredPayment } from './paymentChanges'
import { showPaymentNotice } from './paymentNotices'
import { getPayments, type Payment } from './payments'
import { awaitsChannelResult, awaitsServer, paymentStates, wasPaid, type ResultEvent } from './paymentStates'
import { leavesPageWhenPaid } from './reactions'

/**
 * Stores the result of a payment, and tells the user once. Pass `currentPurchasePage` if the user is buying something
 * else there at the moment: that page stays open, and tells the user itself.
 */
export async function handleResult(payment: Payment, event: ResultEvent, currentPurchasePage?: Page) {
  const before = findStoredPayment(payment)
  const after = applyEvent(payment, event)
  if (!before || !after) return
  void pollResult(after)
  const doesUserKnow = wasPaid(before)
  if (doesUserKnow) return
  if (awaitsChannelResult(before)) void clearChannelResult()

  // For a payment in the background, no page waits. Only `before` still has that state.
  const page = findPayingPage(before)
  if (after.state === 'unknown') return showPaymentNotice(after)
  if (after.state === 'unpaid') {
    // The user needn't be told that an order has expired, or that they have closed the list of bank cards.
    const isReportedByChannel = event === 'unpaid'
    return isReportedByChannel ? reactToFailure(after, page) : undefined
  }

  // The user has paid.
  if (before.state === 'unpaid') {
    // The paying page has told the user that they haven't paid, and has changed since.
    updateAppAfterPurchase(after)
    return showPaymentNotice(after)
  }
  if (currentPurchasePage) return reactToSuccessDuringPurchase(after, page, currentPurchasePage)
  return reactToSuccess(after, page)
}

/** Reacts to a successful payment while the user is buying something else on `currentPurchasePage`. */
function reactToSuccessDuringPurchase(payment: Payment, page: Page | undefined, currentPurchasePage: Page) {
  updateAppAfterPurchase(payment)
  if (page === currentPurchasePage) {
    // The page already sells something else, so this payment must not close it.
    payingPages.delete(payment.createdAt)
  } else if (page && leavesPageWhenPaid(payment.purpose)) {
    // The paying page is covered, and is left when the user comes back to it.
    onNextShow(page, () => leavePayingPage(payment))
  }
}

/**
 * Call this when the user buys something else. The result of the earlier payment then opens no page any more. If the
 * user was only choosing a bank card, the payment ends.
 */
export function moveToBackground(payment: Payment) {
  const changed = applyEvent(payment, 'otherPurchaseStarted')
  if (!changed) return
  payingPages.delete(changed.createdAt)
  void pollResult(changed)
}

/** Finds out how a payment has ended, and acts on it. */
export async function fetchAndHandleResult(payment: Payment) {
  const stored = findStoredPayment(payment)
  if (!stored) return
  let result: ResultEvent
  try {
    result = await fetchUnambiguousResult(stored)
  } catch (error) {
    // An error such as an expired login says nothing about the payment. After the next login or start of the app,
    // `resumePayments` asks again.
    if (isHandledByApp(error)) return
    result = 'noResultYet'
  }
  await handleResult(stored, result)
}

/**
 * Finds out the result like `fetchResult`. But if the cashier reports success and may mean another order, this function
 * waits until the server knows which order is paid.
 */
async function fetchUnambiguousResult(payment: Payment): Promise<ResultEvent> {
  if (!isCashierResultAmbiguous(payment)) return fetchResult(payment)
  const isSomeOrderPaid = (await readChannelResult(payment)) === 'paid'
  if (!isSomeOrderPaid) return fetchResult(payment)

  const page = findPayingPage(payment)
  const closeOverlay = page ? showLoadingOverlay(CONFIRMING_RESULT, page.key) : undefined
  return waitForResult(payment).finally(closeOverlay)
}

const MIN_POLL_INTERVAL_MS = 800
const MAX_POLL_INTERVAL_MS = 60_000

/** Each interval is longer than the previous one by this factor. */
const POLL_INTERVAL_GROWTH = 1.4

/** The payments for which `pollResult` is running, by their `createdAt`. */
const polledPayments = new Set<number>()

/** Asks for the result at growing intervals, until it is known or the user logs out. */
async function pollResult(payment: Payment) {
  const { createdAt } = payment
  if (polledPayments.has(createdAt)) return
  polledPayments.add(createdAt)
  const needsPolling = () => {
    const stored = findStoredPayment(payment)
    return stored !== undefined && paymentStates[stored.state].isPolled
  }
  let intervalMs = MIN_POLL_INTERVAL_MS
  while (needsPolling()) {
    await wait(intervalMs)
    if (needsPolling()) await fetchAndHandleResult(payment)
    intervalMs = Math.min(intervalMs * POLL_INTERVAL_GROWTH, MAX_POLL_INTERVAL_MS)
  }
  polledPayments.delete(createdAt)
}

/**
 * Call this when the app has started or the user has logged in. Finds out the results of earlier payments, which no
 * page waits for any more.
 */
export async function resumePayments() {
  const unattended = getPayments().filter((payment) => awaitsServer(payment) && !payingPages.has(payment.createdAt))
  await Promise.all(
    unattended.map(async (payment) => {
      await fetchAndHandleResult(payment)
      // `handleResult` has started the polling only if the state has changed.
      void pollResult(payment)
    }),
  )
}
