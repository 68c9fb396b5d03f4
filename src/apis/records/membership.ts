import type { Amount } from '@/utils/prices'

export interface ColumnPurchaseInfo extends SpokenIntroduction {
  vipprice?: Amount
  columnPrice?: Amount
  /** What the user has access to. `MEMBER`: nothing of this column, `SINGLE`: one course, all others: the whole column. */
  userBuyStatus: 'MEMBER' | 'SINGLE' | 'COLUMN' | 'VIP' | 'UNION'
  courseIntroduction?: string
  teacherIntroduction?: string
  teacherLogo?: string
  /** For how many seconds the user can still upgrade to the membership at a reduced price. */
  countDown?: number
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

export interface MembershipIntroduction {
  columnId: number
  columnName?: string
  /** For how many seconds the user can still upgrade to the membership at a reduced price. */
  countDown?: number
  /** A picture that contains the whole description. */
  introduceImg?: string
  /** 1 if the user has bought it. */
  purchased?: number
  price: Amount
}

/** An audio in which the teacher presents a column. */
export interface SpokenIntroduction {
  audioPlayAddress?: string
  audioId: number
  /** In seconds. */
  duration?: number
  audioIntroduction?: string
}
