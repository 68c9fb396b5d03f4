import type { Amount } from '@/utils/prices'
// Commissions of an assistant, who sells tickets to practical classes. A class takes place several times: see
// `tickets.ts`. Each of these times is an activity.

/** The assistant has earned the commission for a student once the student has signed in at the class. */
export const COMMISSION_STATE = { ANY: 0, PENDING: 1, EARNED: 2 } as const

interface ProfitTotals {
  /** Commissions for students who have signed in. */
  finishTotalMoney?: Amount
  /** Commissions for students who haven't signed in yet. */
  noSignInTotalMoney?: Amount
}

/** The endpoints for an activity need these fields in addition to its id. */
export interface ActivityKeys {
  activityType?: number
  strategyId?: number
  typeId?: number
}

export interface ProfitStudentItem extends ActivityKeys {
  userImageUrl?: string
  name?: string
  telephone?: string
  /** One of `COMMISSION_STATE`, but never `ANY`. */
  state?: number
  /** The commission. */
  money?: Amount
  /** What the student has paid. */
  price?: Amount
  /** The student has exchanged a voucher for the ticket. */
  ticketExchange?: boolean | number
  payTime?: number | string
  activityTitle?: string
  activityId?: number
}

export interface ProfitListPage extends ProfitTotals {
  profitPojoList?: ProfitStudentItem[]
}

export interface ActivityProfit extends ProfitTotals {
  title?: string
  newSignUpTotal?: number | string
  /** How many students have attended the class before. */
  oldSignUpTotal?: number | string
}

export interface ActivityProfitItem extends ActivityProfit, ActivityKeys {
  id?: number
}

export interface PracticeTypeItem {
  typeId: number
  typeName?: string
}
