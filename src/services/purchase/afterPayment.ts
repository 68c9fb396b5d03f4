import { back, openPath, push, replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow, posterPurchase } from '@/services/handovers'
import { clearLivePurchase } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { finishTrainingPayment } from '@/services/training'
import { closePlayer } from '@/store/player'
import { setPaidFlag, type PaidFlag } from '@/services/paidFlags'
import type { Payment } from './payments'
import { setUnreadNotice } from './paymentStates'
import { isPaidWithAlipay, purposes } from './purposes'
import type { Purpose } from './types'

/** What the app does once the result of a payment is known. It depends on what was bought. */

interface Reaction {
  /** Shown at once. */
  message?: string
  /** `open` replaces the paying page, usually by the payment's target. */
  next: 'open' | 'back' | 'stay'
  /** How long the message can be read before the page changes. */
  delayMs?: number
}
interface PaidReaction extends Reaction {
  /** Tells the page that shows the product that it was just bought. */
  flag?: PaidFlag
}
interface UnpaidReaction extends Reaction {
  /** The route to open in place of the target. `payingPage` opens the paying page anew. */
  url?: string
  /** `url` opens on top of the paying page, so that its form is still filled in when the user comes back. */
  keepsPage?: boolean
}
interface Reactions {
  paid: PaidReaction
  /** What is different with Alipay, which itself tells the user that they have paid. */
  alipay: Partial<PaidReaction>
  /** What is different if coins or beans covered the price. */
  free?: Partial<PaidReaction>
  unpaid: UnpaidReaction
}

export const RESULT_PAGE = '/pages/shoping/callResult/CallResult'

const openTarget: PaidReaction = { message: '购买成功', next: 'open', delayMs: 1500 }
const withoutMessage = { message: undefined }
const openTargetUnpaid: UnpaidReaction = { message: '支付未完成', next: 'open' }
const classTicket: Reactions = {
  paid: openTarget,
  alipay: withoutMessage,
  free: { message: '报名成功' },
  unpaid: { next: 'open', url: `${RESULT_PAGE}?state=false&offlineTicket=1`, keepsPage: true },
}

const reactions: Record<Purpose, Reactions> = {
  course: { paid: { ...openTarget, flag: 'content' }, alipay: withoutMessage, unpaid: openTargetUnpaid },
  newColumn: { paid: openTarget, alipay: withoutMessage, unpaid: { ...openTargetUnpaid, url: 'payingPage' } },
  team: {
    paid: openTarget,
    alipay: withoutMessage,
    unpaid: { next: 'open', url: '/pages/team/callResult/CallResult?state=false' },
  },
  postTip: { paid: { next: 'stay', flag: 'postTip' }, alipay: {}, unpaid: openTargetUnpaid },
  lessonTip: {
    paid: { next: 'stay', flag: 'lessonTip' },
    alipay: {},
    unpaid: { message: '支付未完成', next: 'stay' },
  },
  ticket: {
    paid: openTarget,
    alipay: withoutMessage,
    unpaid: { next: 'open', url: `${RESULT_PAGE}?state=false&trainTicket=1` },
  },
  lodging: { paid: openTarget, alipay: withoutMessage, unpaid: { next: 'open', url: `${RESULT_PAGE}?state=false` } },
  offlineClass: classTicket,
  retrainTicket: classTicket,
  exam: {
    paid: { next: 'back', flag: 'exam' },
    alipay: { message: '购买成功', delayMs: 1500 },
    free: { message: '购买成功', flag: undefined, delayMs: 1500 },
    unpaid: { message: '支付失败', next: 'back', delayMs: 1500 },
  },
  goods: {
    paid: openTarget,
    alipay: withoutMessage,
    free: { message: undefined, delayMs: 0 },
    unpaid: { next: 'open' },
  },
}

/** Whether the paying page closes after a successful payment. */
export const leavesPageWhenPaid = (purpose: Purpose) => reactions[purpose].paid.next !== 'stay'

function paidReactionTo(payment: Payment): PaidReaction {
  const { paid, alipay, free } = reactions[payment.purpose]
  if (payment.isFree) return { ...paid, ...free }
  if (isPaidWithAlipay(payment)) return { ...paid, ...alipay }
  return paid
}

/** The name of the product, for messages on any page but the one that sold it. */
export const productTitle = ({ product }: Payment) => (product.name ? `「${product.name}」` : '')

/** The result of a payment is known, and the user has paid. `page` is the paying page, if it is still open. */
export async function finishPaid(payment: Payment, page: Page | undefined) {
  const { message, next, delayMs = 0 } = paidReactionTo(payment)
  applyPurchase(payment)

  // A user who has opened another page meanwhile isn't taken away from there.
  const isPageOnTop = page !== undefined && topPage.value === page
  if (payment.isFromLiveRoom && isPageOnTop) {
    const hasReturnedToRoom = await returnToRoomAfterPay(payment.isFree ? beanPaymentFields(payment) : {})
    if (hasReturnedToRoom) {
      toast(`${productTitle(payment)}支付成功`)
      return onNextShow(page, () => leavePayingPage(payment))
    }
  }
  if (!page && next === 'open') return setUnreadNotice(payment, true)
  // `finishTrainingPayment` first asks the server whether a free ticket is really bought, and then tells the user.
  const isFreeTraining = payment.isFree && typeof payment.target !== 'string'
  if (isFreeTraining) return page && changePage(page, 0, () => leavePayingPage(payment))

  if (topPage.value !== page) toast(`${productTitle(payment)}支付成功`)
  else if (message) toast(message, undefined, payment.isFree || isPaidWithAlipay(payment) ? undefined : 'success')
  if (page) changePage(page, delayMs, () => leavePayingPage(payment))
}

const beanPaymentFields = ({ orderId, orderNo, method }: Payment) => ({
  orderId,
  orderNO: orderNo,
  payType: method,
  paidBy: 'bean',
})

/** The channel has reported that the user hasn't paid. `page` is the paying page, if it is still open. */
export function finishUnpaid(payment: Payment, page: Page | undefined) {
  const { message, next, delayMs = 0, url, keepsPage } = reactions[payment.purpose].unpaid
  if (payment.isFromLiveRoom) clearLivePurchase()
  if (!page) return setUnreadNotice(payment, true)
  if (message) toast(topPage.value === page ? message : productTitle(payment) + message)
  if (next === 'stay') return
  if (next === 'back') return changePage(page, delayMs, back)

  const route = url === 'payingPage' ? payment.pageUrl : (url ?? String(payment.target))
  changePage(page, delayMs, () => {
    storeOrderForTarget(payment)
    const open = keepsPage ? push : replace
    return open(route, payment.isFromLiveRoom ? { state: 'false', manualReturn: 1 } : undefined)
  })
}

/** What a successful payment changes in the app, however and whenever its result becomes known. */
export function applyPurchase(payment: Payment) {
  const { flag } = paidReactionTo(payment)
  if (flag) setPaidFlag(flag, payment.target)
  // The player may hold the sample of a lesson, and would go on playing that.
  if (purposes[payment.purpose].unlocksLessons) closePlayer()
  posterPurchase.remove()
}

/** Goes from the paying page to what was bought. */
export function leavePayingPage(payment: Payment) {
  const { next } = reactions[payment.purpose].paid
  if (next === 'back') return back()
  if (next === 'open') return openPaymentTarget(payment, replace)
}

/** Opens what was bought for a user who is on another page by now. */
export const openPaidProduct = (payment: Payment) => openPaymentTarget(payment, openPath)

function openPaymentTarget(payment: Payment, open: typeof openPath) {
  const { target } = payment
  storeOrderForTarget(payment)
  return typeof target === 'string' ? open(target) : finishTrainingPayment(target)
}

/** Another order may have been stored since the payment began, and the result page would show that one. */
function storeOrderForTarget(payment: Payment) {
  const hasResultPage = payment.orderNo && !purposes[payment.purpose].isContent
  if (hasResultPage) storeOrderOf(payment)
}

/** Stores the order for the page that shows the result. */
export function storeOrderOf({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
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
