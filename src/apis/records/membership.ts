import type { Amount } from '@/utils/prices'

/**
 * Users can buy a column, which consists of courses, or the membership (会员), which includes all columns of the
 * platform. The field names are the server's.
 */

/** A column on the page that sells it. */
export interface ColumnPurchaseInfo extends SpokenIntroduction {
  /** The price of the membership. 0 if the user can upgrade for free. */
  vipprice?: Amount
  columnPrice?: Amount
  /**
   * What the user has bought of this column. Despite its name, `MEMBER` means nothing at all. `SINGLE` means one course. With
   * all other values, the user has access to the whole column.
   */
  userBuyStatus: 'MEMBER' | 'SINGLE' | 'COLUMN' | 'VIP' | 'UNION'
  /** HTML. */
  courseIntroduction?: string
  /** HTML. */
  teacherIntroduction?: string
  teacherLogo?: string
  /** For how many seconds the user can still upgrade to the membership at a reduced price. */
  countDown?: number
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

/** A column or the membership, whichever the page sells. */
export interface MembershipIntroduction {
  /** For the membership, this is the column that opens after the purchase. */
  columnId: number
  columnName?: string
  /** For how many seconds the user can still upgrade to the membership at a reduced price. */
  countDown?: number
  /** A picture that contains the whole description. */
  introduceImg?: string
  /** 1 if the user has bought this column or the membership. */
  purchased?: number
  price: Amount
}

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
