import { RequestError } from '@/apis/http'
import { back, openPath, pages, replace, topPage, type Page } from '@/navigation'
import { routeText } from '@/navigation/route'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { clearLiveFlow } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { finishTrainingPayment } from '@/services/training'
import { endings } from './endings'
import { forgetPayment, isPaid, payments, pendingPayment, type Payment, type PayOutcome } from './pending'
import { byAlipay } from './trades'
import type { PayTarget } from './types'
import { clearWord, wordFor } from './word'

/** Clears up a payment, whoever hears of its outcome first: the channel, the next page that shows, or the next start of the app. */

/** The paying page of this run of the app; `free` tells it that it may buy again. */
interface Waiting {
  orderNo: string
  page: Page
  free(): void
}
let waiting: Waiting | undefined
export const awaitOutcome = (one: Waiting) => {
  waiting = one
}
const waitingFor = ({ orderNo }: Payment) => (waiting?.orderNo === orderNo ? waiting : undefined)
const stopWaiting = (payment: Payment) => {
  if (waitingFor(payment)) waiting = undefined
}

/** After a restart the page that paid may be there again. */
export function payingPage(payment: Payment): Page | undefined {
  const { page } = waitingFor(payment) ?? {}
  return page ? (page.view.gone ? undefined : page) : pages().find((one) => routeText(one) === payment.page)
}

function onNextShow(page: Page, run: () => unknown) {
  const once = () => {
    page.handlers.show.delete(once)
    run()
  }
  page.handlers.show.add(once)
}

/** Leaves the page only while it is on top; one that is covered just then goes when it shows next. */
function leave(page: Page, after: number, go: () => unknown) {
  const now = () => {
    if (page.view.gone) return
    if (topPage.value === page) go()
    else onNextShow(page, go)
  }
  if (after) setTimeout(now, after)
  else now()
}

/** Opens what was bought, in place of the page on top. */
const openTarget = (target: PayTarget) => (typeof target === 'string' ? replace(target) : finishTrainingPayment(target))
/** The same for a member who is somewhere else by now. */
export const openNews = ({ target }: Payment) =>
  typeof target === 'string' ? openPath(target) : finishTrainingPayment(target)

/** What a paid order brings. The records are written at once, only the way to the next page waits. */
export async function celebrate(payment: Payment, page: Page | undefined, way: 'paid' | 'alipay' | 'free') {
  const ending = endings[payment.purpose]
  const { says, then, after = 0, mark } = { ...ending.paid, ...(way === 'paid' ? {} : ending[way]) }
  const next = () => (then === 'back' ? back() : openTarget(payment.target))
  if (mark) storage.set(mark, 1)
  storage.remove('newColumnPayObj')
  payments.settled++

  const byBeans = () => ({
    orderId: payment.orderId,
    orderNO: payment.orderNo,
    payType: payment.method,
    paidBy: 'bean',
  })
  if (payment.live && (await returnToRoomAfterPay(way === 'free' ? byBeans() : {}))) {
    if (page) onNextShow(page, next)
  } else if (page) {
    if (says) toast(says)
    if (then === 'stay') waitingFor(payment)?.free()
    else leave(page, after, next)
  } else if (then === 'open') payments.news = { payment, outcome: 'paid' }
  else toast('支付成功')
}

function regret(payment: Payment, page: Page | undefined) {
  const { says, then, after = 0, url } = endings[payment.purpose].unpaid
  waitingFor(payment)?.free()
  if (payment.live) clearLiveFlow()
  if (!page) {
    payments.news = { payment, outcome: 'unpaid' }
    return
  }
  if (says) toast(says)
  if (then === 'back') leave(page, after, back)
  if (then !== 'open') return
  const address = url === 'again' ? payment.page : (url ?? String(payment.target))
  leave(page, after, () => replace(address, payment.live ? { state: 'false', manualReturn: 1 } : undefined))
}

async function forget() {
  forgetPayment()
  payments.news = undefined
  await clearWord()
}

/** Takes the outcome of this payment. When it is cleared up already, or another one is open, nothing changes. */
export async function settle(payment: Payment, outcome: PayOutcome) {
  if (pendingPayment()?.orderNo !== payment.orderNo) return
  if (outcome === 'unknown') {
    payments.news = { payment, outcome }
    waitingFor(payment)?.free()
    return
  }
  const page = payingPage(payment)
  await forget()
  if (outcome === 'paid') await celebrate(payment, page, byAlipay(payment) ? 'alipay' : 'paid')
  else regret(payment, page)
  stopWaiting(payment)
}

/** The payment was given up before any money moved. */
export async function dropPayment(payment: Payment) {
  if (pendingPayment()?.orderNo !== payment.orderNo) return
  await forget()
  waitingFor(payment)?.free()
  stopWaiting(payment)
}

/** A channel takes the money for an order for two hours at most. */
const OPEN_MS = 2 * 3600_000

/** Finds out how the payment ended: from the word that was left for the app, else from the server. `quiet`: speaks only when it has ended. */
export async function clearUp(orderNo: string, quiet = false) {
  const payment = pendingPayment()
  if (payment?.orderNo !== orderNo) return
  const word = await wordFor(payment)
  if (word) return settle(payment, word)
  const paid = await isPaid(payment).catch((error: unknown) => error)
  if (paid === true) return settle(payment, 'paid')
  // What the app as a whole answers is no news of the payment; it is looked after at the next start.
  if (paid instanceof RequestError && paid.handled) return
  // Whoever leaves the card page without confirming has paid nothing.
  if (paid === false && (Date.now() - payment.since > OPEN_MS || (payment.method === 7 && !payment.unsure)))
    return dropPayment(payment)
  if (!quiet) await settle(payment, 'unknown')
}

/** After a restart nobody else looks after the payment. */
export async function clearUpAfterRestart() {
  const payment = pendingPayment()
  if (payment && !waitingFor(payment)) await clearUp(payment.orderNo)
}

/** The login had ended while the member paid: an outcome that came meanwhile found nobody. */
export async function clearUpAfterLogin() {
  const payment = pendingPayment()
  if (payment) await clearUp(payment.orderNo)
}

/** Before the next purchase: an earlier payment whose end nobody knew may have been for the same thing. */
export async function foundPaid(payment: Payment): Promise<boolean> {
  const paid = await isPaid(payment).catch((error) => {
    // A server that can't say holds a new purchase up only while the old one may still be taken.
    if (error instanceof RequestError && error.told && Date.now() - payment.since > OPEN_MS) return false
    throw error
  })
  await (paid ? settle(payment, 'paid') : dropPayment(payment))
  return paid
}
