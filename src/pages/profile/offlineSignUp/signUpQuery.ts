import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { INVITATION_TYPE } from '@/apis/records/ticketInvitations'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { getPromoterId } from '@/features/tickets/getPromoterId'
import type { Query } from '@/navigation'
import { QUERY_TYPE, type QueryType } from '@/services/purchase'

/**
 * What an order for a class is for. Pay requests contain this as `type`, and those for a payment by bank card as
 * `orderType`.
 */
export const CLASS_ORDER_TYPE = { DEPOSIT: 1, REGULAR: 2, RETRAIN: 3 } as const

/** One of the ways in which users pay for a class, with its texts on the form. */
interface PaymentKind {
  /** Stands before the amount. */
  label: string
  queryType: QueryType
  orderType: (typeof CLASS_ORDER_TYPE)[keyof typeof CLASS_ORDER_TYPE]
  /** Shown above the pay button. */
  tip?: string
}

const FULL_PRICE: PaymentKind = { label: '价格', queryType: QUERY_TYPE.CLASS, orderType: CLASS_ORDER_TYPE.REGULAR }
const BALANCE: PaymentKind = {
  label: '尾款',
  queryType: QUERY_TYPE.CLASS_BALANCE,
  orderType: CLASS_ORDER_TYPE.REGULAR,
  tip: '您已支付订金，本次报名需要补交尾款',
}
const DEPOSIT: PaymentKind = {
  label: '订金',
  queryType: QUERY_TYPE.CLASS_DEPOSIT,
  orderType: CLASS_ORDER_TYPE.DEPOSIT,
  tip: '当前金额为订金价格，请联系助教或在报名时支付尾款',
}
const RETRAIN: PaymentKind = { label: '复训', queryType: QUERY_TYPE.CLASS_AGAIN, orderType: CLASS_ORDER_TYPE.RETRAIN }

/** How users with each `INTRO_STATUS` pay. All others pay the full price. */
const PAYMENT_KINDS: Partial<Record<number, PaymentKind>> = {
  [INTRO_STATUS.PAY_DEPOSIT]: DEPOSIT,
  [INTRO_STATUS.PAY_VOUCHER_BALANCE]: BALANCE,
  [INTRO_STATUS.PAY_TICKET_BALANCE]: BALANCE,
  [INTRO_STATUS.RETRAIN]: RETRAIN,
}

/**
 * With one of these, the user signs up for an activity, which is a class with a fixed date. With any other status, or
 * without one, the class is in presale.
 */
const ACTIVITY_STATUSES: number[] = [
  INTRO_STATUS.BUY_TICKET,
  INTRO_STATUS.PAY_TICKET_BALANCE,
  INTRO_STATUS.RETRAIN,
  INTRO_STATUS.EXCHANGE_VOUCHER,
]

/** The `onLine` of links to online activities. */
const ONLINE = '1'

export type SignUpQuery = ReturnType<typeof parseSignUpQuery>

/** Reads from the query of the page what the user signs up for, and how they pay. */
export function parseSignUpQuery(query: Query) {
  // The status of the user on the page that introduces the class. The query and the server call it `payType`.
  const introStatus = Number(query.payType)
  const isPresale = !ACTIVITY_STATUSES.includes(introStatus)
  const isOnline = query.onLine === ONLINE
  const activityType = isOnline ? ACTIVITY_TYPE.ONLINE : ACTIVITY_TYPE.OFFLINE
  return {
    introStatus,
    paymentKind: PAYMENT_KINDS[introStatus] ?? FULL_PRICE,
    isPresale,
    /** Only used in a presale. */
    invitationType: introStatus === INTRO_STATUS.PAY_DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE,
    activityType,
    /** The `activityType` of orders. Only orders have a separate type for presales. */
    orderActivityType: isPresale && !isOnline ? ACTIVITY_TYPE.PRESALE : activityType,
    promoterId: getPromoterId(query),
    /** 0 if the link has none, as in a presale. */
    activityId: Number(query.activityId) || 0,
    /** The id of the class, which the server calls a strategy. */
    strategyId: query.strategyId || 0,
  }
}
