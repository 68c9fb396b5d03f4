import { back, openPath, push, replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { clearLiveFlow } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { finishTrainingPayment } from '@/services/training'
import { closePlayer } from '@/store/player'
import { endings, paidEnding, type Way } from './endings'
import { leaveMark } from './marks'
import { leave, onNextShow } from './payer'
import { payments, type Payment } from './pending'
import { renewRecords } from './records'
import { trades } from './trades'

/**
 * What follows from a known outcome. A bare "购买成功" is said only on the page that sold the thing;
 * anywhere else the words name the product.
 */

export const nameOf = ({ product }: Payment) => (product.name ? `「${product.name}」` : '')

function openTarget(payment: Payment, go: typeof openPath) {
  const { target } = payment
  renewRecords(payment)
  return typeof target === 'string' ? go(target) : finishTrainingPayment(target)
}

/** Opens what was bought for a member who is somewhere else by now. */
export const openNews = (payment: Payment) => openTarget(payment, openPath)

/** Where the page that paid goes. */
export function moveOn(payment: Payment) {
  const { then } = endings[payment.purpose].paid
  if (then === 'back') return back()
  if (then === 'open') return openTarget(payment, replace)
}

/** What a paid order changes in the app, whoever is told of it and how. */
export function book(payment: Payment, way: Way = 'paid') {
  const { mark } = paidEnding(payment.purpose, way)
  if (mark) leaveMark(mark, payment.target)
  // The player may hold a sample, and would go on playing that for the buyer.
  if (trades[payment.purpose].opensLessons) closePlayer()
  storage.remove('newColumnPayObj')
  payments.paid++
}

/** The records are written at once, only the way to the next page waits. */
export async function celebrate(payment: Payment, page: Page | undefined, way: Way) {
  const { says, then, after = 0 } = paidEnding(payment.purpose, way)
  const { orderId, orderNo, method } = payment
  const byBeans = { orderId, orderNO: orderNo, payType: method, paidBy: 'bean' }
  book(payment, way)

  if (payment.live && (await returnToRoomAfterPay(way === 'free' ? byBeans : {}))) {
    if (page) onNextShow(page, () => moveOn(payment))
    return
  }
  if (!page && then === 'open') {
    payments.news = { payment, outcome: 'paid' }
    return
  }
  // Whether a free ticket is bought is known, and said, only once its target has asked.
  const isOpen = way === 'free' && typeof payment.target !== 'string'
  if (isOpen) return page && leave(page, 0, () => moveOn(payment))
  if (topPage.value !== page) toast(`${nameOf(payment)}支付成功`)
  else if (says) toast(says, undefined, way === 'paid' ? 'success' : undefined)
  if (page) leave(page, after, () => moveOn(payment))
}

export function regret(payment: Payment, page: Page | undefined) {
  const { says, then, after = 0, url, over } = endings[payment.purpose].unpaid
  if (payment.live) clearLiveFlow()
  if (!page) {
    payments.news = { payment, outcome: 'unpaid' }
    return
  }
  if (says) toast(topPage.value === page ? says : nameOf(payment) + says)
  if (then === 'back') leave(page, after, back)
  if (then !== 'open') return
  const address = url === 'again' ? payment.page : (url ?? String(payment.target))
  leave(page, after, () => {
    renewRecords(payment)
    return (over ? push : replace)(address, payment.live ? { state: 'false', manualReturn: 1 } : undefined)
  })
}
