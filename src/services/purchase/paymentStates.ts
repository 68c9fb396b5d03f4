import type { Payment } from './payments'

/**
 * The states of a payment, and the events that change them.
 *
 * A channel is whoever takes the money: WeChat, Alipay, the cashier (a mini program in WeChat) or the bank of a card.
 * These are the usual ways through the states:
 *
 *     new → paying → paid → confirmed                  with WeChat, Alipay or the cashier
 *     new → choosingCard → paying → paid → confirmed   with a bank card
 *     new → submitted → confirmed                      with coins, or with beans that cover the price
 *     paying → unknown → confirmed                     the user returns to the app, and no result is known yet
 *     paying → inBackground → confirmed                the user buys something else before the result is known
 *
 * From every state but `new` and `confirmed` a payment can become `unpaid`.
 */
export type PaymentState =
  /** Nobody has been asked for money yet. Such a payment isn't stored. */
  | 'new'
  /** The server was asked to take coins or beans. Its response is on the way, or was lost. */
  | 'submitted'
  /** The user is choosing a bank card. The bank hasn't been asked for money, so leaving now costs nothing. */
  | 'choosingCard'
  /** The channel was asked for the money, and the user is paying there. */
  | 'paying'
  /** The user has returned to the app, and it isn't known whether they have paid. */
  | 'unknown'
  /**
   * The result is still unknown, and the user is buying something else by now. No page waits for this payment any more.
   */
  | 'inBackground'
  /** The channel has reported success. The server records the payment some seconds later. */
  | 'paid'
  /** The server has recorded the payment. This is final. */
  | 'confirmed'
  /** The user hasn't paid, as far as the app knows. A late report of success still counts. */
  | 'unpaid'

/** Events with which a payment begins. */
export type StartEvent =
  /** The server is asked to take coins or beans. */
  | 'deductionRequested'
  /** The user is shown their bank cards, at first or after the bank has refused one. */
  | 'cardListOpened'
  /** The channel is asked for the money. */
  | 'moneyRequested'

/** What the app has learned about the result of a payment. Most of these lead to the state of the same name. */
export type ResultEvent =
  /** The channel reports success. */
  | 'paid'
  /** The channel reports that the user hasn't paid. */
  | 'unpaid'
  /** The server has recorded the payment, or its records show that the user owns the product. */
  | 'confirmed'
  /** The user isn't paying any more, and neither the channel nor the server knows the result yet. */
  | 'noResultYet'
  /**
   * The payment can no longer succeed: its order was closed or has expired, a new order has replaced it, or the server
   * has refused to take coins or beans.
   */
  | 'voided'

export type PaymentEvent =
  | StartEvent
  | ResultEvent
  /** The user buys something else that doesn't affect this order. */
  | 'otherPurchaseStarted'

/** What the user is told. `unknown`: the money may have been taken. */
export type PayOutcome = 'paid' | 'unpaid' | 'unknown'

/** Who may know the result of a payment. */
export type ResultSource =
  /** The page that sells the product, which can find out whether the user owns it. */
  | 'sellingPage'
  | 'channel'
  /** The server's records of payments and products. */
  | 'server'

interface StateRules {
  /** The state that follows each event. An event that isn't listed changes nothing. */
  transitions: Partial<Record<PaymentEvent, PaymentState>>
  /** If true, the user may have paid or may still be paying, and the result isn't known yet. */
  isPending?: true
  /** Who is asked for the result, in this order. */
  resultSources?: ResultSource[]
  /** If true, the app asks for the result again and again until the state changes. */
  isPolled?: true
  /** What the user is told where no page shows the result. */
  outcome?: PayOutcome
}

const RESULT_TRANSITIONS = { paid: 'paid', confirmed: 'confirmed', unpaid: 'unpaid', voided: 'unpaid' } as const

export const paymentStates: Record<PaymentState, StateRules> = {
  new: {
    transitions: { deductionRequested: 'submitted', cardListOpened: 'choosingCard', moneyRequested: 'paying' },
  },
  submitted: {
    transitions: { confirmed: 'confirmed', voided: 'unpaid' },
    isPending: true,
    // There is no order yet, so neither a channel nor the server can be asked about this payment.
    resultSources: ['sellingPage'],
  },
  choosingCard: {
    transitions: {
      ...RESULT_TRANSITIONS,
      moneyRequested: 'paying',
      noResultYet: 'unpaid',
      otherPurchaseStarted: 'unpaid',
    },
    isPending: true,
    resultSources: ['channel'],
  },
  paying: {
    transitions: {
      ...RESULT_TRANSITIONS,
      cardListOpened: 'choosingCard',
      noResultYet: 'unknown',
      otherPurchaseStarted: 'inBackground',
    },
    isPending: true,
    resultSources: ['sellingPage', 'channel', 'server'],
  },
  unknown: {
    transitions: { ...RESULT_TRANSITIONS, otherPurchaseStarted: 'inBackground' },
    isPending: true,
    resultSources: ['sellingPage', 'channel', 'server'],
    isPolled: true,
    outcome: 'unknown',
  },
  inBackground: {
    transitions: RESULT_TRANSITIONS,
    isPending: true,
    // The channel's next result belongs to the purchase that the user has started since.
    resultSources: ['sellingPage', 'server'],
    isPolled: true,
    outcome: 'unknown',
  },
  paid: {
    // The channel's report was wrong if the server has closed the order, or still hasn't recorded the payment after
    // `MAX_PAYMENT_MS`.
    transitions: { confirmed: 'confirmed', voided: 'unpaid' },
    resultSources: ['server'],
    isPolled: true,
    outcome: 'paid',
  },
  confirmed: {
    transitions: {},
    outcome: 'paid',
  },
  unpaid: {
    transitions: {
      paid: 'paid',
      confirmed: 'confirmed',
      // The card page may still be open below the page on which the user has bought something else since.
      cardListOpened: 'choosingCard',
      moneyRequested: 'paying',
    },
    outcome: 'unpaid',
  },
}

const hasResultSource = ({ state }: Payment, source: ResultSource) =>
  Boolean(paymentStates[state].resultSources?.includes(source))

export const getOutcome = ({ state }: Payment) => paymentStates[state].outcome
export const isPending = ({ state }: Payment) => paymentStates[state].isPending === true

/** Whether the channel or the server has reported that the user has paid. */
export const wasPaid = ({ state }: Payment) => state === 'paid' || state === 'confirmed'

/**
 * Whether a result that the cashier or the card page has stored may belong to this payment: these results name no
 * order.
 */
export const awaitsChannelResult = (payment: Payment) => hasResultSource(payment, 'channel')

/** Whether the server can be asked for the result. */
export const awaitsServer = (payment: Payment) => hasResultSource(payment, 'server')
