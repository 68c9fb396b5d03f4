import { ACTIVITY_TYPE, INTRO_STATUS, INVITATION_TYPE } from '@/apis/records/tickets'
import { getPromoterId } from '@/features/tickets/getPromoterId'
import type { Query } from '@/navigation'
import { QUERY_TYPE, type QueryType } from '@/services/purchase'

/** The `type` of a pay request for a class. */
export const CLASS_ORDER = { DEPOSIT: 1, REGULAR: 2, RETRAIN: 3 } as const

interface PayType {
  /** Stands before the amount. */
  label: string
  queryType: QueryType
  /** One of `CLASS_ORDER`. */
  orderType: number
  /** Shown above the pay button. */
  tip?: string
}

const FULL_PRICE: PayType = { label: '价格', queryType: QUERY_TYPE.CLASS, orderType: CLASS_ORDER.REGULAR }
const BALANCE: PayType = {
  label: '尾款',
  queryType: QUERY_TYPE.CLASS_BALANCE,
  orderType: CLASS_ORDER.REGULAR,
  tip: '您已支付订金，本次报名需要补交尾款',
}
const DEPOSIT: PayType = {
  label: '订金',
  queryType: QUERY_TYPE.CLASS_DEPOSIT,
  orderType: CLASS_ORDER.DEPOSIT,
  tip: '当前金额为订金价格，请联系助教或在报名时支付尾款',
}
const RETRAIN: PayType = { label: '复训', queryType: QUERY_TYPE.CLASS_AGAIN, orderType: CLASS_ORDER.RETRAIN }

/** What the user pays, by the `payType` in the route (one of `INTRO_STATUS`). With any other value, they pay the full price. */
const PAY_TYPES: Partial<Record<number, PayType>> = {
  [INTRO_STATUS.PAY_DEPOSIT]: DEPOSIT,
  [INTRO_STATUS.PAY_VOUCHER_BALANCE]: BALANCE,
  [INTRO_STATUS.PAY_TICKET_BALANCE]: BALANCE,
  [INTRO_STATUS.RETRAIN]: RETRAIN,
}

/** Used if the route has no `payType`. Like all low numbers, it stands for a presale. */
const NO_PAY_TYPE = -1
/** The `onLine` of links to online activities. */
const ONLINE = '1'

/** Reads from the route of the page what the user signs up for. */
export function parseSignUpQuery(query: Query) {
  const payType = Number(query.payType) || NO_PAY_TYPE
  const isOnline = query.onLine === ONLINE
  // Up to this number, `INTRO_STATUS` is about the time before the next activity of the class is fixed.
  const isPresale = payType <= INTRO_STATUS.PAY_VOUCHER_BALANCE
  const activityType = isOnline ? ACTIVITY_TYPE.ONLINE : ACTIVITY_TYPE.OFFLINE
  return {
    ...(PAY_TYPES[payType] ?? FULL_PRICE),
    payType,
    isPresale,
    presellType: payType === INTRO_STATUS.PAY_DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE,
    activityType,
    /** Unlike other requests, orders have a type of their own for presales. */
    orderActivityType: isPresale && !isOnline ? ACTIVITY_TYPE.PRESALE : activityType,
    promoteId: getPromoterId(query),
    activityId: Number(query.activityId) || 0,
    strategyId: query.strategyId || 0,
  }
}
