/** What the "mine" tab (我的) shows about the user: account, rights and study time. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'

/** Levels at which the "mine" tab shows more or other entries. A higher number is a higher level. */
export const USER_LEVEL = { NEW: 1, LEARNER: 3, TEAM_LEADER: 25, PARENT_COACH: 28 } as const

/** What the "mine" tab shows of the user. For guests, the record is empty. */
export interface MemberRecord {
  // Identity

  headimgurl?: string
  nickname?: string
  /** The student number (学号): a letter and the user's id. Not the `userId` of `UserInfo`. */
  userid?: string
  /** The phone number to show or send. */
  telephone?: string
  /** Other fields for the phone number. The app reads them only to check whether the account has one. */
  mobile?: string
  phone?: string
  countryCode?: string

  // Level and rights

  /** The badge of the user's level. */
  identityImage?: string
  /** The color of the user's level: numbers such as `120, 150, 208`, or a CSS color. */
  identityColorValue?: string
  /** There are more levels between those in `USER_LEVEL`. */
  levelId?: CodeOf<typeof USER_LEVEL>
  /** 1 for sales staff. */
  ifMarket?: number
  /** 1 for the accounts with which the app stores review the app. */
  isReviewer?: number
  /** Whether the user invites others to buy columns, and can see the income from it (分享管理). */
  isTeamRecommend?: boolean
  /** Whether the user can recommend offers, and is rewarded for it. */
  distributionRights?: boolean
  /** Whether the user shares the platform's video channel in WeChat. */
  isVideoMarkSharer?: boolean
  /** Whether the user sees the exams that lead to a certificate. */
  isShowExamCert?: boolean
  /** 1 for a volunteer. */
  volunteerStatus?: number
  volunteerName?: string
  /** Whether the user can see the self-checks of friends. Other records use `auth` for other rights. */
  auth?: boolean
  /** Whether the user can invite others to a self-check, and see the self-checks of fans. */
  share?: boolean
  /** How many introductions of the platform's offers the user can share, see `BusinessIntroductionRecord`. */
  businessIntroductionCount?: number
  /** Whether the user has bought the membership. */
  purchaseVip?: boolean
  /**
   * Set while a user who has bought a column can still upgrade to the membership, and pays only the difference. The app
   * only checks whether the field is set.
   */
  priceDifferenceTime?: number

  // Study

  /** The study time: a number and one letter for its unit, such as `12.5h`. */
  allTime?: string
  /** The number of lessons that the user has finished. */
  lessCount?: number
  /** For how many days in a row the user has studied. */
  contuinDays?: number
  /** Study credits (学分). */
  totalIntegral?: number
  selfCheckInfoVOList?: SelfCheckCount[]
}

/**
 * The server sends the link to the video channel in `selfCheckInfoVOList`, as if it were a self-check form with this
 * id.
 */
export const VIDEO_CHANNEL_FORM_ID = 9999

export interface SelfCheckCount {
  /** The id of the self-check form. */
  id: number
  name?: string
  /** How many self-checks have been made with the form. */
  count?: number
}

/** The person who has invited the user to the app. */
export interface Referrer {
  headPortrait?: string
  nickName?: string
  telephone?: string
  /** 1 if the user can no longer change the referrer. */
  lockStatus?: number
  qrCodeUrl?: string
}

export interface MineTab {
  userinfo?: MemberRecord
  recommendUserInfo?: Referrer
}

/** The response to a user who wants to share the platform's video channel in WeChat. */
export interface SharerInvitation {
  /** A status code that the server passes on from WeChat. It is not one of the server's own error codes. */
  code?: number
  qrcodeImgBase64?: string
}
