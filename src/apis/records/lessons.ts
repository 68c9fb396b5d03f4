import type { BarInfo } from './player'
import type { Flag, MaybeId } from './common'

export interface Reading {
  type: string
  id: number
  title: string
  image: string
}

/** The member's assistant, if they have one. */
export interface AssistantFields {
  recommendTel?: string
  recommendHeadPortrait?: string
  recommendRealName?: string
  lockStatus?: Flag
  qrCodeUrl?: string
}

/** What the records of most lessons have in common. */
export interface DetailRecord extends AssistantFields {
  shelves?: Flag
  publisherLogo?: string
  publisherName?: string
  publishTime?: number | string
  /** Has joined the study group already; its code else. */
  userAttention?: Flag
  unconcernedImage?: string
  favorites?: Flag
  /** May not write here. */
  black?: Flag
  pre?: MaybeId
  next?: MaybeId
  recommendReadPojoList?: Reading[]
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

/** Why a member may study a course; `MEMBER` gets a sample. */
export type BuyStatus = 'VIP' | 'UNION' | 'SINGLE' | 'COLUMN' | 'MEMBER' | 'UNION_MEMBER'

export interface CourseRecord extends DetailRecord, BarInfo {
  courseId: number
  columnId: number
  columnName?: string
  /** 1 for the platform's own columns, else the teacher. */
  writerId: number
  courseTitle: string
  courseContent?: string
  courseLogo?: string
  expertName?: string
  videoAddress?: string
  /** The same as a stream, which is better where the phone can play it. */
  videoM3u8Url?: string
  videoLogo?: string
  /** Seconds. */
  videoDuration?: number
  userBuyStatus?: BuyStatus
  coursePrice?: number | string
  columnPrice?: number | string
  /** May be given to a friend. */
  courseGiving?: Flag
}

export interface ArticleRecord extends DetailRecord, BarInfo {
  articleTitle?: string
  articleLogo?: string
  articleContent?: string
}

export interface AudioRecord extends DetailRecord, BarInfo {
  audioTitle?: string
  audioLogo?: string
  audioIntroduction?: string
}

export interface VideoRecord extends DetailRecord {
  videoTitle?: string
  videoLogo?: string
  /** Chosen by the editors. */
  recommended?: Flag
  /** The film. */
  resourceAddress?: string
  teacherIntroduction?: string
  videoIntroduction?: string
}

/** The refusal of a lecture that is no more. */
export const LECTURE_GONE = 310044

export interface LectureRecord
  extends
    AssistantFields,
    Pick<DetailRecord, 'shelves' | 'publisherName' | 'publisherLogo' | 'favorites' | 'black' | 'pre' | 'next'> {
  title?: string
  showImg?: string
  lectureName?: string
  lectureCompany?: string
  createTime?: number | string
  content?: string
  playAddress?: string
  /** As `00:03:25`, or seconds. */
  duration?: string | number
  shareDiscript?: string
  shareImgUrl?: string
}

export interface CampCourseRecord extends AssistantFields, Pick<DetailRecord, 'shelves' | 'black'> {
  trainingId?: number
  stageId?: number
  courseTitle?: string
  content?: string
  detailImgUrl?: string
  /** The sound, and its seconds. */
  playAddress?: string
  duration?: number
  playAddressVideo?: string
  videoImg?: string
  lecturerName?: string
  lecturerHeadImgUrl?: string
  createTime?: number | string
  /** Has joined the study group already; its code else. */
  attention?: Flag
  unconcernImage?: string
  /** The assistant is offered here. */
  showRecommend?: Flag
  shareDescribe?: string
  shareImgUrl?: string
}

/** A message as team columns and gift packages know it. */
export interface FeedMessage {
  homeworkId: number
  messageUserId: number
  headImgUrl?: string
  nickName?: string
  /** Milliseconds. */
  writeTime?: number
  homeworkContent?: string
  isRecommend?: boolean
  /** Hidden from everybody. */
  shield?: boolean
  teacherReplay?: boolean
  teacherContent?: string
  messageUserIfBePraised?: boolean | number
  messageUserBePraisedCount?: number
  /** The viewer looks after the messages. */
  homeworkAdmin?: boolean
}

export interface Staged {
  homeworkContent?: string
  sensitiveWord?: string[] | null
}

export interface CampSummary {
  trainingId: number
  /** 0 while it isn't open. */
  enable?: number
  coverImgUrl?: string
  trainingTitle?: string
}

export interface CampIntro {
  introduction?: string
  mainImgUrl?: string
}

/** Refusals to which the camp's pages react. The last two mean that its lessons have changed meanwhile. */
export const CAMP_REFUSAL = { CLOSED: 10001, LESSON_CHANGED: 10002, STAGE_CHANGED: 10003 } as const

export interface CampCourseList {
  title?: string
  mainImgUrl?: string
  total?: number
  /** The member's points. */
  integral?: number
  shareDescribe?: string
  shareImgUrl?: string
  stageBeanList?: CampStage[]
}

export interface CampStage {
  stageId: number
  stageName?: string
  stageTotal?: number
  courseBeanList?: CampCourseRow[]
}

export interface CampCourseRow {
  courseId: number
  title?: string
  videoExist?: Flag
  readCount?: number
  /** Open for this member. */
  unlockCourse?: Flag
  /** Learned already. */
  canRead?: Flag
  playAddress?: string
}

/** What stands between a member and a locked lesson. */
export const VERDICT = { OPEN: 1, QUIZ: 2, INVITE: 3, IN_ORDER: 4 } as const
export interface CampUnlockVerdict {
  value?: number
}

export interface CampShareStage {
  /** Friends needed for the stage, and how many of them are still missing. */
  totalShareCount?: number
  surplusShareCount?: number
  /** Those who have helped; an empty entry is a free place. */
  headImgList?: Array<string | null>
}

export interface CampQuiz {
  mainImgUrl?: string
  problemList?: CampQuestion[]
}

export interface CampQuestion {
  problemId: number
  name?: string
  answers?: Array<{ title?: string }>
  /** The letter of the right answer, in either case. */
  rightAnswers?: string
}

export interface RankedItem {
  id: number
  title?: string
  showImg?: string
  /** A large count comes as a text with "万". */
  readCounts?: number | string
}

export interface Ranking {
  mainRankVOList?: RankedItem[]
  resourceIdList?: number[]
}
