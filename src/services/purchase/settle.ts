import { isRefusal, RequestError } from '@/apis/http'
import type { Page } from '@/navigation'
import { METHOD } from '@/services/payCodes'
import { isPaid, queryFor } from '@/services/payQuery'
import { awaitServer, followAgain } from './confirming'
import { book, celebrate, moveOn, regret } from './aftermath'
import { givesWay } from './endings'
import { onNextShow, payerOf, payingPage, stopWaiting } from './payer'
import { wait } from '@/utils/wait'
import { forgetPayment, hasLapsed, isPending, payments, pendingPayment, type Payment, type PayOutcome } from './pending'
import { byAlipay } from './trades'
import { clearWord, wordFor } from './word'

/** Clears up a payment, whoever hears of its outcome first: the channel, the next page that shows, or the next start of the app. */

/** Orders that were given up without a word from their channel, which may still come. */
const givenUp = new Set<string>()

/** Ends the wait for a payment. `held`: its page is about to give way, and sells nothing until then. */
async function close(payment: Payment, held: boolean) {
  forgetPayment()
  givenUp.delete(payment.orderNo)
  if (payments.news?.payment.orderNo === payment.orderNo) payments.news = undefined
  payerOf(payment)?.hold(held)
  stopWaiting(payment)
  await clearWord()
}

/** `confirmed`: the server has the money. `paid` is only the word of its channel, and the server is asked until it knows. */
type Finding = PayOutcome | 'confirmed'

/** Takes the outcome of this payment, once. It never touches another one that has begun since. */
export async function settle(payment: Payment, finding: Finding) {
  const outcome = finding === 'confirmed' ? 'paid' : finding
  const open = isPending(payment)
  if (finding === 'paid' && (open || givenUp.has(payment.orderNo))) awaitServer(payment)
  if (!open) {
    if (outcome !== 'paid' || !givenUp.delete(payment.orderNo)) return
    book(payment)
    payments.news = { payment, outcome }
    return
  }
  if (outcome === 'unknown') {
    payments.news = { payment, outcome }
    payerOf(payment)?.hold(false)
    return void askAgain(payment)
  }
  const page = payingPage(payment)
  await close(payment, outcome === 'paid' && givesWay(payment.purpose))
  if (outcome === 'paid') await celebrate(payment, page, byAlipay(payment) ? 'alipay' : 'paid')
  else regret(payment, page)
}

const PAUSES_MS = [1500, 2500, 4000, 6000, 10_000]
let askedAgain: string | undefined

/** The server may only be late, so it is asked again while the member reads that nobody knows yet. */
async function askAgain({ orderNo }: Payment) {
  if (askedAgain === orderNo) return
  askedAgain = orderNo
  for (const pause of PAUSES_MS) {
    await wait(pause)
    if (pendingPayment()?.orderNo !== orderNo) break
    await clearUp(orderNo, true)
  }
  if (askedAgain === orderNo) askedAgain = undefined
}

/** A payment turns out paid while `busy` sells something else. That page stays, and tells the news itself. */
export async function settleAside(payment: Payment, busy: Page) {
  if (isPending(payment)) {
    const page = payingPage(payment)
    const goes = page && page !== busy && givesWay(payment.purpose)
    await close(payment, Boolean(goes))
    if (goes) onNextShow(page, () => moveOn(payment))
  }
  book(payment)
}

/** The payment is given up: as far as anybody knows, no money has moved. */
export async function dropPayment(payment: Payment) {
  if (!isPending(payment)) return
  await close(payment, false)
  givenUp.add(payment.orderNo)
}

/**
 * How a payment stands: by the word that was left for the app, else by the server. Fails when that can't be asked.
 * `abandoned`: no money has moved, and none will.
 */
export async function findOut(payment: Payment): Promise<Finding | 'abandoned'> {
  const word = await wordFor(payment)
  if (word) return word
  // Whoever leaves the card page without asking the bank has paid nothing.
  if (payment.method === METHOD.CARD && !payment.unsure) return 'abandoned'
  if (await isPaid(queryFor(payment))) return 'confirmed'
  return hasLapsed(payment.since) ? 'abandoned' : 'unknown'
}

/** Finds out how the payment ended, and acts on it. `quiet`: speaks only when it has ended. */
export async function clearUp(orderNo: string, quiet = false) {
  const payment = pendingPayment()
  if (payment?.orderNo !== orderNo) return
  // What the app as a whole answers is no news of the payment; it is looked after at the next start.
  const found = await findOut(payment).catch((error: unknown) => {
    if (error instanceof RequestError && error.handled) return undefined
    // An order that the server no longer knows would be asked about at every start.
    return isRefusal(error) && hasLapsed(payment.since) ? 'abandoned' : 'unknown'
  })
  if (found === 'abandoned') await dropPayment(payment)
  else if (found && !(quiet && found === 'unknown')) await settle(payment, found)
}

/** After a restart nobody else looks after the payment. */
export async function clearUpAfterRestart() {
  followAgain()
  const payment = pendingPayment()
  if (payment && !payerOf(payment)) await clearUp(payment.orderNo)
}

/** The login had ended while the member paid: an outcome that came meanwhile found nobody. */
export async function clearUpAfterLogin() {
  followAgain()
  const payment = pendingPayment()
  if (payment) await clearUp(payment.orderNo)
}
