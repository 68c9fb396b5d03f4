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

/** `login` is false for an account that this very login has made. */
export type PhoneLogin = LoginResult & { login: boolean }

/** The member as the mine tab knows them; a guest's record is empty. */
export interface MemberRecord {
  headimgurl?: string
  nickname?: string
  /** The student number: one letter, then the member's id. */
  userid?: string
  identityImage?: string
  /** `120, 150, 208`, or a colour as CSS writes it. */
  identityColorValue?: string
  levelId?: number
  /** 1 for sales staff. */
  ifMarket?: number
  isTeamRecommend?: boolean
  /** 1 for the accounts with which the app stores look at the app. */
  isReviewer?: number
  distributionRights?: boolean
  businessIntroductionCount?: number
  purchaseVip?: boolean
  /** Set while the membership costs only the difference to a column just bought. */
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
  /** May see the results of a self-check. */
  auth?: boolean
  /** May invite others to one. */
  share?: boolean
  /** A number and its unit of one letter: `12.5h`. */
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

/** What the video channel says to a new sharer; `code` is the channel's own. */
export interface SharerInvitation {
  code?: number
  qrcodeImgBase64?: string
}

export interface Profile {
  headImg?: string
  userName?: string
  /** 0 male, 1 female. */
  sex?: number
  /** Local midnight; 0 when it was never set. */
  birthday?: number
}

export interface DiallingCode {
  countryName: string
  countryCode: string
  category?: string
}
export interface CountryCodeList {
  codeList?: DiallingCode[]
  /** The common ones. */
  cyCodeList?: DiallingCode[]
}

/** Without the `flag` nothing was bound, and the message says why. */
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
  /** The account's number, for a card without one of its own. */
  tel?: string
  profession?: string
  address?: string
  /** 1 while the member's fans see the card. */
  beUse?: number
}

export interface CoolingOff {
  /** Seconds. */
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
  /** 0 or less without homework. */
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
  /** 1 when the member may study it. */
  isBuy?: number
}
interface FavouriteLecture {
  id: number
  title?: string
  createTime?: number | string
  playAddress?: string
  readCounts?: number
}
/** Holds the one page that was asked for. */
export interface FavoritesListReply {
  audioPageInfo?: { total?: number; audioList?: FavouriteAudio[] }
  coursePageInfo?: { total?: number; courseList?: FavouriteCourse[] }
  articlePageInfo?: { total?: number; articleList?: ArticleListRow[] }
  lecturePageInfo?: { total?: number; lectureList?: FavouriteLecture[] }
}
