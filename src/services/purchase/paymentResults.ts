import { createSilentError, isHandledByApp, isRejection, RequestError } from '@/apis/http'
import { getOpenPages, formatRoute, type Page } from '@/navigation'
import { onForegroundChange } from '@/platform/appState'
import { showLoadingOverlay } from '@/platform/feedback'
import { isPaid, toPayQuery } from '@/services/payQuery'
import { onLoginEnd } from '@/store/session'
import { wait } from '@/utils/wait'
import {
  applyPurchase,
  finishPaid,
  finishUnpaid,
  leavePayingPage,
  leavesPageWhenPaid,
  onNextShow,
} from './afterPayment'
import { clearChannelResult, readChannelResult } from './channelResults'
import { payments, type Payment } from './payments'
import {
  applyEvent,
  awaitsChannelResult,
  awaitsServer,
  CONFIRMING_DO_NOT_PAY_AGAIN,
  CONFIRMING_RESULT,
  findStoredPayment,
  isCashierResultAmbiguous,
  isExpired,
  isPending,
  MAX_SERVER_DELAY_MS,
  paymentStates,
  setUnreadNotice,
  wasPaid,
  type PaymentEvent,
  type ResultSource,
} from './paymentStates'
import { purposes } from './purposes'
import type { PurchaseOptions } from './types'

/**
 * Finds out how payments ended, and acts on it. `fetchResult` and `waitForResult` only ask; `applyResult` stores the answer
 * and tells the user; `resolvePayment` does both.
 */

type CheckOwned = PurchaseOptions['checkOwned']

// The pages that wait for a payment

/** The paying pages of the present login, by the `createdAt` of their payment. */
export const payingPages = new Map<number, Page>()
/** Those of earlier logins. They are needed again if the same user logs back in. */
const formerPayingPages = new Map<number, Page>()
onLoginEnd(() => {
  payingPages.forEach((page, createdAt) => formerPayingPages.set(createdAt, page))
  payingPages.clear()
})

/** The page that waits for the payment, if it is open. */
export function findPayingPage({ createdAt, pageUrl, state, purpose }: Payment): Page | undefined {
  const page = payingPages.get(createdAt)
  if (page) return page.view.isClosed ? undefined : page
  if (state === 'inBackground') return undefined
  // After a restart or a new login the page may be open again.
  return getOpenPages().find((candidate) => {
    // All goods are ordered on pages with the same route, so that doesn't identify theirs.
    if (purpose === 'goods') return candidate === formerPayingPages.get(createdAt)
    return formatRoute(candidate) === pageUrl
  })
}

/** Whether the page can't sell anything now: the user is paying on it, or has paid and it is about to close. */
export const isPageBlocked = (page: Page) =>
  payments().some((payment) => {
    if (payingPages.get(payment.createdAt) !== page) return false
    const isPaying = payment.state === 'choosingCard' || payment.state === 'paying'
    return isPaying || (wasPaid(payment) && leavesPageWhenPaid(payment.purpose))
  })

// Asking for the result

/** Whether the server has the money. Throws if the server can't be asked. */
export async function isPaidOnServer(payment: Payment): Promise<boolean> {
  if (await isPaid(toPayQuery(payment), { ignoreToast: true })) return true
  if (!purposes[payment.purpose].hasProof) return false
  const { proofs } = await import('./proofs')
  try {
    return await proofs[payment.purpose]!(payment)
  } catch (error) {
    if (isRejection(error)) return false
    throw error
  }
}

/** Asks everybody who may know the result. Throws if one of them can't be asked. `checkOwned` is that of the page that sells the product. */
export async function fetchResult(payment: Payment, checkOwned?: CheckOwned): Promise<PaymentEvent> {
  for (const source of paymentStates[payment.state].resultSources ?? []) {
    const result = await askSource(source, payment, checkOwned)
    if (result) return result
  }
  return isExpired(payment) ? 'orderClosed' : 'returnedWithoutResult'
}

async function askSource(
  source: ResultSource,
  payment: Payment,
  checkOwned: CheckOwned,
): Promise<PaymentEvent | undefined> {
  if (source === 'channel') return isCashierResultAmbiguous(payment) ? undefined : readChannelResult(payment.method)
  if (source === 'server') return (await isPaidOnServer(payment)) ? 'confirmed' : undefined

  const isOwned = checkOwned ? await checkOwned(payment.product) : false
  if (isOwned === undefined) throw new RequestError('暂时无法确认上一笔订单，请稍后再试')
  return isOwned ? 'confirmed' : undefined
}

const RETRY_INTERVAL_MS = 1500

let lastForegroundAt = Date.now()
onForegroundChange((isInForeground) => {
  if (isInForeground) lastForegroundAt = Date.now()
})

/**
 * Like `fetchResult`, but asks again until the server would know of the money. `isSoldAgain`: the user is about to buy the
 * same product once more, and may have paid for it on a later visit to the channel than the first.
 */
export async function waitForResult(
  payment: Payment,
  checkOwned?: CheckOwned,
  isSoldAgain = false,
): Promise<PaymentEvent> {
  const returnedAt = payment.returnedAt ?? Date.now()
  const lastReturnedAt = isSoldAgain ? Math.max(returnedAt, lastForegroundAt) : returnedAt
  const deadline = (payment.resultReceivedAt ?? lastReturnedAt) + MAX_SERVER_DELAY_MS

  let result = await tryToFetchResult(payment, checkOwned)
  while (result === 'returnedWithoutResult' && awaitsServer(payment) && Date.now() < deadline) {
    await wait(RETRY_INTERVAL_MS)
    result = await tryToFetchResult(payment)
  }
  return result
}

/** A payment that the channel has confirmed stays paid, even if the server can't be asked. */
async function tryToFetchResult(payment: Payment, checkOwned?: CheckOwned): Promise<PaymentEvent> {
  try {
    return await fetchResult(payment, checkOwned)
  } catch (error) {
    if (wasPaid(payment)) return 'returnedWithoutResult'
    throw error
  }
}

// Acting on the result

/**
 * Stores what has happened to a payment, and tells the user once. `sellingPage` is a page on which the user is buying
 * something else at the moment: it stays open, and tells the user itself.
 */
export async function applyResult(payment: Payment, event: PaymentEvent, sellingPage?: Page) {
  const before = findStoredPayment(payment)
  const after = applyEvent(payment, event)
  if (!before || !after) return
  void pollResult(after)
  if (wasPaid(before)) return // the user knows already
  if (awaitsChannelResult(before)) void clearChannelResult()

  const page = findPayingPage(before)
  if (after.state === 'unknown') return setUnreadNotice(after, true)
  if (event === 'unpaid') return finishUnpaid(after, page)
  if (!wasPaid(after)) return

  if (!isPending(before)) {
    // It was taken for unpaid, so its page has moved on.
    applyPurchase(after)
    return setUnreadNotice(after, true)
  }
  if (!sellingPage) return finishPaid(after, page)
  applyPurchase(after)
  if (page === sellingPage) payingPages.delete(after.createdAt)
  else if (page && leavesPageWhenPaid(after.purpose)) onNextShow(page, () => leavePayingPage(after))
}

/** The user buys something else now. The result of this payment must not take them away from that. */
export function moveToBackground(payment: Payment) {
  const changed = applyEvent(payment, 'otherPurchaseStarted')
  if (!changed) return
  payingPages.delete(changed.createdAt)
  void pollResult(changed)
}

/** Finds out how a payment ended, and acts on it. */
export async function resolvePayment(payment: Payment) {
  const stored = findStoredPayment(payment)
  if (!stored) return
  let result: PaymentEvent
  try {
    result = await fetchClearResult(stored)
  } catch (error) {
    // A handled error, such as an expired login, says nothing about the payment. The next start of the app asks again.
    if (isHandledByApp(error)) return
    result = 'returnedWithoutResult'
  }
  await applyResult(stored, result)
}

async function fetchClearResult(payment: Payment): Promise<PaymentEvent> {
  const isSomethingPaid = isCashierResultAmbiguous(payment) && (await readChannelResult(payment.method)) === 'paid'
  if (!isSomethingPaid) return fetchResult(payment)
  // The cashier has taken the money for this order or for another one. In some seconds the server will know.
  const page = findPayingPage(payment)
  const closeOverlay = page && showLoadingOverlay(CONFIRMING_RESULT, page.key)
  return waitForResult(payment).finally(closeOverlay)
}

const MIN_POLL_INTERVAL_MS = 800
const MAX_POLL_INTERVAL_MS = 60_000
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
    if (isUnresolved()) await resolvePayment(payment)
    interval = Math.min(interval * 1.4, MAX_POLL_INTERVAL_MS)
  }
  polledPayments.delete(createdAt)
}

/** Looks after the payments that no page looks after: those from before the app started, or the user logged in. */
export async function resumePayments() {
  const unattended = payments().filter((payment) => awaitsServer(payment) && !payingPages.has(payment.createdAt))
  await Promise.all(
    unattended.map(async (payment) => {
      await resolvePayment(payment)
      void pollResult(payment)
    }),
  )
}

// Cancelling an order

/** Has to run before an order is cancelled. Throws if the order is paid, or the result isn't known yet. */
export async function ensureUnpaid(orderNo: number | string | undefined) {
  const payment = payments().find(
    (candidate) => candidate.orderNo === String(orderNo) && paymentStates[candidate.state].resultSources,
  )
  if (!payment) return
  const result = await waitForResult(payment).finally(showLoadingOverlay(CONFIRMING_RESULT))
  await applyResult(payment, result)
  const state = findStoredPayment(payment)?.state
  if (state === 'paid') throw new RequestError(CONFIRMING_DO_NOT_PAY_AGAIN)
  if (state === 'confirmed') throw createSilentError() // `applyResult` has told the user
}

/** Has to run after an order was cancelled or closed, so that nobody waits for its payment any more. */
export function markOrderClosed(orderNo: number | string | undefined) {
  for (const payment of payments()) {
    if (payment.orderNo === String(orderNo)) applyEvent(payment, 'orderClosed')
  }
}
