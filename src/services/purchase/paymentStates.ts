import { METHOD } from '@/services/payCodes'
import { storedPayments, type Payment, type PaymentState } from './payments'

/** What can happen to a payment. The channel is WeChat, Alipay, the cashier or the bank of a card. */
export type PaymentEvent =
  /** The server is asked to take coins or beans. */
  | 'submitted'
  /** The user is shown their bank cards. */
  | 'cardListOpened'
  /** The channel is asked for the money. */
  | 'moneyRequested'
  /** The user buys something else that doesn't affect this order. */
  | 'otherPurchaseStarted'
  | ResultEvent

/** What the app has learned about the result of a payment. */
export type ResultEvent =
  /** The channel reports success. */
  | 'paid'
  /** The channel reports that the user hasn't paid. */
  | 'unpaid'
  /** The server has the money, or its records show that the user owns the product. */
  | 'confirmed'
  /** The user is back in the app, and neither the channel nor the server has told the result. */
  | 'returnedWithoutResult'
  /** Nobody can pay any more: the order was closed, or a new one has replaced it. */
  | 'orderClosed'

/** What the user is told. `unknown`: the money may have been taken. */
export type PayOutcome = 'paid' | 'unpaid' | 'unknown'

/**
 * Who may know the result: the record of the product (`ownership`), the channel, or the
 * server's list of payments (`server`).
 */
export type ResultSource = 'ownership' | 'channel' | 'server'

interface StateRules {
  /** The state that follows each event. An event that isn't listed changes nothing. */
  transitions: Partial<Record<PaymentEvent, PaymentState>>
  /** The user may have paid or may still be paying, and the result isn't known yet. */
  isPending?: true
  /** Who is asked for the result, in this order. */
  resultSources?: ResultSource[]
  /** The app asks for the result again and again until the state changes. */
  isPolled?: true
  /** What the user is told where no page shows the result. */
  outcome?: PayOutcome
}

const RESULT_TRANSITIONS = { paid: 'paid', confirmed: 'confirmed', unpaid: 'unpaid', orderClosed: 'unpaid' } as const

/** `PaymentState` explains the states. */
export const paymentStates: Record<PaymentState, StateRules> = {
  new: {
    transitions: { submitted: 'submitted', cardListOpened: 'choosingCard', moneyRequested: 'paying' },
  },
  submitted: {
    transitions: { confirmed: 'confirmed', orderClosed: 'unpaid' },
    isPending: true,
    // There is no order yet, so neither a channel nor the server's list of payments knows of this payment.
    resultSources: ['ownership'],
  },
  choosingCard: {
    transitions: {
      ...RESULT_TRANSITIONS,
      moneyRequested: 'paying',
      returnedWithoutResult: 'unpaid',
      otherPurchaseStarted: 'unpaid',
    },
    isPending: true,
    resultSources: ['channel'],
  },
  paying: {
    transitions: {
      ...RESULT_TRANSITIONS,
      cardListOpened: 'choosingCard',
      returnedWithoutResult: 'unknown',
      otherPurchaseStarted: 'inBackground',
    },
    isPending: true,
    resultSources: ['ownership', 'channel', 'server'],
  },
  unknown: {
    transitions: { ...RESULT_TRANSITIONS, otherPurchaseStarted: 'inBackground' },
    isPending: true,
    resultSources: ['ownership', 'channel', 'server'],
    isPolled: true,
    outcome: 'unknown',
  },
  inBackground: {
    transitions: RESULT_TRANSITIONS,
    isPending: true,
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

const hasResultSource = ({ state }: Payment, source: ResultSource) =>
  Boolean(paymentStates[state].resultSources?.includes(source))

export const getOutcome = ({ state }: Payment) => paymentStates[state].outcome
export const wasPaid = (payment: Payment) => getOutcome(payment) === 'paid'
export const isPending = ({ state }: Payment) => paymentStates[state].isPending === true

/** Whether the next result of the cashier or the card page belongs to this payment: these results name no order. */
export const awaitsChannelResult = (payment: Payment) => hasResultSource(payment, 'channel')

/** Whether the server's list of payments can tell the result. */
export const awaitsServer = (payment: Payment) => hasResultSource(payment, 'server')

/** Channels take the money for an order for two hours at most. */
const MAX_PAYMENT_MS = 2 * 3600_000
/** The server knows of a payment at most this long after the user has paid. */
export const MAX_SERVER_DELAY_MS = 12_000

/** Whether the server would know of the money by now, if the user had paid. */
export function isTooLateForResult({ createdAt, state, expiresAt, returnedAt = Date.now() }: Payment): boolean {
  let lastPossibleAt = createdAt + MAX_PAYMENT_MS
  if (expiresAt && state !== 'paid') {
    // Nobody pays for an expired order, except a user who was already paying when it expired.
    const lastPaymentAt = Math.max(expiresAt, returnedAt)
    lastPossibleAt = Math.min(lastPaymentAt, lastPossibleAt)
  }
  return Date.now() > lastPossibleAt + MAX_SERVER_DELAY_MS
}

/** The cashier's result names no order. So it is ambiguous while another payment also waits for one. */
export function isCashierResultAmbiguous(payment: Payment): boolean {
  if (payment.method !== METHOD.CASHIER) return false
  return storedPayments.getAll().some((other) => {
    const isOther = other.createdAt !== payment.createdAt
    const isWaiting = other.method === METHOD.CASHIER && !other.isFree && !other.resultReceivedAt
    return isOther && isWaiting && Date.now() - other.createdAt < MAX_PAYMENT_MS
  })
}
