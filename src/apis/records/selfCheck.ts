/** Sexes are 0 (male), 1 (female) and -1 (not given). Times are milliseconds unless their name says otherwise. */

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
  /** JSON text: the paths of the form's step pages. */
  pageAddress?: string
  auth?: boolean
  /** Has to be read before each start. */
  prompt?: string
}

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
  /** On record already. */
  diseaseList?: Named[]
}

export interface UserCheckRecord {
  id: number
  /** JSON text: the chosen symptoms. */
  checkedItem?: string
  checkDate?: number
}

export interface CheckCategoryItem extends SymptomItem {
  /** Lines, each a list of phrases. */
  describes?: string[][]
}

/** One category against the check before: `add` is new, `will` was there both times, `finish` is gone. */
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
  /** 1 audio lesson, 2 course. */
  courseType: number
  courseName?: string
  image?: string
  /** Learners. */
  number?: number
}

export interface CheckReason {
  name?: string
  /** Percent. */
  value?: number
  parentId?: number
  courseList?: ReasonCourse[]
}

export interface ExamSuggestion extends Named {
  typeName?: string
  significance?: string
  reasonsForSuggestion?: string[]
}

export interface ExamPlan {
  emphasisList?: ExamSuggestion[]
  basicsList?: ExamSuggestion[]
  supplementList?: ExamSuggestion[]
}

export interface Body {
  age?: number
  height?: number
  weight?: number
  bmi?: number | string
}

/** What a result and a comparison have in common. */
export interface CheckOverview {
  name?: string
  image?: string
  sex?: number
  isSelf?: boolean | number
  /** The reader may suggest better descriptions. */
  auth?: boolean
  /** Whether good habits, bad habits and history were asked, in this order: `1,0,1`. */
  remark?: string
  conditioningState?: number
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
  /** The later check. */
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
  /** The post's. */
  id: number
  /** The category. */
  type?: number
  content?: string
  createTime?: number
}
export interface PostVerdict {
  state?: boolean
  sensitiveWord?: string[]
}

export interface MemberFriend {
  id: number
  friendName?: string
  friendTelephone?: string
  sex?: number
  /** Local midnight. */
  birthday?: number
}

export interface InvitedCheckRow {
  id: number
  userId: number
  headImg?: string
  userName?: string
  checkDate?: number
}

export interface GrowReason {
  name?: string
  /** The share of the whole, from 0 to 1. */
  score?: number
  colorCode?: number
}

/** Symptoms: now (`th`), the time before (`bf`), new, still there, gone. */
export type SymptomCounts = Partial<Record<'th' | 'bf' | 'add' | 'still' | 'del', number>>

interface ReferrerContact {
  headImg?: string
  name?: string
  tel?: string
  lockStatus?: boolean | number
  qrCodeUrl?: string
}

export interface GrowUpIndex {
  /** The version that Apple is examining. */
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

// The older single-page check.

export interface LegacyItemGroups {
  itemResultPojoList?: Array<{ key?: string; selfcheckItemPojoList?: SymptomItem[] }>
}

export interface LegacyCheckItem extends SymptomItem {
  reasonName?: string[]
}

export interface HealthData extends Body {
  sex?: number
  /** The waist. */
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
  /** New (`th`), still there (`comm`), gone (`bf`). */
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
