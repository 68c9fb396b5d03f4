/**
 * The server's codes for payments. The same number means something else in each table, and the compiler doesn't notice
 * a code from the wrong one.
 *
 * The request that starts a payment contains a `payType` and a `type`. Those that list the payment methods or check a
 * payment contain a `queryType`.
 */

type ValueOf<Table> = Table[keyof Table]

/** `payType`: how the user pays. The cashier is a mini program in WeChat. */
export const PAY_METHOD = { WECHAT: 1, ALIPAY: 2, CASHIER: 6, CARD: 7 } as const
export type PayMethod = ValueOf<typeof PAY_METHOD>

/** `businessType`: the part of the server that keeps the order. Each has its own endpoint for starting a payment. */
export const BUSINESS_TYPE = { GENERAL: 1, CLASS: 2, SHOP: 3, EXAM: 4 } as const
export type BusinessType = ValueOf<typeof BUSINESS_TYPE>

/** `type`: what kind of order is paid for. `CONTENT` is a course, a column or the membership. */
export const ORDER_TYPE = { ACTIVITY: 0, CONTENT: 1, TRAINING: 2, CLASS: 3, TIP: 5, GOODS: 9, EXAM: 10 } as const
export type OrderType = ValueOf<typeof ORDER_TYPE>

/** `queryType`: what kind of product is sold. */
export const QUERY_TYPE = {
  /** The membership, and columns on some pages. Other pages use `COLUMN`. */
  CONTENT: 1,
  /** Money for the author of a post. */
  TIP: 4,
  /** The ticket for a training. Some kinds of trainings have a type of their own, see below. */
  TICKET: 5,
  /** An older type for `EXAM_TRAINING`. */
  EXAM_TICKET: 6,
  CLASS: 7,
  /** A practical class for a user who has taken part in it before. */
  CLASS_AGAIN: 8,
  GOODS: 9,
  EXAM: 10,
  CLASS_DEPOSIT: 11,
  CLASS_BALANCE: 12,
  COLUMN: 13,
  COURSE: 14,

  /** The room and the meals during a training. */
  LODGING: 19,

  // Tickets for trainings that have a type of their own
  EXAM_TRAINING: 15,
  CAMP: 16,
  OTHER_CAMP: 17,
  SUMMIT: 18,
  /** A holiday with a health programme. */
  SOJOURN: 20,
  AI_TRAINING: 22,
} as const
export type QueryType = ValueOf<typeof QUERY_TYPE>

/**
 * `buyType` of a purchase with coins. `VIP` is the membership, and `TEAM` a team column. It is missing if a single
 * course is bought.
 */
export const COIN_BUY_TYPE = { COLUMN: 0, VIP: 1, TEAM: 2 } as const
