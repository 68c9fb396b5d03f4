/**
 * Tells the user the result of a payment, and leads them from the paying page, on which they have bought something, to
 * the next one. That is usually the payment's `target`, which shows what they have bought. `reactions.ts` says what is
 * told and opened when.
 */

import { back, openPath, push, replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { posterPageQuery } from '@/services/handovers/payment'
import { clearLivePurchase } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { setPaidFlag } from '@/services/paidFlags'
import { finishTrainingPayment } from '@/services/training'
import { closePlayer } from '@/store/player'
import { onNextShow, runWhenOnTop } from './pageTiming'
import { showPaymentNotice } from './paymentNotices'
import type { Payment } from './payments'
import { isPaidWithAlipay, purposeSettings } from './purposes'
import { getPaidReaction, getUnpaidReaction } from './reactions'
import { restoreOrderToShow } from './storeOrderToShow'

/** Returns the name of the product, for messages on other pages than the one that sold it. */
export const formatProductName = ({ product }: Payment) => (product.name ? `「${product.name}」` : '')

/** The user has paid. `page` is the paying page, if it is still open. */
export async function finishPaid(payment: Payment, page: Page | undefined) {
  updateAppAfterPurchase(payment)

  // A user who has opened another page meanwhile isn't taken away from there.
  const canReturnToLiveRoom = payment.isFromLiveRoom && page && topPage.value === page
  if (canReturnToLiveRoom && (await returnToLiveRoom(payment, page))) return

  const { message, next, delayMs = 0 } = getPaidReaction(payment)
  // The user has closed the paying page. A notice above all pages tells them, and has a button that opens the product.
  if (!page && next === 'replaceWithTarget') return showPaymentNotice(payment)

  const leavePage = () => leavePayingPage(payment)
  const isFreeTraining = payment.isFree && typeof payment.target !== 'string'
  if (isFreeTraining) {
    // `leavePayingPage` calls `finishTrainingPayment`, which asks the server whether the ticket is bought, and tells
    // the user.
    if (page) runWhenOnTop(page, 0, leavePage)
    return
  }

  const hasSuccessIcon = !payment.isFree && !isPaidWithAlipay(payment)
  if (topPage.value !== page) toast(`${formatProductName(payment)}支付成功`)
  else if (message) toast(message, undefined, hasSuccessIcon ? 'success' : undefined)
  if (page) runWhenOnTop(page, delayMs, leavePage)
}

/** Returns to the live room from which the user came to buy something. Resolves with whether the room has opened. */
async function returnToLiveRoom(payment: Payment, page: Page): Promise<boolean> {
  const hasReturned = await returnToRoomAfterPay(payment.isFree ? getBeanPaymentFields(payment) : {})
  if (!hasReturned) return false
  toast(`${formatProductName(payment)}支付成功`)
  onNextShow(page, () => leavePayingPage(payment))
  return true
}

/** Fields that tell the live room that beans have paid the whole price. The names are the live room's. */
const getBeanPaymentFields = ({ orderId, orderNo, method }: Payment) => ({
  orderId,
  orderNO: orderNo,
  payType: method,
  paidBy: 'bean',
})

/** The channel has reported that the user hasn't paid. `page` is the paying page, if it is still open. */
export function finishUnpaid(payment: Payment, page: Page | undefined) {
  const reaction = getUnpaidReaction(payment)
  const { message, delayMs = 0 } = reaction
  if (payment.isFromLiveRoom) clearLivePurchase()
  if (!page) return showPaymentNotice(payment)
  if (message) toast(topPage.value === page ? message : formatProductName(payment) + message)

  // `state` makes the result page show that the payment failed. This version of the app doesn't read `manualReturn`.
  const query = payment.isFromLiveRoom ? { state: 'false', manualReturn: 1 } : undefined
  const leavePage = (open: typeof push | typeof replace, route: string) =>
    runWhenOnTop(page, delayMs, () => {
      restoreOrderToShow(payment)
      return open(route, query)
    })
  switch (reaction.next) {
    case 'stay':
      return
    case 'goBack':
      return runWhenOnTop(page, delayMs, back)
    case 'replaceWithTarget':
      // Only for purposes whose target is always a route.
      return leavePage(replace, String(payment.target))
    case 'reload':
      return leavePage(replace, payment.pageUrl)
    case 'replaceWithUrl':
      return leavePage(replace, reaction.url)
    case 'pushUrl':
      return leavePage(push, reaction.url)
  }
}

/** Changes what depends on the purchase in other parts of the app, however and whenever its result becomes known. */
export function updateAppAfterPurchase(payment: Payment) {
  const { flag } = getPaidReaction(payment)
  const { target } = payment
  if (flag) setPaidFlag(flag, typeof target === 'string' ? target : undefined)
  // The player may contain the free sample of a lesson, and would go on with the sample instead of the whole lesson.
  if (purposeSettings[payment.purpose].unlocksLessons) closePlayer()
  // It was stored so that the page of a poster can open again after a failed payment.
  posterPageQuery.remove()
}

/** Goes from the paying page to what was bought. */
export function leavePayingPage(payment: Payment) {
  const { next } = getPaidReaction(payment)
  if (next === 'goBack') return back()
  if (next === 'replaceWithTarget') return openPaymentTarget(payment, replace)
}

/** Opens what was bought for a user who is on another page by now. */
export const openPaidProduct = (payment: Payment) => openPaymentTarget(payment, openPath)

function openPaymentTarget(payment: Payment, open: typeof openPath) {
  const { target } = payment
  restoreOrderToShow(payment)
  return typeof target === 'string' ? open(target) : finishTrainingPayment(target)
}
