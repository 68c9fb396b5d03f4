/**
 * The server's codes for payments. The same number means something else in each table, so each table has its own type.
 */

type CodeOf<Table> = Table[keyof Table]

/** `payType`: how the user pays. The cashier is a mini program in WeChat. */
export const METHOD = { WECHAT: 1, ALIPAY: 2, CASHIER: 6, CARD: 7 } as const
export type Method = CodeOf<typeof METHOD>

/** `businessType`: the part of the server that keeps the order. Each has its own endpoints for payments. */
export const BUSINESS = { GENERAL: 1, CLASS: 2, SHOP: 3, EXAM: 4 } as const
export type BusinessType = CodeOf<typeof BUSINESS>

/** `type` of a request that starts a payment: what kind of order is paid for. */
export const ORDER_TYPE = { ACTIVITY: 0, CONTENT: 1, TRAINING: 2, CLASS: 3, TIP: 5, GOODS: 9, EXAM: 10 } as const
export type OrderType = CodeOf<typeof ORDER_TYPE>

/**
 * `queryType`: what kind of product is sold. It belongs to two questions to the server: which payment methods the
 * server accepts for the product, and whether an order is paid.
 */
export const QUERY_TYPE = {
  CONTENT: 1,
  TIP: 4,
  TICKET: 5,
  EXAM_TICKET: 6,
  CLASS: 7,
  CLASS_AGAIN: 8,
  GOODS: 9,
  EXAM: 10,
  CLASS_DEPOSIT: 11,
  CLASS_BALANCE: 12,
  COLUMN: 13,
  COURSE: 14,
  EXAM_TRAINING: 15,
  CAMP: 16,
  OTHER_CAMP: 17,
  SUMMIT: 18,
  LODGING: 19,
  SOJOURN: 20,
  AI_TRAINING: 22,
} as const
export type QueryType = CodeOf<typeof QUERY_TYPE>

/** `buyType` of a purchase with coins. A single course is bought without one. */
export const COIN_BUY_TYPE = { COLUMN: 0, VIP: 1, TEAM: 2 } as const
