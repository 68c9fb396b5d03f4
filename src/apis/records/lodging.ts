import type { Amount } from '@/utils/prices'
/** Whether a camp offers lodging and meals, and whether the user has ordered them. */
export interface LodgingFlags {
  /** The user can order them in the app's own form. */
  hasAccMealConfig?: boolean
  /** The user has a paid order. */
  hasAccMealOrder?: boolean
  /** The user has an unpaid order. */
  hasPendingAccMealOrder?: boolean
}

/** The lodging and the meals that a camp offers. Its participants have to take the lodging, and can choose the meals. */
export interface AccMealConfig {
  ticketId?: number
  accommodationInfo?: string
  accommodationAmount?: Amount
  detailImageUrl?: string
  mealConfigList?: Array<{ id: number; mealName?: string; mealAmount?: Amount }>
}

/** The response to a new order for lodging and meals. */
export interface PlacedLodgingOrder {
  orderId?: number
  orderCode?: string
  price?: Amount
}

/** The lodging or a meal in an order. Older orders have the name and the amount in other fields than newer ones. */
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

/** An order for lodging and meals. Older orders have the user's details in other fields than newer ones. */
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
  /** What was added to the paid order, and isn't paid yet. */
  unpaidOrderInfo?: LodgingOrder
}
