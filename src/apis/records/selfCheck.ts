/**
 * Health self-checks. In a check, users answer a form about their symptoms, habits and past diseases. The result
 * compares the answers with those of the previous check, and names directions (方向): areas that the person should
 * improve, such as sleep or nutrition. The server calls a direction a "reason".
 *
 * Field names are the server's. Times are in ms.
 */

// Codes

/** The sex of a person in self-checks. Other parts of the server use different numbers. */
export const SELF_CHECK_SEX = { UNKNOWN: -1, MALE: 0, FEMALE: 1 } as const

export const HABIT_TYPE = { GOOD: 1, BAD: 2 } as const

/**
 * How the user got to a check. The values are strings, because pages pass them on in their URL queries. Links from the
 * server may contain other values, which the app passes on unchanged.
 */
export const CHECK_SOURCE = { FORM_LIST: '1', INVITATION: '2' } as const

/** The four kinds of questions in a check. */
export const CHECK_CATEGORY = { SYMPTOMS: 1, BAD_HABITS: 2, GOOD_HABITS: 3, HISTORY: 4 } as const

// Forms and questions

/** A form in the list of forms. */
export interface SelfCheckFormRow {
  id: number
  name?: string
  imgUrl?: string
  /** How many checks all users have made with the form. */
  countNumber?: number
}

/** A form with its introduction. */
export interface SelfCheckForm {
  name?: string
  image?: string
  /** The introduction, as HTML. */
  content?: string
  /** How many checks all users have made with the form. */
  examineCount?: number
  /** The sex of all persons for whom the form is made. `SELF_CHECK_SEX.UNKNOWN` for a form for everybody. */
  sex?: number
  /** A JSON list with the paths of the pages that ask the questions. */
  pageAddress?: string
  /** The current user may use the form. */
  auth?: boolean
  /** A notice that the user has to read before each check. */
  prompt?: string
}

/** A habit, a disease or anything else that the user can select. */
export interface NamedItem {
  id: number
  name: string
}
export interface SymptomItem {
  id: number
  itemName: string
}

/** The symptoms that the user can select. `key` is the name of a group. */
export interface SelfCheckQuestionGroups {
  selfCheckItemList?: Array<{ key?: string; selfCheckItemPojoList?: SymptomItem[] }>
}
export interface DiseaseGroup extends NamedItem {
  diseaseVOList?: NamedItem[]
}
export interface HabitGroups {
  /** The sex of the person whom the check is about. */
  sex?: number
  selfCheckHabitPojoList?: Array<{ groupId: number; groupName?: string; selfCheckHabitList?: NamedItem[] }>
}

/** What the server knows about a person from their previous check. */
export interface SelfCheckUserInfo {
  name?: string
  /** Midnight in the phone's time zone. */
  birthday?: number
  height?: number
  weight?: number
  /** All diseases that the user can select. */
  diseaseAllList?: NamedItem[]
  /** The diseases that the user selected in the previous check. */
  diseaseList?: NamedItem[]
}

// Results

/** A past check in a list. */
export interface UserCheckRecord {
  id: number
  /** A JSON list with the names of the selected symptoms. */
  checkedItem?: string
  checkDate?: number
}

export interface CheckCategoryItem extends SymptomItem {
  /** Explanations of a symptom, such as its possible causes. Each explanation is a list of phrases. */
  describes?: string[][]
}

/**
 * The selected items of one category, compared with the previous check: `add…` are new, `will…` are still there, and
 * `finish…` are gone.
 */
export interface CheckCategoryCount {
  thisCount?: number
  /** The number of items in the previous check. */
  beforeCount?: number
  addCount?: number
  willCount?: number
  finishCount?: number
  addList?: CheckCategoryItem[]
  willList?: CheckCategoryItem[]
  finishList?: CheckCategoryItem[]
}

export const RECOMMENDED_LESSON_TYPE = { AUDIO: 1, COURSE: 2 } as const

/** A lesson that is recommended for a direction. */
export interface ReasonCourse {
  courseId: number
  /** One of `RECOMMENDED_LESSON_TYPE`. */
  courseType: number
  courseName?: string
  image?: string
  /** How many users have studied it. */
  number?: number
}

/** A direction in a result. */
export interface CheckReason {
  name?: string
  /** How much the person should improve in this direction, in percent. */
  value?: number
  /** The number of the direction. From 7 on, a direction has no meaningful `value`, only courses. */
  parentId?: number
  courseList?: ReasonCourse[]
}

/** A medical exam that the result suggests. */
export interface ExamSuggestion extends NamedItem {
  typeName?: string
  /** What the exam finds out. */
  significance?: string
  /** The symptoms or diseases because of which the exam is suggested. */
  reasonsForSuggestion?: string[]
}

export interface ExamPlan {
  /** The most important exams. */
  emphasisList?: ExamSuggestion[]
  /** Exams for everybody. */
  basicsList?: ExamSuggestion[]
  /** Optional exams. */
  supplementList?: ExamSuggestion[]
}

export interface BodyMeasurements {
  age?: number
  /** In cm. */
  height?: number
  /** In kg. */
  weight?: number
  /** The body mass index. */
  bmi?: number | string
}

/** The fields that a result and a comparison have in common. */
export interface CheckOverview {
  name?: string
  image?: string
  sex?: number
  /** The check is about the current user. */
  isSelf?: boolean | number
  /** The current user may suggest better explanations of symptoms. Other records use `auth` for other rights. */
  auth?: boolean
  /**
   * Which optional questions the form has asked: three flags for good habits, bad habits and the medical history, in
   * this order. `1,0,1` means that the form hasn't asked for bad habits.
   */
  remark?: string
  /** 1 if the page shows the directions. */
  conditioningState?: number
  /** 1 if the page shows the recommended tools. */
  recommendedToolsState?: number
  itemCount?: CheckCategoryCount
  badHabitCount?: CheckCategoryCount
  goodHabitCount?: CheckCategoryCount
  diseaseCount?: CheckCategoryCount
}

export interface SelfCheckResult extends CheckOverview, BodyMeasurements, ExamPlan {
  reason?: CheckReason[]
}

export interface CheckSummary extends BodyMeasurements {
  checkDate?: number
  reason?: CheckReason[]
}
/** The comparison of two checks. */
export interface SelfCheckContrast extends CheckOverview {
  /** The later check. */
  firstCheckInfoContrastPojo?: CheckSummary
  /** The earlier check. */
  secondCheckInfoContrastPojo?: CheckSummary
}

/** A result as the user can save it as a picture. The lists contain names. */
export interface SelfCheckPoster extends BodyMeasurements, ExamPlan {
  name?: string
  sex?: number
  remark?: string
  diseaseList?: string[]
  itemList?: string[]
  badHabitList?: string[]
  goodHabitList?: string[]
}

// Posts, friends and invitations

/** A post that the user has written about a check. */
export interface SelfCheckRecordItem {
  /** The id of the post. */
  id: number
  /** The category that the post is about: one of `CHECK_CATEGORY`. */
  type?: number
  content?: string
  createTime?: number
}

/** A friend for whom the user fills in checks. Friends needn't have an account. */
export interface MemberFriend {
  id: number
  friendName?: string
  friendTelephone?: string
  sex?: number
  /** Midnight in the phone's time zone. */
  birthday?: number
}

/** The latest check of somebody whom the user has invited. */
export interface InvitedCheckRow {
  id: number
  userId: number
  headImg?: string
  userName?: string
  checkDate?: number
}

// The dashboard

/** A direction on the dashboard. */
export interface GrowReason {
  name?: string
  /** The share of the person's symptoms that belong to the direction, from 0 to 1. */
  score?: number
  /** The number of the direction, which decides its color. */
  colorCode?: number
}

/** Numbers of symptoms. */
export interface SymptomCounts {
  /** In this check. */
  th?: number
  /** In the previous check. */
  bf?: number
  /** New since the previous check. */
  add?: number
  /** Still there since the previous check. */
  still?: number
  /** Gone since the previous check. */
  del?: number
}

/** The person who has recommended the app to the user. */
interface ReferrerContact {
  headImg?: string
  name?: string
  tel?: string
  lockStatus?: boolean | number
  qrCodeUrl?: string
}

/** The dashboard, with the result of the user's latest check. */
export interface GrowUpIndex {
  /** The version of the app that Apple is reviewing. */
  version?: string
  weight?: number
  bmi?: number
  reason?: GrowReason[]
  /** The user has made at least one check. Without one, there is no result to show. */
  isCheck?: boolean
  /** The user may fill in checks for friends. */
  auth?: boolean
  /** The user may invite others to a check. */
  share?: boolean
  /** The user's rewards are beans, not money. */
  isIntegral?: boolean
  /** The user invites others to buy columns, and can see the income from it (分享管理). */
  isTeamRecommend?: boolean
  /** The id of the latest check. */
  lastId?: number
  recommendUserInfo?: ReferrerContact
  numInfo?: SymptomCounts
}
