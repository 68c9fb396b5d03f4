import { isRefusal, RequestError } from '@/apis/http'
import { pages, routeText, type Page } from '@/navigation'
import { onAppState } from '@/platform/appState'
import { cover } from '@/platform/feedback'
import { isPaid, queryFor } from '@/services/payQuery'
import { clearWord, wordOf } from '@/services/payStorage'
import { onLoginEnd } from '@/store/session'
import { wait } from '@/utils/wait'
import { book, celebrate, givesWay, moveOn, onNextShow, regret } from './endings'
import {
  awaitsWord,
  CONFIRMING,
  happen,
  HEARD_AFTER_MS,
  IN_DOUBT,
  isAmbiguous,
  isOpen,
  isOver,
  life,
  recordOf,
  setNews,
  wasPaid,
  type Happening,
} from './life'
import { payments, type Payment } from './payments'
import { trades } from './trades'
import type { PurchaseOptions } from './types'

/** Finds out how payments ended, and tells it: whoever hears of it first, the channel, the next page that shows, or the next start of the app. */

/** The pages that pay, in this run of the app and this login. */
export const payers = new Map<number, Page>()
/** Those of the login before, whose member may come back. */
const formerPayers = new Map<number, Page>()
onLoginEnd(() => {
  payers.forEach((page, since) => formerPayers.set(since, page))
  payers.clear()
})

/** After a restart or a login the page that paid may be there again. Its address tells it, but for goods: those are all ordered at one. */
export function payingPage({ since, page, state, purpose }: Payment): Page | undefined {
  const payer = payers.get(since)
  if (payer) return payer.view.gone ? undefined : payer
  if (life[state].leavesPage) return undefined
  return pages().find((one) => (purpose === 'goods' ? one === formerPayers.get(since) : routeText(one) === page))
}

/** Whether a page waits for its payment, or is about to give way to what was bought. It sells nothing until then. */
export const isHeld = (page: Page) =>
  payments().some(
    (one) => payers.get(one.since) === page && (life[one.state].holdsPage || (wasPaid(one) && givesWay(one.purpose))),
  )

/** Whether the server has the money. Fails when it can't be asked. */
export async function isKnown(payment: Payment): Promise<boolean> {
  if (await isPaid(queryFor(payment), { ignoreToast: true })) return true
  if (!trades[payment.purpose].hasProof) return false
  const { proofs } = await import('./proofs')
  return proofs[payment.purpose]!(payment).catch((error) => {
    if (isRefusal(error)) return false
    throw error
  })
}

/** Asks those who may know. `owned` is the record of the page that sells the thing. Fails where one can't be asked. */
export async function findOut(payment: Payment, owned?: PurchaseOptions['owned']): Promise<Happening> {
  const witnesses = {
    async record() {
      const has = owned ? await owned(payment.product) : false
      if (has === undefined) throw new RequestError('暂时无法确认上一笔订单，请稍后再试')
      return has && 'confirmed'
    },
    word: async () => !isAmbiguous(payment) && (await wordOf(payment.method)),
    server: async () => (await isKnown(payment)) && 'confirmed',
  }
  for (const who of life[payment.state].asks ?? []) {
    const said = await witnesses[who]()
    if (said) return said
  }
  return isOver(payment) ? 'closed' : 'unheard'
}

const PAUSE_MS = 1500
let cameBack = Date.now()
onAppState((shown) => {
  if (shown) cameBack = Date.now()
})

/**
 * Asks until somebody knows, or the server would have heard of the money by now. `again`: the same thing is about to be
 * sold once more, and the member may have paid for it on a later visit to the channel.
 */
export async function findOutInTime(
  payment: Payment,
  owned?: PurchaseOptions['owned'],
  again = false,
): Promise<Happening> {
  const back = payment.back ?? Date.now()
  const until = (payment.heard ?? (again ? Math.max(back, cameBack) : back)) + HEARD_AFTER_MS
  const mayHear = life[payment.state].asks?.includes('server')
  const ask = (record?: typeof owned) =>
    findOut(payment, record).catch((error): Happening => {
      if (wasPaid(payment)) return 'unheard' // a server out of reach takes nothing back
      throw error
    })
  let found = await ask(owned)
  while (found === 'unheard' && mayHear && Date.now() < until) {
    await wait(PAUSE_MS)
    found = await ask()
  }
  return found
}

/**
 * Takes what has become of a payment and tells it, once. `seller`: a page that sells something else just now; it stays,
 * and tells the news itself.
 */
export async function settle(payment: Payment, what: Happening, seller?: Page) {
  const before = recordOf(payment)
  const now = happen(payment, what)
  if (!before || !now) return
  void follow(now)
  if (wasPaid(before)) return // its buyer knows
  if (awaitsWord(before)) void clearWord()

  const page = payingPage(before)
  if (now.state === 'doubtful') return setNews(now, true)
  if (what === 'unpaid') return regret(now, page)
  if (!wasPaid(now)) return
  if (!isOpen(before)) {
    // It had been given up, and its page has gone on.
    book(now)
    return setNews(now, true)
  }
  if (!seller) return celebrate(now, page)
  book(now)
  if (page === seller) payers.delete(now.since)
  else if (page && givesWay(now.purpose)) onNextShow(page, () => moveOn(now))
}

/** Something else is bought now, and its end mustn't lead the member away from that. */
export function setAside(payment: Payment) {
  const now = happen(payment, 'overtaken')
  if (!now) return
  payers.delete(now.since)
  void follow(now)
}

/** Finds out how a payment ended, and acts on it. */
export async function clearUp(payment: Payment) {
  const now = recordOf(payment)
  if (!now) return
  const look = async () => {
    // The cashier says that something was paid, and may mean another order: the server will know in a moment.
    const isSoonKnown = isAmbiguous(now) && (await wordOf(now.method)) === 'paid'
    if (!isSoonKnown) return findOut(now)
    const page = payingPage(now)
    return findOutInTime(now).finally(page && cover(IN_DOUBT, page.key))
  }
  const found = await look().catch((error) => {
    // What the app as a whole answers is no news of the payment; it is looked after at the next start.
    return error instanceof RequestError && error.handled ? undefined : ('unheard' as const)
  })
  if (found) await settle(now, found)
}

const FIRST_PAUSE_MS = 800
const LONGEST_PAUSE_MS = 60_000
const followed = new Set<number>()

/** Asks on until the server knows, ever more seldom, for as long as the payer is logged in. */
async function follow(payment: Payment) {
  const { since } = payment
  if (followed.has(since)) return
  followed.add(since)
  const goesOn = () => life[recordOf(payment)?.state ?? 'new'].followed
  for (let pause = FIRST_PAUSE_MS; goesOn(); pause = Math.min(pause * 1.4, LONGEST_PAUSE_MS)) {
    await wait(pause)
    if (goesOn()) await clearUp(payment)
  }
  followed.delete(since)
}

/** After a start or a login nobody else looks after what is open. */
export async function lookAfterPayments() {
  const left = payments().filter(({ since, state }) => life[state].asks?.includes('server') && !payers.has(since))
  await Promise.all(
    left.map(async (one) => {
      await clearUp(one)
      void follow(one)
    }),
  )
}

/** Before an order is cancelled. Fails where its money came after all, or is still on its way. */
export async function makeSureUnpaid(orderNo: number | string | undefined) {
  const payment = payments().find((one) => one.orderNo === String(orderNo) && life[one.state].asks)
  if (!payment) return
  const found = await findOutInTime(payment).finally(cover(IN_DOUBT))
  await settle(payment, found)
  const now = recordOf(payment)
  if (now?.state === 'paid') throw new RequestError(CONFIRMING)
  if (now?.state === 'confirmed') throw new RequestError('', { told: true })
}

/** An order was closed or cancelled: nobody waits for its money any more. */
export const noteClosed = (orderNo: number | string | undefined) =>
  payments()
    .filter((one) => one.orderNo === String(orderNo))
    .forEach((one) => happen(one, 'closed'))
