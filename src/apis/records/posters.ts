// Posters that sell the membership or a column

export const POSTER_TYPE = {
  MEMBERSHIP: 1,
  /** A column of the platform. */
  PLATFORM_COLUMN: 2,
  /** A column of a teacher. */
  TEACHER_COLUMN: 3,
  /** A team column. */
  TEAM_COLUMN: 4,
} as const

export interface ColumnProfileInfo {
  /** The user has already bought what the poster sells. */
  buyState?: boolean
  /** The product is on sale. */
  posterState?: boolean
  columnPrice?: number | string
  /** The picture of the poster. */
  recommendImage?: string
}

/** The `type` in the response if the server hasn't created an order. */
export const POSTER_ERROR = {
  /** The price has changed, or the user has already bought the product. */
  CHANGED: 1,
  NOT_ON_SALE: 2,
  /** The poster names a user who can't recommend the product. */
  BAD_RECOMMENDER: 3,
} as const
