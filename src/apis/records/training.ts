import type { Amount } from '@/utils/prices'
import type { Flag, MaybeId } from './common'

/** `trainType` of a ticket, in orders also `type`. */
export const TRAIN_TYPE = { PLAIN: 1, EXAM: 2, CAMP: 3, OTHER_CAMP: 4, SUMMIT: 5, SOJOURN: 6, AI: 7 } as const
/** `applyStatus` of a training. */
export const APPLY_STATUS = { NOT_STARTED: 1, ON_SALE: 2, SOLD_OUT: 3 } as const
/** Codes with which the server rejects an order. With `SIGN_UP_BY_PHONE` the user can only sign up by phone. */
export const TRAINING_ERROR = { SOLD_OUT: 350068, SIGN_UP_BY_PHONE: 350069 } as const

export interface TrainingCampListItem {
  id?: number
  title?: string
  listPageImg?: string
  applyStatus?: number
  enrolledCount?: number
  totalCount?: number
}
export type TrainingCampPage = TrainingCampListItem[] | Partial<Record<'resultList' | 'list', TrainingCampListItem[]>>

export interface Prices {
  price?: Amount
  /** For alumni: users who have attended a practical class. */
  combatPrice?: Amount
}
/** A price option of a summit. */
export interface PriceItem extends Prices {
  id: number
  priceName?: string
  ticketCount?: number
}
/** A price option of another ticket. */
export interface TrainingSku extends Prices {
  id: number
  name?: string
  surplusCount?: number
}

/** For the lodging and the meals that a camp offers. */
export interface LodgingFlags {
  /** They are ordered in the app's own form. */
  hasAccMealConfig?: boolean
  hasAccMealOrder?: boolean
  /** There is an unpaid order. */
  hasPendingAccMealOrder?: boolean
}

/** `type` of a ticket whose page shows the price, the time and the place. */
export const TYPE_WITH_DETAILS = 1

export interface TrainingTicketDetail extends LodgingFlags {
  trainType?: number | string
  type?: number
  title?: string
  ticketImg?: string
  price?: Amount
  address?: string
  surplusCount?: number
  isCombatStudent?: Flag
  priceItem?: PriceItem[]
  ticketList?: TrainingSku[]
  shareTitle?: string
  shareContent?: string
  shareImg?: string
  instructions?: string
  ticketDetails?: string
  startTime?: string | number
  endTime?: string | number
  /** The beginning of the sale. */
  applyTime?: string | number
  /** 1 if lodging can be booked. */
  supportAccMeal?: number
  paymentBusinessType?: number | string
}

/** `buyMessage`: the server decides by these texts what the user can do. */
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
  buyMessage?: string
  hasPaidTicket?: boolean
  canUpgrade?: boolean
  upgradeableItems?: PriceItem[]
  currentOrderPrice?: Amount
  currentOrderId?: MaybeId
  ticketNo?: string
  /** Until the unpaid order expires, in seconds. */
  surplusTime?: number
}

/** A field that the organisers have added to the sign-up form. An order contains it again, together with its `value`. */
export interface ClientConfigField {
  type: string
  title: string
  /** Only 1 is in use. */
  status: number
  value?: string | number
  desc?: string
}

/** An exam that the user can choose, or a price option of a summit. */
export interface TrainingExamItem extends Prices {
  id: number
  itemName?: string
  scribingPrice?: Amount
  surplusCount?: number
  isPurchased?: Flag
}

/** `saleType` of a ticket. */
export const SALE_TYPE = { WITH_COMPANION: 1, WITHOUT_COMPANION: 2 } as const

/** What the sign-up form shows. If the request names the participants, it also contains the price for them. */
export interface TrainingBuyExplain extends Prices {
  /** The `trainType` of the ticket. */
  type?: number
  telephone?: string
  realName?: string
  idCard?: string
  saleType?: number | string
  isCombatStudent?: Flag
  scribingPrice?: Amount
  examItems?: TrainingExamItem[]
  clientConfigs?: ClientConfigField[]
  buyInstruction?: string
  buyImg?: string
  paymentBusinessType?: number | string
  hasAccMealConfig?: boolean
  individualQuoteRequired?: boolean
  totalPrice?: Amount
  colleaguesPrice?: Amount
}

/**
 * `type` of an order: for whom the tickets are. `ADDED_COMPANION` is somebody whom the user adds to their own ticket later.
 * `SINGLE_TICKET` is the buyer of a ticket whose `saleType` allows no companion.
 */
export const PARTICIPANTS = { BUYER: 1, BUYER_AND_COMPANION: 2, ADDED_COMPANION: 3, SINGLE_TICKET: 4 } as const
/** `type` of the response to an order: what is wrong with an identity number. */
export const IDENTITY_ERROR = { BUYER_MISMATCH: 1, BUYER_USED: 2, COMPANION_MISMATCH: 3, COMPANION_USED: 4 } as const

export interface TrainingOrderResult {
  /** One of `IDENTITY_ERROR` if the order was rejected. */
  type?: number
  code?: number
  orderId?: number
  orderCode?: string
  totalPrice?: Amount
}

export const ORDER_STATUS = { UNPAID: 0, COMPANION_UNPAID: 1, PAID: 2, REFUNDED: 3, PARTLY_REFUNDED: 4 } as const
export const PERSON_STATUS = { UNPAID: 0, PAID: 1, REFUNDING: 2, REFUNDED: 3, UPGRADED: 5 } as const
/** `sourceValue` and `orderSource`: for whom the ticket is. */
export const ORDER_SOURCE = { BUYER: 1, COMPANION: 3 } as const

export interface TrainingOrderPerson {
  orderStatus?: number
  orderNum?: string
  orderId?: number
  surplusTime?: number
  createTime?: number
  price?: Amount
  sourceValue?: number
  name?: string
  phone?: string
  idCard?: string
  refundTime?: number
  refundPrice?: Amount
  reason?: string
}

export interface TrainingOrder {
  orderNum?: string
  orderId?: number
  surplusTime?: number
  payTime?: number
  ticketTotalPrice?: Amount
  orderStatus?: number
  enablePeers?: Flag
  ticketImg?: string
  trainingOrderInfoList?: TrainingOrderPerson[]
}

export interface AccMealConfig {
  ticketId?: number
  accommodationInfo?: string
  accommodationAmount?: Amount
  detailImageUrl?: string
  mealConfigList?: Array<{ id: number; mealName?: string; mealAmount?: Amount }>
}

export interface PlacedLodgingOrder {
  orderId?: number
  orderCode?: string
  price?: Amount
}

/** Older orders have the name and the amount in other fields. */
export interface LodgingItem {
  id?: number
  orderItemId?: number
  itemNameSnapshot?: string
  itemName?: string
  name?: string
  configName?: string
  mealName?: string
  itemAmountSnapshot?: Amount
  itemAmount?: Amount
  amount?: Amount
  itemType?: number | string
}

export interface LodgingOrder {
  orderCode?: string
  orderId?: number
  /** 0 for an unpaid order. */
  orderStatus?: number
  totalPrice?: Amount
  expireTime?: number
  firstPayTime?: number
  payTime?: number
  name?: string
  userName?: string
  studentName?: string
  telephoneMasked?: string
  telephone?: string
  mobile?: string
  idCardMasked?: string
  idCard?: string
  orderItems?: LodgingItem[]
  unpaidOrderInfo?: LodgingOrder
}

export interface ElectronicTicketRow {
  id: number
  title?: string
  startTime?: number
  address?: string
  price?: Amount
  /** The user has bought it. */
  receive?: Flag
  isExpired?: number
}

/** `refundStatus` of an electronic ticket. */
export const REFUND_STATUS = { NONE: 0, APPLIED: 1, REFUNDED: 2, REFUSED: 3, SIGNED_IN: 4 } as const

/** The person who will use an electronic ticket. */
export interface TicketHolder {
  name?: string
  mobile?: string
  certCode?: string
  address?: string
  professorName?: string
}

export interface ElectronicTicketDetail {
  /** Until the unpaid order expires, in seconds. */
  surplusTime?: number
  currentTicket?: {
    id: number
    ticketImg?: string
    subtitle?: string
    description?: string
    isExpired?: number
    receive?: Flag
    /** The form for the buyer asks for an assistant. */
    openAssistant?: Flag
  }
  /** How many tickets are left. */
  leftover?: number
  ticketInfo?: TicketHolder & { id?: number; refundStatus?: number; assistant?: string }
  /** The user can apply for a refund. */
  isRefund?: Flag
  unpaidOrderInfo?: TicketHolder & { orderId: number; orderCode: string }
  /** 0 if the user has no phone number. */
  userStatus?: number
  /** The link through which the user came belongs to an assistant. */
  haveProfessor?: Flag
}

/** `professorType`: which assistants the user can choose from. */
export const PROFESSOR_TYPE = { ANY: 0, TICKET: 1, CADRES: 2, TEACHER: 3 } as const

export interface ProfessorItem {
  id: number
  name?: string
  headImg?: string
}

/** What the page below the list of assistants receives through its `chooseValue`. The field of the same name is the assistant's name. */
export interface AssistantChoice {
  chooseValue: string
  teacherId: number
}
