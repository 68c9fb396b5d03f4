/**
 * Events for which the app sells tickets: camps, summits, exams and others. The server calls all of them trainings. A
 * ticket may be sold in several price options, such as seats in the front or in the back.
 *
 * Field names are the server's. The server's words, and the app's:
 * - combat student: an alumnus, who has attended a practical class
 * - colleague, peer: a companion
 * - item, sku: a price option
 * - accMeal: lodging with meals (see `lodging.ts`)
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { Flag, MaybeId, ServerTime } from './common'
import type { LodgingFlags } from './lodging'

/**
 * The kinds of training. A ticket has this number in `trainType`, and a sign-up form in `type`. A sojourn is a stay at
 * a health resort.
 */
export const TRAIN_TYPE = { PLAIN: 1, EXAM: 2, CAMP: 3, OTHER_CAMP: 4, SUMMIT: 5, SOJOURN: 6, AI: 7 } as const

/** `applyStatus` of a training. */
export const APPLY_STATUS = { NOT_STARTED: 1, ON_SALE: 2, SOLD_OUT: 3 } as const

export interface TrainingCampListItem {
  id?: number
  title?: string
  listPageImg?: string
  applyStatus?: CodeOf<typeof APPLY_STATUS>
  enrolledCount?: number
  totalCount?: number
}

/** The list of training camps. The server sends it in any of these three forms. */
export type TrainingCampPage =
  TrainingCampListItem[] | { resultList?: TrainingCampListItem[]; list?: TrainingCampListItem[] }

/** The prices of a ticket, in yuan. */
export interface Prices {
  price?: Amount
  /** The lower price for alumni. Not every ticket has one. */
  combatPrice?: Amount
}

/** A price option of a summit. */
export interface SummitPriceOption extends Prices {
  id: number
  priceName?: string
  /** How many tickets are left. */
  ticketCount?: number
}

/** A price option of a ticket to any other training. */
export interface TicketPriceOption extends Prices {
  id: number
  name?: string
  /** How many tickets are left. */
  surplusCount?: number
}

/** The `type` of a `TrainingTicketDetail` whose page shows the price, the time and the place. */
export const PAGE_WITH_DETAILS = 1

/** What the page of a ticket shows. */
export interface TrainingTicketDetail extends LodgingFlags {
  /** The server may also send the number as a string. */
  trainType?: CodeOf<typeof TRAIN_TYPE> | string
  /**
   * `PAGE_WITH_DETAILS` or another number. This isn't a `TRAIN_TYPE`, although the `type` of the sign-up form is one.
   */
  type?: number
  title?: string
  ticketImg?: string
  price?: Amount
  address?: string
  /** How many tickets are left. */
  surplusCount?: number
  isCombatStudent?: Flag
  /** The price options of a summit. */
  priceItem?: SummitPriceOption[]
  /** The price options of any other ticket. */
  ticketList?: TicketPriceOption[]
  shareTitle?: string
  shareContent?: string
  shareImg?: string
  instructions?: string
  ticketDetails?: string
  startTime?: ServerTime
  endTime?: ServerTime
  /** The beginning of the sale. */
  applyTime?: ServerTime
  /** 1 if lodging can be ordered, in the app's own form or in the shop. */
  supportAccMeal?: number
  /**
   * The kind of product, with which the app requests the payment methods. If it is missing, the app derives it from the
   * type of the training. That isn't possible for AI courses, so they always have it.
   */
  paymentBusinessType?: number | string
}

/** `buyMessage` is the text of the buy button, and also tells the app what the user can do. */
export const BUY_MESSAGE = {
  BUY: '立即购买',
  ADD_COMPANION: '添加同行人',
  BOUGHT: '已购买',
  SOLD_OUT: '已售罄',
  REFUNDED: '已退款',
  CLOSED: '活动已关闭',
} as const

/** What the user has bought of a ticket, and may buy. */
export interface TrainingTicketUserStatus extends LodgingFlags {
  /** One of `BUY_MESSAGE`, or another text, which the button only shows. */
  buyMessage?: string
  hasPaidTicket?: boolean
  /**
   * Whether the user can exchange the ticket for one of the `upgradeableItems`, which cost more, and pay the
   * difference.
   */
  canUpgrade?: boolean
  upgradeableItems?: SummitPriceOption[]
  /** What the user has paid for the ticket. */
  currentOrderPrice?: Amount
  currentOrderId?: MaybeId
  ticketNo?: string
  /** The number of seconds until the unpaid order expires. */
  surplusTime?: number
}

// The platform's name for this type.
export type { TicketPriceOption as TrainingSku }
