import { shallowRef, watch } from 'vue'
import { METHOD } from '@/services/payCodes'
import { payments, records, type Payment, type State } from './payments'
import type { Product } from './types'

/** How a payment lives. Whatever the app wants to know of it is read off its record and this table. */

export type Happening =
  /** Coins or beans go to the server. */
  | 'spent'
  /** The member is shown their bank cards. */
  | 'cards'
  /** WeChat, Alipay or the bank is asked for the money. */
  | 'asked'
  /** The word of the channel. */
  | 'paid'
  | 'unpaid'
  /** The server has the money, or the page's record shows the thing as the member's own. */
  | 'confirmed'
  /** The member is back, and nobody knows how it ended. */
  | 'unheard'
  /** Nobody can pay any more: the order was closed, or the next purchase has taken its place. */
  | 'closed'
  /** Something is bought that has nothing to do with it. */
  | 'overtaken'

/** `unknown`: the money may have been taken. */
export type PayOutcome = 'paid' | 'unpaid' | 'unknown'

interface Stage {
  /** What begins and ends it: what may happen here, and the state that follows. Anything else changes nothing. */
  then: Partial<Record<Happening, State>>
  /** Who may know how it ended, in this order: the record of the page that sells it, the channel's word, `orderPayQuery`. */
  asks?: Array<'record' | 'word' | 'server'>
  /** The server is asked again and again. */
  followed?: true
  /** The page that pays sells nothing. */
  holdsPage?: true
  /** No page waits for its end, not even the one that paid. */
  leavesPage?: true
  /** The same isn't sold a second time, and its page says `CONFIRMING`. Else it is as soon as the server would have heard. */
  holdsProduct?: true
  /** What a card of the shell tells where no page can. */
  card?: PayOutcome
}

const EVERYBODY: Stage['asks'] = ['record', 'word', 'server']
const ENDS = { paid: 'paid', confirmed: 'confirmed', unpaid: 'unpaid', closed: 'unpaid' } as const

export const life: Record<State, Stage> = {
  /** It isn't written down before anybody is asked for anything. */
  new: { then: { spent: 'sent', cards: 'choosing', asked: 'paying' } },
  /** Coins or beans are on their way, or their answer was lost. There is no order to ask about. */
  sent: { then: { confirmed: 'confirmed', closed: 'unpaid' }, asks: ['record'] },
  /** No bank has been asked yet: whoever leaves now has paid nothing. */
  choosing: {
    then: { ...ENDS, asked: 'paying', unheard: 'unpaid', overtaken: 'unpaid' },
    asks: ['word'],
    holdsPage: true,
  },
  paying: {
    then: { ...ENDS, cards: 'choosing', unheard: 'doubtful', overtaken: 'aside' },
    asks: EVERYBODY,
    holdsPage: true,
  },
  doubtful: { then: { ...ENDS, overtaken: 'aside' }, asks: EVERYBODY, followed: true, card: 'unknown' },
  /** Its money may still come, but the word of a channel is now for what was bought since. */
  aside: { then: ENDS, asks: ['record', 'server'], followed: true, leavesPage: true, card: 'unknown' },
  /** WeChat and Alipay tell the app some seconds before the server hears of it. */
  paid: {
    then: { confirmed: 'confirmed', closed: 'unpaid' },
    asks: ['server'],
    followed: true,
    holdsProduct: true,
    card: 'paid',
  },
  confirmed: { then: {}, card: 'paid' },
  /** As far as anybody knows. A late word still counts. */
  unpaid: { then: { paid: 'paid', confirmed: 'confirmed' }, card: 'unpaid' },
}

/** How a payment stands now. A later try at the same order stands for the one before. */
export const recordOf = ({ since, orderNo }: Payment) =>
  payments().find((one) => one.since === since || (orderNo !== '' && one.orderNo === orderNo))

export function begin(payment: Payment, what: 'spent' | 'cards' | 'asked') {
  const before = recordOf(payment)
  if (before) records.remove(before)
  const tried = before && [...new Set([...(before.tried ?? []), before.method])]
  records.put({ ...payment, tried, state: life.new.then[what]! })
}

/** The last payment that was paid or confirmed. */
const latest = shallowRef<Payment>()

/** Answers the payment in its new state; nothing where this changes nothing, as when its owner has logged out. */
export function happen(payment: Payment, what: Happening): Payment | undefined {
  const now = recordOf(payment)
  const state = now && life[now.state].then[what]
  // A refusal ends its own try only, not a later one at the same order.
  if (!state || (what === 'unpaid' && now.since !== payment.since)) return undefined
  const heard = what === 'paid' || what === 'unpaid' ? Date.now() : now.heard
  const back = what === 'unheard' || what === 'overtaken' ? (now.back ?? Date.now()) : now.back
  const changed = { ...now, state, heard, back, news: now.news && life[state].card === life[now.state].card }
  records.put(changed)
  if (wasPaid(changed)) latest.value = changed
  return changed
}

// What follows from the records

export const wasPaid = ({ state }: Payment) => life[state].card === 'paid'
/** Nobody knows yet whether money has moved. */
export const isOpen = ({ state }: Payment) => Boolean(life[state].asks) && life[state].card !== 'paid'
/** The cashier and the card page leave a word that names no order. It is for this payment, and for no other at a time. */
export const awaitsWord = ({ state }: Payment) => Boolean(life[state].asks?.includes('word'))

/** A channel takes the money for an order for two hours at most. */
const TAKEN_FOR_MS = 2 * 3600_000
/** Money that was paid so long ago is known to the server. */
export const HEARD_AFTER_MS = 12_000
/**
 * An order that closes ends the wait for money that nobody has confirmed, once the member is back from the channel. Money
 * that the channel has confirmed is waited for all the same. Some orders never close, and say so with 0.
 */
export function isOver({ since, state, closes, back = Date.now() }: Payment) {
  const taken = since + TAKEN_FOR_MS
  const end = closes && state !== 'paid' ? Math.min(Math.max(closes, back), taken) : taken
  return Date.now() > end + HEARD_AFTER_MS
}

/** A cashier's word names no order. While another one may still speak, it says nothing. */
export const isAmbiguous = (payment: Payment) =>
  payment.method === METHOD.CASHIER &&
  records
    .all()
    .some(
      ({ since, method, free, heard }) =>
        since !== payment.since && method === METHOD.CASHIER && !free && !heard && Date.now() - since < TAKEN_FOR_MS,
    )

export const isSame = (one: Product, other: Product) => one.kind === other.kind && String(one.id) === String(other.id)

/** The grey button of a product that its payment holds says both. */
export const IN_DOUBT = '支付结果确认中'
export const NOT_TWICE = '请勿重复支付'
export const CONFIRMING = `${IN_DOUBT}，${NOT_TWICE}`
/** The payment that is paid and not yet confirmed, if there is one that `is` answers true for. Pages that ask are drawn anew afterwards. */
export const awaited = (is: (payment: Payment) => boolean) =>
  payments().find((one) => life[one.state].holdsProduct && is(one))
export const isConfirming = (...products: Product[]) =>
  awaited(({ product }) => products.some((one) => isSame(one, product))) !== undefined
export const isOrderConfirming = (orderNo: number | string | undefined) =>
  awaited((payment) => payment.orderNo === String(orderNo)) !== undefined
export const isOrderConfirmed = (orderNo: number | string) =>
  payments().some((one) => one.state === 'confirmed' && one.orderNo === String(orderNo))

/** The order waits for money that may have been taken. */
export const isOrderInDoubt = (orderNo: string) => payments().some((one) => one.orderNo === orderNo && isOpen(one))

/** A page's record shows this as the member's own: the server knows of the money, whatever it says about the order. */
export const noteOwned = (product: Product) =>
  payments()
    .filter((one) => one.state === 'paid' && isSame(one.product, product))
    .forEach((one) => happen(one, 'confirmed'))

/** Something was paid, or the server has heard of it too: that may be after the page that asked for it is gone. */
export const onPaid = (run: (payment: Payment) => unknown) => watch(latest, (payment) => payment && run(payment))

/** What the shell has to tell. */
export const news = () =>
  payments()
    .filter((one) => one.news)
    .at(-1)
export function setNews(payment: Payment, due: boolean) {
  const now = recordOf(payment)
  if (now) records.put({ ...now, news: due })
}
