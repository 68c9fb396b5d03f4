/**
 * Lodging and meals at a training camp, which participants order separately from their ticket. Field names are the
 * server's. The server calls them "accMeal".
 */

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

/**
 * The lodging and the meals that a camp offers. Its participants have to take the lodging, and can choose the meals.
 */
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

/**
 * The lodging or a meal in an order. `toLodgingOrderView` finds the name and the amount, which older orders have in
 * other fields.
 */
export interface LodgingItem {
  id?: number
  orderItemId?: number

  // The name
  itemNameSnapshot?: string
  itemName?: string
  name?: string
  configName?: string
  mealName?: string

  // The amount
  itemAmountSnapshot?: Amount
  itemAmount?: Amount
  amount?: Amount

  itemType?: number | string
}

/** `orderStatus` of an order for lodging and meals. A paid order can also have a higher number. */
export const LODGING_ORDER_STATUS = { UNPAID: 0, PAID: 1 } as const

/**
 * An order for lodging and meals. `toLodgingOrderView` finds the user's details, which older orders have in other
 * fields.
 */
export interface LodgingOrder {
  orderCode?: string
  orderId?: number
  /** See `LODGING_ORDER_STATUS`. */
  orderStatus?: number
  totalPrice?: Amount
  /** In ms. */
  expireTime?: number
  firstPayTime?: number
  payTime?: number

  // The name of the user
  name?: string
  userName?: string
  studentName?: string

  // The phone number
  telephoneMasked?: string
  telephone?: string
  mobile?: string

  // The identity number
  idCardMasked?: string
  idCard?: string

  orderItems?: LodgingItem[]
  /** What was added to the paid order, and isn't paid yet. */
  unpaidOrderInfo?: LodgingOrder
}
