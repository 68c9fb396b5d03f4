/**
 * Tells the user the result of a payment, and then leads them from the paying page, which sells the product, to the
 * next page. That is usually the payment's `target`, which shows the product. `reactions.ts` defines the message and
 * the next page for each kind of product.
 */

import { back, openPath, push, replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { posterPageQuery, type TrainingPayment } from '@/services/handovers/payment'
import { clearLiveTrade } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { setPaidFlag } from '@/services/paidFlags'
import { finishTrainingPayment } from '@/services/training'
import { closePlayer } from '@/store/player'
import { onNextShow, runWhenOnTop } from './pageTiming'
import { showPaymentNotice } from './paymentNotices'
import type { Payment } from './payments'
import { getChannel, purposeSettings } from './purposes'
import { getPaidReaction, getUnpaidReaction } from './reactions'
import { restoreOrderToShow } from './storeOrderToShow'
import type { PayTarget } from './types'

/** Returns the name of the product, for messages on other pages than the one that sold it. */
export const formatProductName = ({ product }: Payment) => (product.name ? `「${product.name}」` : '')

/** Reacts to a successful payment. `page` is the paying page, if it is still open. */
export async function reactToSuccess(payment: Payment, page: Page | undefined) {
  updateAppAfterPurchase(payment)

  // A user who has opened another page meanwhile isn't taken away from there.
  const canReturnToLiveRoom = payment.isFromLiveRoom && page && topPage.value === page
  if (canReturnToLiveRoom && (await returnToLiveRoom(payment, page))) return

  const { next, delayMs } = getPaidReaction(payment)
  // The user has closed the paying page. A notice above all pages tells them, and has a button that opens the product.
  if (!page && next === 'replaceWithTarget') return showPaymentNotice(payment)

  // For a free training, `finishTrainingPayment` shows the message, once the server has confirmed the ticket.
  const isFreeTraining = payment.needsNoMoney && isTrainingPayment(payment.target)
  if (!isFreeTraining) showPaidMessage(payment, page)
  const leaveDelayMs = isFreeTraining ? 0 : delayMs
  if (page) runWhenOnTop(page, leaveDelayMs, () => leavePayingPage(payment))
}

function showPaidMessage(payment: Payment, page: Page | undefined) {
  const isOnPayingPage = topPage.value === page
  if (!isOnPayingPage) return toastProductPaid(payment)
  const { message } = getPaidReaction(payment)
  const hasSuccessIcon = !payment.needsNoMoney && getChannel(payment) !== 'alipay'
  if (message) toast(message, undefined, hasSuccessIcon ? 'success' : undefined)
}

/** Tells users who are on another page than the one that sold the product that it is paid. */
export const toastProductPaid = (payment: Payment) => toast(`${formatProductName(payment)}支付成功`)

/** Returns to the live room from which the user came to buy something. Resolves with whether the room has opened. */
async function returnToLiveRoom(payment: Payment, page: Page): Promise<boolean> {
  const hasReturned = await returnToRoomAfterPay(payment.needsNoMoney ? getBeanPaymentFields(payment) : {})
  if (!hasReturned) return false
  toastProductPaid(payment)
  // A live room outside the app leaves the paying page open. It closes when the user comes back to the app.
  onNextShow(page, () => leavePayingPage(payment))
  return true
}

/** Fields that tell the live room that the user's beans have covered the whole price. The names are the live room's. */
const getBeanPaymentFields = ({ orderId, orderNo, method }: Payment) => ({
  orderId,
  orderNO: orderNo,
  payType: method,
  paidBy: 'bean',
})

/** Reacts to the channel's report that the user hasn't paid. `page` is the paying page, if it is still open. */
export function reactToFailure(payment: Payment, page: Page | undefined) {
  if (payment.isFromLiveRoom) clearLiveTrade()
  if (!page) return showPaymentNotice(payment)

  const reaction = getUnpaidReaction(payment)
  const { message, delayMs } = reaction
  if (message) toast(topPage.value === page ? message : formatProductName(payment) + message)
  const openAfterDelay = (open: () => unknown) =>
    runWhenOnTop(page, delayMs, () => {
      restoreOrderToShow(payment)
      return open()
    })
  switch (reaction.next) {
    case 'stay':
      return
    case 'goBack':
      return runWhenOnTop(page, delayMs, back)
    case 'replaceWithTarget': {
      // Purchases with this reaction always have a route as their target.
      const route = payment.target as string
      // Live rooms only sell goods, whose target is the result page. `state` makes that page show that the payment
      // failed. `manualReturn` is part of the page's address, but this version of the app doesn't read it.
      const query = payment.isFromLiveRoom ? { state: 'false', manualReturn: 1 } : undefined
      return openAfterDelay(() => replace(route, query))
    }
    case 'reload':
      return openAfterDelay(() => replace(payment.pageUrl))
    case 'replaceWithUrl':
      return openAfterDelay(() => replace(reaction.url))
    case 'pushUrl':
      return openAfterDelay(() => push(reaction.url))
  }
}

/**
 * Tells other parts of the app, such as the player, that the product is paid. Call this for every successful payment,
 * even if its result arrives so late that no page changes any more.
 */
export function updateAppAfterPurchase(payment: Payment) {
  const { flag } = getPaidReaction(payment)
  const { target } = payment
  // The page of a training needs no flag, because `finishTrainingPayment` opens what follows.
  if (flag && !isTrainingPayment(target)) setPaidFlag(flag, target)
  // The player may contain the free sample of a lesson, and would go on with the sample instead of the whole lesson.
  if (purposeSettings[payment.purpose].unlocksLessons) closePlayer()
  // After a failed payment, earlier versions of the app read this query. So every successful one removes it.
  posterPageQuery.remove()
}

/** Goes from the paying page to the next one, unless the page stays open after purchases of this kind. */
export function leavePayingPage(payment: Payment) {
  const { next } = getPaidReaction(payment)
  switch (next) {
    case 'stay':
      return
    case 'goBack':
      return back()
    case 'replaceWithTarget':
      return openPaymentTarget(payment, replace)
  }
}

/** Opens what was bought for a user who is on another page by now. */
export const openPaidProduct = (payment: Payment) => openPaymentTarget(payment, openPath)

function openPaymentTarget(payment: Payment, open: typeof openPath) {
  const { target } = payment
  restoreOrderToShow(payment)
  return isTrainingPayment(target) ? finishTrainingPayment(target) : open(target)
}

/** Whether a payment's target is a `TrainingPayment`. The target of all other payments is a route. */
const isTrainingPayment = (target: PayTarget): target is TrainingPayment => typeof target !== 'string'
