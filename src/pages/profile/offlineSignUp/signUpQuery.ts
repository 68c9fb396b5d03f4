import { INTRO_STATUS } from '@/apis/records/classSignUp'
import { INVITATION_TYPE } from '@/apis/records/ticketInvitations'
import { ACTIVITY_TYPE } from '@/apis/records/tickets'
import { getPromoterId } from '@/features/tickets/getPromoterId'
import type { Query } from '@/navigation'
import { QUERY_TYPE, type QueryType } from '@/services/purchase'

/** What the user pays for: the `type` of a pay request for a class, and the `orderType` of a payment by bank card. */
export const CLASS_ORDER_TYPE = { DEPOSIT: 1, REGULAR: 2, RETRAIN: 3 } as const

/** What the user pays for: texts for the form, and codes for the payment. */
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

/** What the user pays for, by `INTRO_STATUS`. With any other status, they pay the full price. */
const PAYMENT_KINDS: Partial<Record<number, PaymentKind>> = {
  [INTRO_STATUS.PAY_DEPOSIT]: DEPOSIT,
  [INTRO_STATUS.PAY_VOUCHER_BALANCE]: BALANCE,
  [INTRO_STATUS.PAY_TICKET_BALANCE]: BALANCE,
  [INTRO_STATUS.RETRAIN]: RETRAIN,
}

/** Stands for a missing status. The link then leads to a presale. */
const NO_STATUS = -1
/**
 * Statuses up to this one, including `NO_STATUS`, belong to a presale. Those above belong to an activity, which is a
 * class with a fixed date.
 */
const LAST_PRESALE_STATUS = INTRO_STATUS.PAY_VOUCHER_BALANCE
/** The `onLine` of links to online activities. */
const ONLINE = '1'

/** Reads from the query of the page what the user signs up for, and what they pay for. */
export function parseSignUpQuery(query: Query) {
  // The query and the server call this `payType`, but it is one of `INTRO_STATUS`.
  const introStatus = Number(query.payType) || NO_STATUS
  const isOnline = query.onLine === ONLINE
  const isPresale = introStatus <= LAST_PRESALE_STATUS
  const activityType = isOnline ? ACTIVITY_TYPE.ONLINE : ACTIVITY_TYPE.OFFLINE
  const paymentKind = PAYMENT_KINDS[introStatus] ?? FULL_PRICE
  return {
    ...paymentKind,
    introStatus,
    isPresale,
    /** Only used in a presale. */
    invitationType: introStatus === INTRO_STATUS.PAY_DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE,
    activityType,
    /** The `activityType` of orders. Only orders have a separate type for presales. */
    orderActivityType: isPresale && !isOnline ? ACTIVITY_TYPE.PRESALE : activityType,
    promoteId: getPromoterId(query),
    /** 0 if the link has none, as in a presale. */
    activityId: Number(query.activityId) || 0,
    strategyId: query.strategyId || 0,
  }
}
