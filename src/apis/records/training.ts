import type { Amount } from '@/utils/prices'
import type { Flag, MaybeId } from './common'

/** A ticket's `trainType`. */
export const TRAINING_KIND = { PLAIN: 1, EXAM: 2, CAMP: 3, OTHER_CAMP: 4, SUMMIT: 5, SOJOURN: 6, AI: 7 } as const
export const APPLY_STATUS = { TO_COME: 1, ON_SALE: 2, SOLD_OUT: 3 } as const
export const TRAINING_REFUSAL = { SOLD_OUT: 350068, ASK_SERVICE: 350069 } as const

export interface TrainingCampListItem {
  id?: number
  title?: string
  listPageImg?: string
  applyStatus?: number
  enrolledCount?: number
  totalCount?: number
}
export type TrainingCampPage = TrainingCampListItem[] | Partial<Record<'resultList' | 'list', TrainingCampListItem[]>>

/** `combatPrice` is what alumni of a practical class pay. */
export interface Priced {
  price?: Amount
  combatPrice?: Amount
}
export interface PriceItem extends Priced {
  id: number
  priceName?: string
  ticketCount?: number
}
export interface TrainingSku extends Priced {
  id: number
  name?: string
  surplusCount?: number
}

export interface LodgingFlags {
  hasAccMealConfig?: boolean
  hasAccMealOrder?: boolean
  hasPendingAccMealOrder?: boolean
}

/** The `type` of a ticket whose price, time and place are shown. */
export const SHOWN_IN_FULL = 1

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
  /** When the sale begins. */
  applyTime?: string | number
  /** 1 where lodging is sold. */
  supportAccMeal?: number
  paymentBusinessType?: number | string
}

export const BUY_MESSAGE = {
  BUY: '立即购买',
  ADD_COMPANION: '添加同行人',
  BOUGHT: '已购买',
  SOLD_OUT: '已售罄',
  REFUNDED: '已退款',
  CLOSED: '活动已关闭',
} as const

export interface TrainingTicketUserStatus extends LodgingFlags {
  buyMessage?: string
  hasPaidTicket?: boolean
  canUpgrade?: boolean
  upgradeableItems?: PriceItem[]
  currentOrderPrice?: Amount
  currentOrderId?: MaybeId
  ticketNo?: string
  /** Seconds left to pay an open order. */
  surplusTime?: number
}

/** A field of a sign-up that the organisers have set up. It goes back as it came, with its `value`. */
export interface ClientConfigField {
  type: string
  title: string
  /** Only 1 is in use. */
  status: number
  value?: string | number
  desc?: string
}

/** An exam to take, or a summit's price option. */
export interface TrainingExamItem extends Priced {
  id: number
  itemName?: string
  scribingPrice?: Amount
  surplusCount?: number
  isPurchased?: Flag
}

export const SALE_TYPE = { WITH_COMPANION: 1, SINGLE: 2 } as const

/** What the sign-up form is made of; asked with the participants, it is also their quote. */
export interface TrainingBuyExplain extends Priced {
  /** The ticket's `trainType`. */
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

/** An order's `type`: who it is for. */
export const PARTY = { ALONE: 1, TWO: 2, ADDED: 3, SINGLE: 4 } as const
export const IDENTITY_REFUSAL = { BUYER_MISMATCH: 1, BUYER_USED: 2, COMPANION_MISMATCH: 3, COMPANION_USED: 4 } as const

export interface TrainingOrderResult {
  /** Why there is no order: see `IDENTITY_REFUSAL`. */
  type?: number
  code?: number
  orderId?: number
  orderCode?: string
  totalPrice?: Amount
}

export const ORDER_STATUS = { UNPAID: 0, COMPANION_UNPAID: 1, PAID: 2, REFUNDED: 3, PARTLY_REFUNDED: 4 } as const
export const PERSON_STATUS = { UNPAID: 0, PAID: 1, REFUNDING: 2, REFUNDED: 3, UPGRADED: 5 } as const
/** `sourceValue` and `orderSource`. */
export const SOURCE = { BUYER: 1, COMPANION: 3 } as const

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

/** Older orders name the same things by other keys. */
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
  /** 0 while it is unpaid. */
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
  /** The member holds it. */
  receive?: Flag
  isExpired?: number
}

export const REFUND_STATUS = { NONE: 0, APPLIED: 1, REFUNDED: 2, REFUSED: 3, SIGNED_IN: 4 } as const

export interface TicketHolder {
  name?: string
  mobile?: string
  certCode?: string
  address?: string
  professorName?: string
}

export interface ElectronicTicketDetail {
  surplusTime?: number
  currentTicket?: {
    id: number
    ticketImg?: string
    subtitle?: string
    description?: string
    isExpired?: number
    receive?: Flag
    /** The buyer has to choose an assistant. */
    openAssistant?: Flag
  }
  leftover?: number
  ticketInfo?: TicketHolder & { id?: number; refundStatus?: number; assistant?: string }
  isRefund?: Flag
  unpaidOrderInfo?: TicketHolder & { orderId: number; orderCode: string }
  /** 0 without a bound phone. */
  userStatus?: number
  /** The link that the member came by is an assistant's. */
  haveProfessor?: Flag
}

export const PROFESSOR_TYPE = { ANY: 0, TICKET: 1, CADRES: 2, TEACHER: 3 } as const

export interface ProfessorItem {
  id: number
  name?: string
  headImg?: string
}

/** What the assistant picker hands to `chooseValue` of the page below it. */
export interface AssistantChoice {
  chooseValue: string
  teacherId: number
}
