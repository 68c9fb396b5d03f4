import { isHandledByApp } from '@/apis/http'
import type { Page } from '@/navigation'
import { showLoadingOverlay } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { updateAppAfterPurchase, finishPaid, finishUnpaid, leavePayingPage, onNextShow } from './afterPayment'
import { clearChannelResult, readChannelResult } from './channelResults'
import { CONFIRMING_RESULT } from './confirmation'
import { fetchResult, waitForResult } from './fetchResult'
import { findPayingPage, payingPages } from './payingPages'
import { applyEvent, findStoredPayment, showPaymentNotice } from './paymentChanges'
import { getPayments, type Payment } from './payments'
import {
  awaitsChannelResult,
  awaitsServer,
  isCashierResultAmbiguous,
  isPending,
  paymentStates,
  wasPaid,
  type ResultEvent,
} from './paymentStates'
import { leavesPageWhenPaid } from './reactions'

/** Acts on the results of payments. `applyResult` gets a result that is known, `resolvePayment` finds it out first. */

/**
 * Stores the result of a payment, and tells the user once. `sellingPage` is a page on which the user is buying
 * something else at the moment: it stays open, and tells the user itself.
 */
export async function applyResult(payment: Payment, event: ResultEvent, sellingPage?: Page) {
  const before = findStoredPayment(payment)
  const after = applyEvent(payment, event)
  if (!before || !after) return
  void pollResult(after)
  const doesUserKnow = wasPaid(before)
  if (doesUserKnow) return
  if (awaitsChannelResult(before)) void clearChannelResult()

  const page = findPayingPage(before)
  if (after.state === 'unknown') return showPaymentNotice(after)
  if (event === 'unpaid') return finishUnpaid(after, page)
  if (!wasPaid(after)) return

  const wasCountedAsUnpaid = !isPending(before)
  if (wasCountedAsUnpaid) {
    // The paying page has told the user that they haven't paid, and has changed since.
    updateAppAfterPurchase(after)
    return showPaymentNotice(after)
  }
  if (!sellingPage) return finishPaid(after, page)
  updateAppAfterPurchase(after)
  if (page === sellingPage) payingPages.delete(after.createdAt)
  else if (page && leavesPageWhenPaid(after.purpose)) onNextShow(page, () => leavePayingPage(after))
}

/** Call this when the user buys something else. The result of the earlier payment then opens no page any more. */
export function moveToBackground(payment: Payment) {
  const changed = applyEvent(payment, 'otherPurchaseStarted')
  if (!changed) return
  payingPages.delete(changed.createdAt)
  void pollResult(changed)
}

/** Finds out how a payment has ended, and acts on it. */
export async function fetchAndApplyResult(payment: Payment) {
  const stored = findStoredPayment(payment)
  if (!stored) return
  let result: ResultEvent
  try {
    result = await fetchUnambiguousResult(stored)
  } catch (error) {
    // An error such as an expired login says nothing about the payment. The next start of the app asks again.
    if (isHandledByApp(error)) return
    result = 'returnedWithoutResult'
  }
  await applyResult(stored, result)
}

async function fetchUnambiguousResult(payment: Payment): Promise<ResultEvent> {
  const isOneOrderPaid = isCashierResultAmbiguous(payment) && (await readChannelResult(payment.method)) === 'paid'
  if (!isOneOrderPaid) return fetchResult(payment)
  // The cashier has taken the money for this order or for another one. In some seconds the server will know.
  const page = findPayingPage(payment)
  const closeOverlay = page && showLoadingOverlay(CONFIRMING_RESULT, page.key)
  return waitForResult(payment).finally(closeOverlay)
}

const MIN_POLL_INTERVAL_MS = 800
const MAX_POLL_INTERVAL_MS = 60_000
const POLL_INTERVAL_GROWTH = 1.4
/** The payments for which `pollResult` is running, by their `createdAt`. */
const polledPayments = new Set<number>()

/** Asks for the result at growing intervals, until it is known or the user logs out. */
async function pollResult(payment: Payment) {
  const { createdAt } = payment
  if (polledPayments.has(createdAt)) return
  polledPayments.add(createdAt)
  const isUnresolved = () => {
    const stored = findStoredPayment(payment)
    return stored !== undefined && paymentStates[stored.state].isPolled
  }
  let interval = MIN_POLL_INTERVAL_MS
  while (isUnresolved()) {
    await wait(interval)
    if (isUnresolved()) await fetchAndApplyResult(payment)
    interval = Math.min(interval * POLL_INTERVAL_GROWTH, MAX_POLL_INTERVAL_MS)
  }
  polledPayments.delete(createdAt)
}

/**
 * Finds out the results of payments that no page waits for: those from before the app started or the user logged in.
 */
export async function resumePayments() {
  const unattended = getPayments().filter((payment) => awaitsServer(payment) && !payingPages.has(payment.createdAt))
  await Promise.all(
    unattended.map(async (payment) => {
      await fetchAndApplyResult(payment)
      void pollResult(payment)
    }),
  )
}
