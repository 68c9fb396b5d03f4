import type { ArticleListRow } from './catalogue'

export interface UserInfo {
  userId?: number
  nickName?: string
  headimgurl?: string
  telephone?: string
  countryCode?: string
  [field: string]: unknown
}

export interface LoginResult {
  token: string
  userinfo: UserInfo
}

/** `login` is false if this login has created the account. */
export type PhoneLogin = LoginResult & { login: boolean }

/** The user's record for the "mine" tab. For guests it is empty. */
export interface MemberRecord {
  headimgurl?: string
  nickname?: string
  /** The student number: a letter and the user's id. */
  userid?: string
  identityImage?: string
  /** Numbers such as `120, 150, 208`, or a CSS color. */
  identityColorValue?: string
  levelId?: number
  /** 1 for sales staff. */
  ifMarket?: number
  isTeamRecommend?: boolean
  /** 1 for the accounts with which the app stores review the app. */
  isReviewer?: number
  distributionRights?: boolean
  businessIntroductionCount?: number
  purchaseVip?: boolean
  /** Set if the user has just bought a column. Then its price is deducted from that of the membership. */
  priceDifferenceTime?: number
  isShowExamCert?: boolean
  /** 1 for a volunteer. */
  volunteerStatus?: number
  volunteerName?: string
  isVideoMarkSharer?: boolean
  telephone?: string
  mobile?: string
  phone?: string
  countryCode?: string
  /** The user may see the results of a self-check. */
  auth?: boolean
  /** The user may invite others to a self-check. */
  share?: boolean
  /** The study time: a number and one letter for its unit, such as `12.5h`. */
  allTime?: string
  lessCount?: number
  contuinDays?: number
  /** Study credits. */
  totalIntegral?: number
  selfCheckInfoVOList?: SelfCheckCount[]
}
export interface SelfCheckCount {
  id: number
  name?: string
  count?: number
}
export interface Referrer {
  headPortrait?: string
  nickName?: string
  telephone?: string
  lockStatus?: number
  qrCodeUrl?: string
}
export interface MemberIndex {
  userinfo?: MemberRecord
  recommendUserInfo?: Referrer
}

export interface CoachPermission {
  oneMinute?: boolean
  story?: boolean
}

/** The response to a user who wants to share the video channel. `code` is that of the video channel, not of the server. */
export interface SharerInvitation {
  code?: number
  qrcodeImgBase64?: string
}

export interface Profile {
  headImg?: string
  userName?: string
  /** 0: male, 1: female. */
  sex?: number
  /** Midnight in the phone's time zone. 0 if it isn't set. */
  birthday?: number
}

export interface CallingCode {
  countryName: string
  countryCode: string
  category?: string
}
export interface CountryCodeList {
  codeList?: CallingCode[]
  /** The codes that are used most. */
  cyCodeList?: CallingCode[]
}

/** Without `flag`, the phone number was not bound, and `promptMessage` tells why. */
export interface Binding {
  flag?: boolean
  promptMessage?: string
}

type Flag = number | string
export interface AccountSettings {
  recommend?: { nickname?: string; telephone?: string; lockStatus?: number }
  showRecommend?: Flag
  userinfo?: { openBusinesscard?: Flag; openParentCard?: Flag; selfchecktab?: Flag; otherCanSeetelephone?: Flag }
  pushSetup?: { pushCourse?: Flag; pushFans?: Flag }
}

export interface BusinessCard {
  headimgurl?: string
  qrCodeAuthority?: boolean
  qrStatus?: number
  qrCodeUrl?: string
  realname?: string
  telphone?: string
  /** The account's phone number, which is shown if the card has none. */
  tel?: string
  profession?: string
  address?: string
  /** 1 if the user's fans can see the card. */
  beUse?: number
}

export interface CoolingOff {
  /** The number of seconds until the account is deleted. */
  countDown?: number
  studentId?: string
}

export interface TrainUserItem {
  id: number
  userId: number
  nickname?: string
  headimgurl?: string
  numberTimes?: number
  createTime?: number
}
export interface TrainUserPage {
  numberPeople?: number
  numberTimes?: number
  trainUserVOList?: TrainUserItem[]
}
export interface UserTrainingRecord {
  id: number
  trainingDuration?: string
  createTime?: number
  /** The id of the homework. 0 or less if there is none. */
  postId?: number
  type?: number
}

export interface UsageGuideRecord {
  useGuideTitle?: string
  useGuideContent?: string
  origurl?: string
  bdimgPath?: string
  resourceDuration?: number
}

export interface BusinessIntroductionRecord {
  id: number
  name?: string
  logo?: string
  content?: string
}

interface FavouriteAudio {
  audioId: number
  audioTitle?: string
  audioCreateTime?: number | string
  audioPlayAddress?: string
  audioReadCounts?: number
}
interface FavouriteCourse {
  courseId: number
  courseTitle?: string
  courseCreateTime?: number | string
  playAddr?: string
  courseReadCounts?: number
  hasVideo?: boolean
  /** 1 if the user may study the course. */
  isBuy?: number
}
interface FavouriteLecture {
  id: number
  title?: string
  createTime?: number | string
  playAddress?: string
  readCounts?: number
}
/** Contains only the list that was requested. */
export interface FavoritesListReply {
  audioPageInfo?: { total?: number; audioList?: FavouriteAudio[] }
  coursePageInfo?: { total?: number; courseList?: FavouriteCourse[] }
  articlePageInfo?: { total?: number; articleList?: ArticleListRow[] }
  lecturePageInfo?: { total?: number; lectureList?: FavouriteLecture[] }
}
