import { shallowRef, watch } from 'vue'
import { METHOD } from '@/services/payCodes'
import { payments, storedPayments, type Payment, type PaymentState } from './payments'
import type { Product } from './types'

/** What can happen to a payment. The channel is WeChat, Alipay, the cashier or the bank of a card. */
export type PaymentEvent =
  /** The server is asked to take coins or beans. */
  | 'submitted'
  /** The user is shown their bank cards. */
  | 'cardListOpened'
  /** The channel is asked for the money. */
  | 'moneyRequested'
  /** The channel reports success. */
  | 'paid'
  /** The channel reports that the user hasn't paid. */
  | 'unpaid'
  /** The server has the money, or its records show that the user owns the product. */
  | 'confirmed'
  /** The user is back in the app, and nobody knows the result. */
  | 'returnedWithoutResult'
  /** Nobody can pay any more: the order was closed, or a new one has replaced it. */
  | 'orderClosed'
  /** The user buys something else that doesn't affect this order. */
  | 'otherPurchaseStarted'

/** What the user is told. `unknown`: the money may have been taken. */
export type PayOutcome = 'paid' | 'unpaid' | 'unknown'

/** Who may know the result: the record of the product (`ownership`), the channel, or the server's list of payments (`server`). */
export type ResultSource = 'ownership' | 'channel' | 'server'

interface StateRules {
  /** The state that follows each event. An event that isn't listed changes nothing. */
  transitions: Partial<Record<PaymentEvent, PaymentState>>
  /** Who is asked for the result, in this order. */
  resultSources?: ResultSource[]
  /** The app asks for the result again and again until the state changes. */
  isPolled?: true
  /** What the user is told where no page shows the result. */
  outcome?: PayOutcome
}

const RESULTS = { paid: 'paid', confirmed: 'confirmed', unpaid: 'unpaid', orderClosed: 'unpaid' } as const

/** `PaymentState` explains the states. */
export const paymentStates: Record<PaymentState, StateRules> = {
  new: {
    transitions: { submitted: 'submitted', cardListOpened: 'choosingCard', moneyRequested: 'paying' },
  },
  submitted: {
    transitions: { confirmed: 'confirmed', orderClosed: 'unpaid' },
    // There is no order yet for which the others could be asked.
    resultSources: ['ownership'],
  },
  choosingCard: {
    transitions: {
      ...RESULTS,
      moneyRequested: 'paying',
      returnedWithoutResult: 'unpaid',
      otherPurchaseStarted: 'unpaid',
    },
    resultSources: ['channel'],
  },
  paying: {
    transitions: {
      ...RESULTS,
      cardListOpened: 'choosingCard',
      returnedWithoutResult: 'unknown',
      otherPurchaseStarted: 'inBackground',
    },
    resultSources: ['ownership', 'channel', 'server'],
  },
  unknown: {
    transitions: { ...RESULTS, otherPurchaseStarted: 'inBackground' },
    resultSources: ['ownership', 'channel', 'server'],
    isPolled: true,
    outcome: 'unknown',
  },
  inBackground: {
    transitions: RESULTS,
    // The channel's next result belongs to the purchase that the user has started since.
    resultSources: ['ownership', 'server'],
    isPolled: true,
    outcome: 'unknown',
  },
  paid: {
    transitions: { confirmed: 'confirmed', orderClosed: 'unpaid' },
    resultSources: ['server'],
    isPolled: true,
    outcome: 'paid',
  },
  confirmed: {
    transitions: {},
    outcome: 'paid',
  },
  unpaid: {
    transitions: { paid: 'paid', confirmed: 'confirmed' },
    outcome: 'unpaid',
  },
}

const outcomeOf = (state: PaymentState) => paymentStates[state].outcome
const hasResultSource = ({ state }: Payment, source: ResultSource) =>
  Boolean(paymentStates[state].resultSources?.includes(source))

// Changing a payment

/** The stored version of a payment, with its present state. If the user pays for the same order again, that is the latest attempt. */
export const findStoredPayment = ({ createdAt, orderNo }: Payment) =>
  payments().find((stored) => stored.createdAt === createdAt || (orderNo !== '' && stored.orderNo === orderNo))

/** Stores a payment once somebody is asked for money. It replaces an earlier attempt to pay for the same order. */
export function startPayment(payment: Payment, event: 'submitted' | 'cardListOpened' | 'moneyRequested') {
  const started: Payment = { ...payment, state: paymentStates.new.transitions[event]! }
  const earlier = findStoredPayment(payment)
  if (earlier) {
    storedPayments.remove(earlier)
    started.tried = [...new Set([...(earlier.tried ?? []), earlier.method])]
  }
  storedPayments.put(started)
}

/** The payment that was paid or confirmed last. */
const lastPaidPayment = shallowRef<Payment>()

/** Returns the payment in its new state, or nothing if the event changes nothing or the user has logged out. */
export function applyEvent(payment: Payment, event: PaymentEvent): Payment | undefined {
  const stored = findStoredPayment(payment)
  const state = stored && paymentStates[stored.state].transitions[event]
  if (!state) return undefined
  // An attempt that fails late doesn't end a later attempt to pay for the same order.
  const isEarlierAttempt = stored.createdAt !== payment.createdAt
  if (event === 'unpaid' && isEarlierAttempt) return undefined

  const changed: Payment = { ...stored, state }
  if (event === 'paid' || event === 'unpaid') changed.resultReceivedAt = Date.now()
  if (event === 'returnedWithoutResult' || event === 'otherPurchaseStarted') changed.returnedAt ??= Date.now()
  // A notice that is no longer true disappears.
  if (outcomeOf(state) !== outcomeOf(stored.state)) changed.hasUnreadNotice = false
  storedPayments.put(changed)
  if (wasPaid(changed)) lastPaidPayment.value = changed
  return changed
}

/** Calls `callback` whenever a payment becomes paid or confirmed, which may be after its page was closed. */
export const onPaid = (callback: (payment: Payment) => unknown) =>
  watch(lastPaidPayment, (payment) => payment && callback(payment))

/** A page has learnt from the server that the user owns the product. Then the server also has the money for it. */
export function confirmPaymentOf(product: Product) {
  for (const payment of payments()) {
    if (payment.state === 'paid' && isSameProduct(payment.product, product)) applyEvent(payment, 'confirmed')
  }
}

// Questions about one payment

export const wasPaid = ({ state }: Payment) => outcomeOf(state) === 'paid'

/** Whether the user may have paid or may still be paying, and nobody knows the result yet. */
export const isPending = ({ state }: Payment) => Boolean(paymentStates[state].resultSources) && state !== 'paid'

/** Whether the next result of the cashier or the card page belongs to this payment: these results name no order. */
export const awaitsChannelResult = (payment: Payment) => hasResultSource(payment, 'channel')

/** Whether the server's list of payments can tell the result. */
export const awaitsServer = (payment: Payment) => hasResultSource(payment, 'server')

/** Channels take the money for an order for two hours at most. */
const MAX_PAYMENT_MS = 2 * 3600_000
/** The server knows of a payment at most this long after the user has paid. */
export const MAX_SERVER_DELAY_MS = 12_000

/** Whether the server would know of the money by now, if the user had paid. */
export function isExpired({ createdAt, state, expiresAt, returnedAt = Date.now() }: Payment) {
  let lastPossibleAt = createdAt + MAX_PAYMENT_MS
  // Nobody pays for a closed order, except a user who was just paying when it closed.
  if (expiresAt && state !== 'paid') lastPossibleAt = Math.min(Math.max(expiresAt, returnedAt), lastPossibleAt)
  return Date.now() > lastPossibleAt + MAX_SERVER_DELAY_MS
}

/** The cashier's result names no order. It says nothing while another payment also waits for one. */
export function isCashierResultAmbiguous(payment: Payment) {
  if (payment.method !== METHOD.CASHIER) return false
  return storedPayments.all().some((other) => {
    const isOther = other.createdAt !== payment.createdAt
    const isWaiting = other.method === METHOD.CASHIER && !other.isFree && !other.resultReceivedAt
    return isOther && isWaiting && Date.now() - other.createdAt < MAX_PAYMENT_MS
  })
}

// Questions about products and orders. Components that ask them are updated when a payment changes.

export const isSameProduct = (one: Product, other: Product) =>
  one.kind === other.kind && String(one.id) === String(other.id)

/** A payment that is paid, while the server doesn't know of the money yet. Its product isn't sold again meanwhile. */
export const findUnconfirmedPayment = (matches: (payment: Payment) => boolean) =>
  payments().find((payment) => payment.state === 'paid' && matches(payment))

/** Whether one of the products is paid, while the server doesn't know of the money yet. */
export const isAwaitingConfirmation = (...products: Product[]) =>
  findUnconfirmedPayment((payment) => products.some((product) => isSameProduct(payment.product, product))) !== undefined

export const isOrderAwaitingConfirmation = (orderNo: number | string | undefined) =>
  findUnconfirmedPayment((payment) => payment.orderNo === String(orderNo)) !== undefined

export const isOrderConfirmed = (orderNo: number | string) =>
  payments().some((payment) => payment.state === 'confirmed' && payment.orderNo === String(orderNo))

/** Whether the order may have been paid, and nobody knows yet. */
export const isOrderPending = (orderNo: string) =>
  payments().some((payment) => payment.orderNo === orderNo && isPending(payment))

/** What buttons and messages say while a payment awaits its confirmation. */
export const CONFIRMING_RESULT = '支付结果确认中'
export const DO_NOT_PAY_AGAIN = '请勿重复支付'
export const CONFIRMING_DO_NOT_PAY_AGAIN = `${CONFIRMING_RESULT}，${DO_NOT_PAY_AGAIN}`

// Notices for the user, which `PaymentNotice.vue` shows above all pages

/** The latest payment about which the user has to be told. */
export const findUnreadNotice = () =>
  payments()
    .filter(({ hasUnreadNotice }) => hasUnreadNotice)
    .at(-1)

export function setUnreadNotice(payment: Payment, hasUnreadNotice: boolean) {
  const stored = findStoredPayment(payment)
  if (stored) storedPayments.put({ ...stored, hasUnreadNotice })
}
