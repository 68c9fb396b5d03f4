import type { Amount } from '@/utils/prices'

export interface ColumnPurchaseInfo extends SpokenIntroduction {
  vipprice?: Amount
  columnPrice?: Amount
  /** `MEMBER` has bought nothing here, `SINGLE` one course; the others have the whole column. */
  userBuyStatus: 'MEMBER' | 'SINGLE' | 'COLUMN' | 'VIP' | 'UNION'
  courseIntroduction?: string
  teacherIntroduction?: string
  teacherLogo?: string
  /** Seconds left to upgrade for the difference. */
  countDown?: number
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

export interface MembershipIntroduction {
  columnId: number
  columnName?: string
  /** Seconds left to upgrade for the difference. */
  countDown?: number
  /** All about it, in one picture. */
  introduceImg?: string
  purchased?: number
  price: Amount
}

/** Plays what the teacher says about a column. */
export interface SpokenIntroduction {
  audioPlayAddress?: string
  audioId: number
  duration?: number
  audioIntroduction?: string
}
