/**
 * The sign-up form for a training, and the orders that users place with it. `training.ts` explains the terms. Field
 * names are the server's.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { Flag, ServerTime } from './common'
import type { Prices, TRAIN_TYPE } from './training'

/**
 * A field that the organizers have added to the sign-up form. An order contains the field again, together with its
 * `value`.
 */
export interface ClientConfigField {
  type: string
  title: string
  /** 1 if the form shows the field. */
  status: number
  value?: string | number
  /** A hint for the user. */
  desc?: string
}

/** What the user chooses in the sign-up form: an exam, or a price option of a summit (see `SummitPriceOption`). */
export interface SignUpOption extends Prices {
  id: number
  itemName?: string
  /** The usual price, shown crossed out. */
  scribingPrice?: Amount
  surplusCount?: number
  isPurchased?: Flag
}

/** `saleType` of a ticket: whether the buyer can bring a companion. */
export const COMPANION_OPTION = { ALLOWED: 1, NOT_ALLOWED: 2 } as const

/** What the sign-up form shows. */
export interface TrainingBuyExplain extends Prices {
  type?: CodeOf<typeof TRAIN_TYPE>
  telephone?: string
  realName?: string
  idCard?: string
  /** With a number that isn't in `COMPANION_OPTION`, the buyer can't bring a companion either. */
  saleType?: CodeOf<typeof COMPANION_OPTION> | string
  isCombatStudent?: Flag
  /** The usual price, shown crossed out. */
  scribingPrice?: Amount
  /** The exams of an exam ticket, or the price options of a summit. */
  examItems?: SignUpOption[]
  clientConfigs?: ClientConfigField[]
  buyInstruction?: string
  buyImg?: string
  /** See `TrainingTicketDetail`. */
  paymentBusinessType?: number | string
  /** Whether the user can order lodging and meals after the ticket. */
  hasAccMealConfig?: boolean
  /**
   * Whether the price depends on who takes part. If so, a request that names the companion gets the two prices below.
   */
  individualQuoteRequired?: boolean
  /** What the buyer pays in total, also for the companion if there is one. */
  totalPrice?: Amount
  /** The part of `totalPrice` for the companion. */
  colleaguesPrice?: Amount
}

/** The `type` of an order: who takes part. */
export const PARTICIPANT_MODE = {
  /** Only the buyer, who could have brought a companion. */
  BUYER: 1,
  BUYER_AND_COMPANION: 2,
  /** A companion whom the user adds to their own ticket later. */
  ADDED_COMPANION: 3,
  /** Only the buyer, because the ticket doesn't allow a companion. */
  BUYER_OF_SINGLE_TICKET: 4,
} as const

/**
 * Codes with which the server rejects an order. `SIGN_UP_BY_PHONE`: customer service signs the user up for this
 * training.
 */
export const TRAINING_ERROR = { SOLD_OUT: 350068, SIGN_UP_BY_PHONE: 350069 } as const

/**
 * The `type` in the response to an order: whose identity number the server has rejected, and why. `…_MISMATCH`: the
 * number doesn't belong to the name. `…_USED`: somebody has already signed up with the number.
 */
export const IDENTITY_ERROR = { BUYER_MISMATCH: 1, BUYER_USED: 2, COMPANION_MISMATCH: 3, COMPANION_USED: 4 } as const

export interface TrainingOrderResult {
  /** Which identity number the server has rejected. Missing if it has accepted the order. */
  type?: CodeOf<typeof IDENTITY_ERROR>
  /** `TRAINING_ERROR.SOLD_OUT` if the order was rejected because there are no tickets left. */
  code?: number
  orderId?: number
  orderCode?: string
  totalPrice?: Amount
}

export const ORDER_STATUS = { UNPAID: 0, COMPANION_UNPAID: 1, PAID: 2, REFUNDED: 3, PARTLY_REFUNDED: 4 } as const

/** `UPGRADED`: the person has exchanged the ticket for a more expensive one. */
export const PERSON_STATUS = { UNPAID: 0, PAID: 1, REFUNDING: 2, REFUNDED: 3, UPGRADED: 5 } as const

/** The `sourceValue` of a person in an order, and the `orderSource` in the request that cancels their order. */
export const PERSON_ROLE = { BUYER: 1, COMPANION: 3 } as const

/** One of the people in an order. A companion who was added later has an order of their own. */
export interface TrainingOrderPerson {
  orderStatus?: CodeOf<typeof PERSON_STATUS>
  orderNum?: string
  orderId?: number
  /** The number of seconds until the unpaid order expires. */
  surplusTime?: number
  createTime?: ServerTime
  price?: Amount
  sourceValue?: CodeOf<typeof PERSON_ROLE>
  name?: string
  phone?: string
  idCard?: string
  refundTime?: ServerTime
  refundPrice?: Amount
  /** Why the ticket was refunded. */
  reason?: string
}

export interface TrainingOrder {
  orderNum?: string
  orderId?: number
  /** The number of seconds until the unpaid order expires. */
  surplusTime?: number
  payTime?: ServerTime
  ticketTotalPrice?: Amount
  orderStatus?: CodeOf<typeof ORDER_STATUS>
  /** Whether the user can add a companion. */
  enablePeers?: Flag
  ticketImg?: string
  trainingOrderInfoList?: TrainingOrderPerson[]
}

// The platform's name for this type.
export type { SignUpOption as TrainingExamItem }
