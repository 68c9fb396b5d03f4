/**
 * Health self-checks. In a check, users answer a form about their symptoms, habits and past diseases. The result
 * compares the answers with those of the previous check, and names directions (方向): areas that the person should
 * improve, such as sleep or nutrition. The server calls a direction a "reason".
 *
 * Field names are the server's. Times are in ms.
 */

import type { CodeOf } from '@/utils/codes'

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
  /** The sex of all persons for whom the form is made. `UNKNOWN` for a form for everybody. */
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  /** A JSON list with the paths of the pages that ask the questions. */
  pageAddress?: string
  /** Whether the current user may use the form. */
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
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  selfCheckHabitPojoList?: Array<{ groupId: number; groupName?: string; selfCheckHabitList?: NamedItem[] }>
}

/** What the server knows about a person from their previous check. */
export interface SelfCheckUserInfo {
  name?: string
  /** Midnight in the time zone where it was entered, so read it with `toBirthday`. */
  birthday?: number
  height?: number
  weight?: number
  /** All diseases that the user can select. */
  diseaseAllList?: NamedItem[]
  /** The diseases that the user selected in the previous check. */
  diseaseList?: NamedItem[]
}

// Posts, friends and invitations

/** A post of the learning circle that the user has written about a check. */
export interface SelfCheckPost {
  /** The id of the post. */
  id: number
  /** The category that the post is about. */
  type?: CodeOf<typeof CHECK_CATEGORY>
  content?: string
  createTime?: number
}

/** A friend for whom the user fills in checks. Friends needn't have an account. */
export interface MemberFriend {
  id: number
  friendName?: string
  friendTelephone?: string
  sex?: CodeOf<typeof SELF_CHECK_SEX>
  /** Midnight in the time zone where it was entered, so read it with `toBirthday`. */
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

// The platform's name for this type.
export type { SelfCheckPost as SelfCheckRecordItem }
