/**
 * The results of self-checks (see `selfCheck.ts`), and the comparison of two results. A result names directions (方向):
 * areas that the person should improve. Field names are the server's, which calls a direction a "reason". Times are in
 * ms.
 */

import type { CodeOf } from '@/utils/codes'
import type { NamedItem, SELF_CHECK_SEX, SymptomItem } from './selfCheck'

/** A past check in a list. */
export interface PastCheck {
  id: number
  /** A JSON list with the names of the selected symptoms. */
  checkedItem?: string
  checkDate?: number
}

/** A selected symptom, habit or disease. */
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

/** The `courseType` of a recommended lesson. */
export const RECOMMENDED_LESSON_TYPE = { AUDIO: 1, COURSE: 2 } as const

/** A lesson that is recommended for a direction. */
export interface FocusAreaCourse {
  courseId: number
  courseType: CodeOf<typeof RECOMMENDED_LESSON_TYPE>
  courseName?: string
  image?: string
  /** How many users have studied it. */
  number?: number
}

/** A direction in a result. */
export interface FocusArea {
  name?: string
  /** How much the person should improve in this direction, in percent. */
  value?: number
  /** The number of the direction. From 7 on, directions only have courses, and their `value` means nothing. */
  parentId?: number
  courseList?: FocusAreaCourse[]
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
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  /** Whether the check is about the current user. */
  isSelf?: boolean | number
  /**
   * Whether the current user may suggest better explanations of symptoms. Other records use `auth` for other rights.
   */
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
  reason?: FocusArea[]
}

/** One of the two checks in a comparison. */
export interface CheckSummary extends BodyMeasurements {
  checkDate?: number
  reason?: FocusArea[]
}

/** The comparison of two checks. */
export interface SelfCheckComparison extends CheckOverview {
  /** The later check. */
  firstCheckInfoContrastPojo?: CheckSummary
  /** The earlier check. */
  secondCheckInfoContrastPojo?: CheckSummary
}

/** What the app draws on the picture of a result. The lists contain names. */
export interface SelfCheckPoster extends BodyMeasurements, ExamPlan {
  name?: string
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  remark?: string
  diseaseList?: string[]
  itemList?: string[]
  badHabitList?: string[]
  goodHabitList?: string[]
}

// The platform's names for these types.
export type {
  PastCheck as UserCheckRecord,
  FocusArea as CheckReason,
  FocusAreaCourse as ReasonCourse,
  SelfCheckComparison as SelfCheckContrast,
}
