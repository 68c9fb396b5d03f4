/** Sexes are 0 (male), 1 (female) and -1 (unknown). Times are in ms, unless their name says otherwise. */

/** A form in the list of forms. */
export interface FormRow {
  id: number
  name?: string
  imgUrl?: string
  countNumber?: number
}

export interface SelfCheckForm {
  name?: string
  image?: string
  /** HTML. */
  content?: string
  examineCount?: number
  sex?: number
  /** JSON: the paths of the pages that ask the questions. */
  pageAddress?: string
  auth?: boolean
  /** The user has to read this before each check. */
  prompt?: string
}

/** A habit, a disease or anything else that the user can select. */
export interface Named {
  id: number
  name: string
}
export interface SymptomItem {
  id: number
  itemName: string
}

export interface SelfCheckQuestionGroups {
  selfCheckItemList?: Array<{ key?: string; selfCheckItemPojoList?: SymptomItem[] }>
}
export interface DiseaseGroup extends Named {
  diseaseVOList?: Named[]
}
export interface HabitGroups {
  sex?: number
  selfCheckHabitPojoList?: Array<{ groupId: number; groupName?: string; selfCheckHabitList?: Named[] }>
}

export interface SelfCheckUserInfo {
  name?: string
  birthday?: number
  height?: number
  weight?: number
  diseaseAllList?: Named[]
  /** Those that the user has selected before. */
  diseaseList?: Named[]
}

export interface UserCheckRecord {
  id: number
  /** JSON: the list of the selected symptoms. */
  checkedItem?: string
  checkDate?: number
}

export interface CheckCategoryItem extends SymptomItem {
  /** The possible reasons, each a list of phrases. */
  describes?: string[][]
}

/** The items of one category, compared with the previous check: `add` are new, `will` are still there, `finish` are gone. */
export interface CheckCategoryCount {
  thisCount?: number
  beforeCount?: number
  addCount?: number
  willCount?: number
  finishCount?: number
  addList?: CheckCategoryItem[]
  willList?: CheckCategoryItem[]
  finishList?: CheckCategoryItem[]
}

export interface ReasonCourse {
  courseId: number
  /** 1: audio lesson, 2: course. */
  courseType: number
  courseName?: string
  image?: string
  /** How many users have studied it. */
  number?: number
}

/** What the user should improve, such as nutrition. */
export interface CheckReason {
  name?: string
  /** In percent. */
  value?: number
  parentId?: number
  courseList?: ReasonCourse[]
}

export interface ExamSuggestion extends Named {
  typeName?: string
  significance?: string
  reasonsForSuggestion?: string[]
}

/** Suggested medical exams: the most important ones, basic ones and additional ones. */
export interface ExamPlan {
  emphasisList?: ExamSuggestion[]
  basicsList?: ExamSuggestion[]
  supplementList?: ExamSuggestion[]
}

/** The height is in cm, the weight in kg. */
export interface Body {
  age?: number
  height?: number
  weight?: number
  bmi?: number | string
}

/** The fields that a result and a comparison have in common. */
export interface CheckOverview {
  name?: string
  image?: string
  sex?: number
  /** The check is the current user's own. */
  isSelf?: boolean | number
  /** The current user may suggest better explanations of symptoms. */
  auth?: boolean
  /** Whether the check asked for good habits, bad habits and the medical history: `1,0,1`. */
  remark?: string
  /** 1: the page shows the directions. */
  conditioningState?: number
  /** 1: the page shows the recommended tools. */
  recommendedToolsState?: number
  itemCount?: CheckCategoryCount
  badHabitCount?: CheckCategoryCount
  goodHabitCount?: CheckCategoryCount
  diseaseCount?: CheckCategoryCount
}

export interface SelfCheckResult extends CheckOverview, Body, ExamPlan {
  reason?: CheckReason[]
}

interface CheckSummary extends Body {
  checkDate?: number
  reason?: CheckReason[]
}
export interface SelfCheckContrast extends CheckOverview {
  /** The later one of the two checks. */
  firstCheckInfoContrastPojo?: CheckSummary
  secondCheckInfoContrastPojo?: CheckSummary
}

export interface SelfCheckPoster extends Body, ExamPlan {
  name?: string
  sex?: number
  remark?: string
  diseaseList?: string[]
  itemList?: string[]
  badHabitList?: string[]
  goodHabitList?: string[]
}

/** A post about a check. */
export interface SelfCheckRecordItem {
  /** Id of the post. */
  id: number
  /** The category that the post is about, see `CATEGORY`. */
  type?: number
  content?: string
  createTime?: number
}

/** Whether the server has accepted a post, and the words for which it hasn't. */
export interface PostVerdict {
  state?: boolean
  sensitiveWord?: string[]
}

export interface MemberFriend {
  id: number
  friendName?: string
  friendTelephone?: string
  sex?: number
  /** In ms, at midnight in the phone's time zone. */
  birthday?: number
}

/** A check by somebody whom the user has invited. */
export interface InvitedCheckRow {
  id: number
  userId: number
  headImg?: string
  userName?: string
  checkDate?: number
}

export interface GrowReason {
  name?: string
  /** Its share of all reasons, from 0 to 1. */
  score?: number
  colorCode?: number
}

/**
 * Numbers of symptoms: in this check (`th`), in the previous one (`bf`), new ones, those still there, and those that are
 * gone.
 */
export type SymptomCounts = Partial<Record<'th' | 'bf' | 'add' | 'still' | 'del', number>>

interface ReferrerContact {
  headImg?: string
  name?: string
  tel?: string
  lockStatus?: boolean | number
  qrCodeUrl?: string
}

/** The dashboard. */
export interface GrowUpIndex {
  /** The version of the app that Apple is examining. */
  version?: string
  weight?: number
  bmi?: number
  reason?: GrowReason[]
  isCheck?: boolean
  auth?: boolean
  share?: boolean
  isIntegral?: boolean
  isTeamRecommend?: boolean
  lastId?: number
  recommendUserInfo?: ReferrerContact
  numInfo?: SymptomCounts
}

// The older check, which has a single page.

export interface LegacyItemGroups {
  itemResultPojoList?: Array<{ key?: string; selfcheckItemPojoList?: SymptomItem[] }>
}

export interface LegacyCheckItem extends SymptomItem {
  reasonName?: string[]
}

export interface HealthData extends Body {
  sex?: number
  /** Of the waist, in cm. */
  circumference?: number
  bloodpressure?: number | string
  bloodsugar?: number
}

export interface LegacyCheckResult {
  nickname?: string
  auth?: boolean
  bmi?: number
  healthData?: HealthData
  count?: SymptomCounts
  allListCount?: number
  /** The symptoms that are new (`th`), still there (`comm`) and gone (`bf`). */
  health?: Partial<Record<'th' | 'comm' | 'bf', LegacyCheckItem[]>>
  reason?: CheckReason[]
}

export interface LegacyCheckContrast extends SymptomCounts {
  name?: string
  sex?: number
  firstCheckInfoContrastPojo?: CheckSummary & HealthData
  secondCheckInfoContrastPojo?: CheckSummary & HealthData
  addCheck?: LegacyCheckItem[]
  stillCheck?: LegacyCheckItem[]
  delCheck?: LegacyCheckItem[]
}
