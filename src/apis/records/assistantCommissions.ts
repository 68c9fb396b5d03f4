/**
 * Commissions of an assistant: a member of staff who sells tickets to practical classes. A class runs several times,
 * and the server calls each run an "activity" (see `tickets.ts`). Field names are the server's, which calls a
 * commission a "profit".
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { Flag, ServerTime } from './common'
import type { ACTIVITY_TYPE } from './tickets'

/**
 * An assistant earns the commission for a student once the student has signed in at the class. `ANY` is only a filter.
 */
export const COMMISSION_STATE = { ANY: 0, PENDING: 1, EARNED: 2 } as const

interface ProfitTotals {
  /** Commissions for students who have signed in. */
  finishTotalMoney?: Amount
  /** Commissions for students who haven't signed in yet. */
  noSignInTotalMoney?: Amount
}

/** Requests about an activity contain these fields in addition to its id. */
export interface ActivityKeys {
  activityType?: CodeOf<typeof ACTIVITY_TYPE>
  /** The id of the class. */
  strategyId?: number
  /** The id of a `PracticeTypeItem`. */
  typeId?: number
}

/** A student who has bought a ticket from the assistant, with the commission for it. */
export interface StudentCommission extends ActivityKeys {
  userImageUrl?: string
  name?: string
  telephone?: string
  /** Never `ANY`. */
  state?: CodeOf<typeof COMMISSION_STATE>
  /** The commission. */
  money?: Amount
  /** What the student has paid. */
  price?: Amount
  /** Whether the student has exchanged a voucher for the ticket. */
  ticketExchange?: Flag
  payTime?: ServerTime
  activityTitle?: string
  activityId?: number
}

export interface StudentCommissionPage extends ProfitTotals {
  profitPojoList?: StudentCommission[]
}

/** The commissions for one activity. */
export interface ActivityProfit extends ProfitTotals {
  title?: string
  /** The number of students who attend the class for the first time. */
  newSignUpTotal?: number | string
  /** The number of students who have attended the class before. */
  oldSignUpTotal?: number | string
}

/** An activity in the list of activities. */
export interface ActivityCommission extends ActivityProfit, ActivityKeys {
  id?: number
}

/** A type of practical class, by which the user can filter the list of activities. */
export interface PracticeTypeItem {
  typeId: number
  typeName?: string
}

// The platform's names for these types.
export type {
  StudentCommission as ProfitStudentItem,
  StudentCommissionPage as ProfitListPage,
  ActivityCommission as ActivityProfitItem,
}
