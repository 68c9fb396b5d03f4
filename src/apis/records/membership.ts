/**
 * Responses for the pages that sell columns and the membership. A column (专栏) is a series of courses. The membership
 * (会员) includes all columns of the platform. After buying a column, users can for some time upgrade to the membership
 * at a reduced price.
 *
 * Field names are the server's.
 */

import type { Amount } from '@/utils/prices'

/** An audio in which the teacher presents a column. */
export interface SpokenIntroduction {
  /** The URL of the audio. */
  audioPlayAddress?: string
  audioId: number
  /** In seconds. */
  duration?: number
  /** The title of the audio. */
  audioIntroduction?: string
}

/** What the page `becomeVip` shows: a column, whose teacher introduces it in an audio. */
export interface ColumnPurchaseInfo extends SpokenIntroduction {
  /** The price of the membership. 0 if the user can upgrade for free. */
  vipprice?: Amount
  columnPrice?: Amount
  /**
   * What the user has bought of this column:
   * - `MEMBER`: the user has bought nothing, despite the name.
   * - `SINGLE`: the user has bought single courses.
   * - `COLUMN`, `VIP`, `UNION`: the user has the column, the membership, or something that includes as much.
   */
  userBuyStatus: 'MEMBER' | 'SINGLE' | 'COLUMN' | 'VIP' | 'UNION'
  /** HTML. */
  courseIntroduction?: string
  /** HTML. */
  teacherIntroduction?: string
  teacherLogo?: string
  /** The number of seconds for which the user can still upgrade to the membership at a reduced price. */
  countDown?: number
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

/** What the page `VipAndColumnPage` sells: a column or the membership. */
export interface OfferIntroduction {
  /** For the membership, this is the column that opens after the purchase. */
  columnId: number
  columnName?: string
  /** The number of seconds for which the user can still upgrade to the membership at a reduced price. */
  countDown?: number
  /** A picture that contains the whole description. */
  introduceImg?: string
  /** 1 if the user has bought this column or the membership. */
  purchased?: number
  price: Amount
}

// The platform's name for this type.
export type { OfferIntroduction as MembershipIntroduction }
