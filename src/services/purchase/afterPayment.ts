import { back, openPath, push, replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow, posterPageQuery } from '@/services/handovers'
import { clearLivePurchase } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { setPaidFlag } from '@/services/paidFlags'
import { finishTrainingPayment } from '@/services/training'
import { closePlayer } from '@/store/player'
import { showPaymentNotice } from './paymentChanges'
import type { Payment } from './payments'
import { isPaidWithAlipay, purposes } from './purposes'
import { getPaidReaction, getUnpaidReaction } from './reactions'

/**
 * Tells the user the result of a payment, and leads them from the paying page, on which they have bought
 * something, to the next one. That is usually the payment's `target`, which shows what they have bought.
 * `reactions.ts` says what is told and opened when.
 */

/** The name of the product, for messages on other pages than the one that sold it. */
export const formatProductName = ({ product }: Payment) => (product.name ? `「${product.name}」` : '')

/** The user has paid. `page` is the paying page, if it is still open. */
export async function finishPaid(payment: Payment, page: Page | undefined) {
  updateAppAfterPurchase(payment)
  const { message, next, delayMs = 0 } = getPaidReaction(payment)
  const leavePage = () => leavePayingPage(payment)

  // A user who has opened another page meanwhile isn't taken away from there.
  if (payment.isFromLiveRoom && page && topPage.value === page) {
    const hasReturnedToRoom = await returnToRoomAfterPay(payment.isFree ? getBeanPaymentFields(payment) : {})
    if (hasReturnedToRoom) {
      toast(`${formatProductName(payment)}支付成功`)
      return onNextShow(page, leavePage)
    }
  }
  // The user has closed the paying page. A notice above all pages tells them, and has a button that opens the product.
  if (!page && next === 'openTarget') return showPaymentNotice(payment)

  const isFreeTraining = payment.isFree && typeof payment.target !== 'string'
  if (isFreeTraining) {
    // The next page opens with `finishTrainingPayment`, which asks the server whether the
    // ticket is bought, and tells the user.
    if (page) changePage(page, 0, leavePage)
    return
  }

  const hasSuccessIcon = !payment.isFree && !isPaidWithAlipay(payment)
  if (topPage.value !== page) toast(`${formatProductName(payment)}支付成功`)
  else if (message) toast(message, undefined, hasSuccessIcon ? 'success' : undefined)
  if (page) changePage(page, delayMs, leavePage)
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
  const { message, next, delayMs = 0, url = '' } = getUnpaidReaction(payment)
  if (payment.isFromLiveRoom) clearLivePurchase()
  if (!page) return showPaymentNotice(payment)
  if (message) toast(topPage.value === page ? message : formatProductName(payment) + message)

  // `state` makes the next page show that the payment failed. This version of the app doesn't read `manualReturn`.
  const query = payment.isFromLiveRoom ? { state: 'false', manualReturn: 1 } : undefined
  const openRoute = (route: string, open: typeof push | typeof replace = replace) =>
    changePage(page, delayMs, () => {
      storeOrderForTarget(payment)
      return open(route, query)
    })
  switch (next) {
    case 'stay':
      return
    case 'goBack':
      return changePage(page, delayMs, back)
    case 'openTarget':
      return openRoute(String(payment.target))
    case 'reopenPage':
      return openRoute(payment.pageUrl)
    case 'openUrl':
      return openRoute(url)
    case 'openUrlOnTop':
      return openRoute(url, push)
  }
}

/** What a successful payment changes in the app, however and whenever its result becomes known. */
export function updateAppAfterPurchase(payment: Payment) {
  const { flag } = getPaidReaction(payment)
  if (flag) setPaidFlag(flag, payment.target)
  // The player may contain the free sample of a lesson, and would go on with the sample instead of the whole lesson.
  if (purposes[payment.purpose].unlocksLessons) closePlayer()
  posterPageQuery.remove()
}

/** Goes from the paying page to what was bought. */
export function leavePayingPage(payment: Payment) {
  const { next } = getPaidReaction(payment)
  if (next === 'goBack') return back()
  if (next === 'openTarget') return openPaymentTarget(payment, replace)
}

/** Opens what was bought for a user who is on another page by now. */
export const openPaidProduct = (payment: Payment) => openPaymentTarget(payment, openPath)

function openPaymentTarget(payment: Payment, open: typeof openPath) {
  const { target } = payment
  storeOrderForTarget(payment)
  return typeof target === 'string' ? open(target) : finishTrainingPayment(target)
}

/**
 * Stores the order again, because another one may have replaced it since the payment began. The
 * result page shows the stored order.
 */
function storeOrderForTarget(payment: Payment) {
  const hasResultPage = payment.orderNo && !purposes[payment.purpose].isContent
  if (hasResultPage) storeOrderToShow(payment)
}

/** Stores the order for the page that shows the result. */
export function storeOrderToShow({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
  const ids = purposes[purpose].isContent ? { contentOrderNo: orderNo } : { orderNo, orderId }
  orderToShow.update({ ...ids, method, queryType, businessId })
}

/** Runs `change` after the delay: at once if the page is on top then, else as soon as the user comes back to it. */
function changePage(page: Page, delayMs: number, change: () => unknown) {
  const changeNowOrLater = () => {
    if (page.view.isClosed) return
    if (topPage.value === page) change()
    else onNextShow(page, change)
  }
  if (delayMs) setTimeout(changeNowOrLater, delayMs)
  else changeNowOrLater()
}

/** Runs `callback` once, when the user comes back to the page. */
export function onNextShow(page: Page, callback: () => unknown) {
  const runOnce = () => {
    page.handlers.show.delete(runOnce)
    callback()
  }
  page.handlers.show.add(runOnce)
}
