/** Posters: pictures with a QR code that sell the membership or a column. Field names are the server's. */

/** What a poster sells. */
export const POSTER_TYPE = { MEMBERSHIP: 1, PLATFORM_COLUMN: 2, TEACHER_COLUMN: 3, TEAM_COLUMN: 4 } as const

/** The column or the membership that a poster sells. */
export interface ColumnProfileInfo {
  /** Whether the user has already bought what the poster sells. */
  buyState?: boolean
  /** Whether the product is on sale. */
  posterState?: boolean
  columnPrice?: number | string
  /** The picture of the poster. */
  recommendImage?: string
}

/** The `type` in the response to an order that began with a poster: why the server hasn't created the order. */
export const POSTER_ERROR = {
  /** The price has changed, or the user has already bought the product. */
  CHANGED: 1,
  NOT_ON_SALE: 2,
  /** The poster names a user who can't recommend the product. */
  BAD_RECOMMENDER: 3,
} as const
