import { ACTIVITY_TYPE, INTRO_STATUS as STATUS, INVITATION_TYPE } from '@/apis/records/tickets'
import { getPromoterId } from '@/features/tickets/introActions'
import type { Query } from '@/navigation'
import { QUERY_TYPE, type QueryType } from '@/services/purchase'

/** `type` of a pay request for a class. */
export const CLASS_ORDER = { DEPOSIT: 1, REGULAR: 2, RETRAIN: 3 } as const

interface PayType {
  /** Stands before the amount. */
  label: string
  queryType: QueryType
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

const PAY_TYPES: Partial<Record<number, PayType>> = {
  [STATUS.DEPOSIT]: DEPOSIT,
  [STATUS.PRESALE_BALANCE]: BALANCE,
  [STATUS.BALANCE]: BALANCE,
  [STATUS.RETRAIN]: RETRAIN,
}

/** What the user signs up for, according to the route of the page. */
export function parseSignUpQuery(query: Query) {
  const payType = Number(query.payType) || -1
  const isOnline = query.onLine === '1'
  const isPresale = payType <= STATUS.PRESALE_BALANCE
  const activityType = isOnline ? ACTIVITY_TYPE.ONLINE : ACTIVITY_TYPE.OFFLINE
  return {
    ...(PAY_TYPES[payType] ?? FULL_PRICE),
    payType,
    isPresale,
    presellType: payType === STATUS.DEPOSIT ? INVITATION_TYPE.DEPOSIT : INVITATION_TYPE.PRESALE,
    activityType,
    /** Orders distinguish presales, too. */
    orderActivityType: isPresale && !isOnline ? ACTIVITY_TYPE.PRESALE : activityType,
    promoteId: getPromoterId(query),
    activityId: Number(query.activityId) || 0,
    strategyId: query.strategyId || 0,
  }
}
