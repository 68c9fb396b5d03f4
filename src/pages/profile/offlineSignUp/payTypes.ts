import { CLASS_KIND, INTRO_STATUS as STATUS, INVITE_KIND } from '@/apis/records/tickets'
import { promoterIn } from '@/features/tickets/introStatus'
import type { Query } from '@/navigation'
import { QUERY_TYPE, type QueryType } from '@/services/purchase'

/** A pay request's `type` among class orders. */
export const CLASS_ORDER = { DEPOSIT: 1, PLACE: 2, RETRAIN: 3 } as const

interface PayType {
  label: string
  queryType: QueryType
  orderType: number
  /** Above the button. */
  tip?: string
}

const whole: PayType = { label: '价格', queryType: QUERY_TYPE.CLASS, orderType: CLASS_ORDER.PLACE }
const balance: PayType = {
  ...whole,
  label: '尾款',
  queryType: QUERY_TYPE.CLASS_BALANCE,
  tip: '您已支付订金，本次报名需要补交尾款',
}

const PAY_TYPES: Partial<Record<number, PayType>> = {
  [STATUS.DEPOSIT]: {
    label: '订金',
    queryType: QUERY_TYPE.CLASS_DEPOSIT,
    orderType: CLASS_ORDER.DEPOSIT,
    tip: '当前金额为订金价格，请联系助教或在报名时支付尾款',
  },
  [STATUS.PRESALE_BALANCE]: balance,
  [STATUS.BALANCE]: balance,
  [STATUS.RETRAIN]: { label: '复训', queryType: QUERY_TYPE.CLASS_AGAIN, orderType: CLASS_ORDER.RETRAIN },
}

/** What the page was opened for. */
export function wishOf(query: Query) {
  const payType = Number(query.payType) || -1
  const online = query.onLine === '1'
  const isPresale = payType <= STATUS.PRESALE_BALANCE
  const runKind = online ? CLASS_KIND.ONLINE : CLASS_KIND.OFFLINE
  return {
    ...(PAY_TYPES[payType] ?? whole),
    payType,
    isPresale,
    presellType: payType === STATUS.DEPOSIT ? INVITE_KIND.DEPOSIT : INVITE_KIND.PRESALE,
    runKind,
    orderKind: isPresale && !online ? CLASS_KIND.PRESALE : runKind,
    promoteId: promoterIn(query),
    activityId: Number(query.activityId) || 0,
    strategyId: query.strategyId || 0,
  }
}
