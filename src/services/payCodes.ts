/** The server's numbers around a payment. Several of them share a value and nothing else, so each has its own type. */

type CodeOf<Table> = Table[keyof Table]

/** How the money is taken; sent and stored as `payType`. The cashier is a mini program in WeChat. */
export const METHOD = { WECHAT: 1, ALIPAY: 2, CASHIER: 6, CARD: 7 } as const
export type Method = CodeOf<typeof METHOD>

/** `businessType`: which of the server's four order books a payment belongs to. */
export const BUSINESS = { GENERAL: 1, CLASS: 2, SHOP: 3, EXAM: 4 } as const
export type BusinessType = CodeOf<typeof BUSINESS>

/** A pay request's `type`: what kind of order it pays. */
export const ORDER_TYPE = { ACTIVITY: 0, CONTENT: 1, TRAINING: 2, CLASS: 3, TIP: 5, GOODS: 9, EXAM: 10 } as const
export type OrderType = CodeOf<typeof ORDER_TYPE>

/** `queryType`: by this the server says which methods it takes, and finds a payment again. */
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

/** A coin purchase's `buyType`; a single course goes without one. */
export const COIN_WARE = { COLUMN: 0, VIP: 1, TEAM: 2 } as const
