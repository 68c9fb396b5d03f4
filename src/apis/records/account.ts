/** The user's account, settings and "mine" tab. Field names are the server's. */

// Login and phone number

/** The user, as stored on the phone after a login. */
export interface UserInfo {
  userId?: number
  nickName?: string
  headimgurl?: string
  telephone?: string
  /** The calling code of the phone number's country, such as `86`. */
  countryCode?: string
  /** The app stores the record as it arrives, including fields that the app doesn't use. */
  [field: string]: unknown
}

export interface LoginResult {
  token: string
  userinfo: UserInfo
}

export interface PhoneLogin extends LoginResult {
  /** True if the account existed before. False if the server has just created it for this phone number. */
  login: boolean
}

export interface PhoneBindingResult {
  /** The phone number now belongs to the account. */
  flag?: boolean
  /** The reason why the server has rejected the number. */
  promptMessage?: string
}

export interface CallingCode {
  countryName: string
  countryCode: string
  /** The first letter of the country's name in pinyin. */
  category?: string
}

export interface CountryCodeList {
  codeList?: CallingCode[]
  /** The codes that are used most. */
  cyCodeList?: CallingCode[]
}

/** With these codes, the endpoints about the deletion reject requests when no deletion is pending. */
export const DELETION_ERROR = {
  /** The user hasn't asked for the deletion, or has canceled it. */
  NOT_PENDING: 20003,
  /** The cooling-off period has ended, and the account is gone. All other endpoints then respond with `USER_LOGOUT`. */
  ACCOUNT_DELETED: 20004,
} as const

/** The time in which the user can still cancel the deletion of their account. */
export interface CoolingOff {
  /** The number of seconds until the account is deleted. */
  countDown?: number
  /** The student number (学号) of the account. */
  studentId?: string
}

// The "mine" tab

/** Levels at which the "mine" tab shows more or other entries. A higher number is a higher level. */
export const USER_LEVEL = { NEW: 1, LEARNER: 3, TEAM_LEADER: 25, PARENT_COACH: 28 } as const

/** What the "mine" tab shows of the user. For guests, the record is empty. */
export interface MemberRecord {
  headimgurl?: string
  nickname?: string
  /** The student number: a letter and the user's id. */
  userid?: string
  /** The phone number to show or send. */
  telephone?: string
  /**
   * The phone number, too. Only `hasVelmoraBoundPhone` reads this field and the next one, in case `telephone` is empty.
   */
  mobile?: string
  phone?: string
  countryCode?: string
  /** The badge of the user's level. */
  identityImage?: string
  /** The color of the user's level: numbers such as `120, 150, 208`, or a CSS color. */
  identityColorValue?: string
  /** One of `USER_LEVEL`, or a level between them. */
  levelId?: number
  /** 1 for sales staff. */
  ifMarket?: number
  /** 1 for the accounts with which the app stores review the app. */
  isReviewer?: number
  /** The user invites others to buy columns, and can see the income from it (分享管理). */
  isTeamRecommend?: boolean
  /** The user can recommend offers, and is rewarded for it. */
  distributionRights?: boolean
  /** The user shares the platform's video channel in WeChat. */
  isVideoMarkSharer?: boolean
  isShowExamCert?: boolean
  /** 1 for a volunteer. */
  volunteerStatus?: number
  volunteerName?: string
  /** The user can see the self-checks of friends. Other records use `auth` for other rights. */
  auth?: boolean
  /** The user can invite others to a self-check, and see the self-checks of fans. */
  share?: boolean
  /** How many introductions of the platform's offers the user can share, see `BusinessIntroductionRecord`. */
  businessIntroductionCount?: number
  /** The user has bought the membership. */
  purchaseVip?: boolean
  /**
   * Set while the user can upgrade from a column that they have just bought to the membership, and pay only the
   * difference.
   */
  priceDifferenceTime?: number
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

// Profile, settings and business card

export interface Profile {
  headImg?: string
  userName?: string
  /** 0: male, 1: female. */
  sex?: number
  /** Midnight in the phone's time zone. 0 if the user hasn't entered a birthday. */
  birthday?: number
}

/** 1 if the setting is on. Some endpoints send the number as a string. */
type SettingFlag = number | string
export interface AccountSettings {
  /** The user's referrer. */
  recommend?: { nickname?: string; telephone?: string; lockStatus?: number }
  /** The user can change the referrer, unless `lockStatus` is 1. */
  showRecommend?: SettingFlag
  userinfo?: {
    /** The user has a business card. This isn't a setting. */
    openBusinesscard?: SettingFlag
    /** The user sees the business card of the referrer. */
    openParentCard?: SettingFlag
    /** The referrer sees the user's self-checks. */
    selfchecktab?: SettingFlag
    /** The referrer sees the user's phone number. */
    otherCanSeetelephone?: SettingFlag
  }
  pushSetup?: {
    /** The user gets notifications about new courses. */
    pushCourse?: SettingFlag
    /** 1 for a notification about each new fan, or `DAILY_FAN_SUMMARY`. */
    pushFans?: SettingFlag
  }
}

/** The value of `pushFans` for one summary a day instead of a notification about each new fan. */
export const DAILY_FAN_SUMMARY = 2

/** How far the platform's staff have come with reviewing the QR code on a business card. */
export const QR_CODE_STATUS = { NONE: 0, PENDING: 1, APPROVED: 2, REJECTED: 3 } as const

export interface BusinessCard {
  headimgurl?: string
  realname?: string
  telphone?: string
  /** The phone number of the account, which is used if `telphone` is empty. */
  tel?: string
  profession?: string
  address?: string
  /** 1 if the user's fans can see the card. */
  beUse?: number
  /** The user can add a WeChat QR code to the card. */
  qrCodeAuthority?: boolean
  /** One of `QR_CODE_STATUS`. */
  qrStatus?: number
  qrCodeUrl?: string
}

// Guides and introductions

export interface UsageGuideRecord {
  useGuideTitle?: string
  useGuideContent?: string
  /** The URL of the video. */
  origurl?: string
  /** The picture that is shown before the video plays. */
  bdimgPath?: string
  /** The length of the video in seconds. */
  resourceDuration?: number
}

/** An introduction to one of the platform's offers, which the sales staff share. */
export interface BusinessIntroductionRecord {
  id: number
  name?: string
  logo?: string
  content?: string
}
