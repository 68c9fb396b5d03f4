/**
 * Lodging and meals at a training camp, which participants order separately from their ticket. Field names are the
 * server's. The server calls them "accMeal".
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'

/** Whether a camp offers lodging and meals, and whether the user has ordered them. */
export interface LodgingFlags {
  /**
   * Whether the user can order lodging and meals in the app's own form. The first camps sold them in the shop: see
   * `isLodgingSoldInShop`.
   */
  hasAccMealConfig?: boolean
  /** Whether the user has a paid order. */
  hasAccMealOrder?: boolean
  /** Whether the user has an unpaid order. */
  hasPendingAccMealOrder?: boolean
}

/** The lodging and the meals that a camp offers. Whoever orders has to take the lodging. The meals are optional. */
export interface LodgingOffer {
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

  // The name: the first of these fields that is set
  itemNameSnapshot?: string
  itemName?: string
  name?: string
  configName?: string
  mealName?: string

  // The amount: the first of these fields that is set
  itemAmountSnapshot?: Amount
  itemAmount?: Amount
  amount?: Amount

  /** Whether this is the lodging or a meal. `getItemKind` knows the many codes for it. */
  itemType?: number | string
}

/** `orderStatus` of an order for lodging and meals. A paid order can also have a higher number. */
export const LODGING_ORDER_STATUS = { UNPAID: 0, PAID: 1 } as const

/**
 * An order for lodging and meals. `toLodgingOrderView` finds the user's details, which older orders have in other
 * fields. Times are in ms.
 */
export interface LodgingOrder {
  orderCode?: string
  orderId?: number
  orderStatus?: CodeOf<typeof LODGING_ORDER_STATUS>
  totalPrice?: Amount
  /** When an unpaid order expires. */
  expireTime?: number
  /** When the user first paid, before staff added items to the order. If it is missing, the app shows `payTime`. */
  firstPayTime?: number
  payTime?: number

  // The name of the user: the first of these fields that is set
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

// The platform's name for this type.
export type { LodgingOffer as AccMealConfig }
