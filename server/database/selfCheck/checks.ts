/** The mock server's self-checks. A check is a form that a user has filled in, for themselves or for a friend. */

import type { SELF_CHECK_SEX } from '../../../src/apis/records/selfCheck'
import type { CodeOf } from '../../../src/utils/codes'
import { throwRejection } from '../../core/endpoints'
import { defineTable, type Database } from '../../core/database'
import { forms, getForm } from './forms'
import { createSeedChecks } from './seedChecks'

/** Measurements that only the old form asks for. That form has a single page. */
export interface LegacyMeasurements {
  /** The circumference of the waist, in cm. */
  circumference?: number
  /** In mmHg, such as `120/80`. The app spells this field and the next one in lower case. */
  bloodpressure?: string
  /** In mmol/L. */
  bloodsugar?: number
}

export interface Check extends LegacyMeasurements {
  id: number
  formId: number
  /** The user who has filled in the form. */
  userId: number
  /** The friend whom the check is about. Missing if it is about the user. */
  friendId?: number
  /** In ms since 1970. */
  submittedAt: number
  /** How the user has come to the form: see `CHECK_SOURCE`. */
  source?: string
  /** The user whose link has led to the form. */
  promoterId?: number
  name: string
  sex: CodeOf<typeof SELF_CHECK_SEX>
  /** Midnight in the phone's time zone. */
  birthday?: number
  age: number
  /** In cm. */
  height: number
  /** In kg. */
  weight: number
  symptomIds: number[]
  /** Good and bad habits. */
  habitIds: number[]
  diseaseIds: number[]
  /** Flags for good habits, bad habits and diseases: `1,0,1` means that the form hasn't asked for bad habits. */
  askedCategories: string
}

/** A user, or a friend of the user. */
type CheckedPerson = Pick<Check, 'userId' | 'friendId'>

export const getChecks = defineTable(createSeedChecks)

export function addCheck(db: Database, fields: Omit<Check, 'id' | 'submittedAt'>): Check {
  const check = { ...fields, id: db.createId(), submittedAt: db.now() }
  getChecks(db).push(check)
  return check
}

/** Returns the check with this id, or rejects the request if there is none. */
export const getCheck = (db: Database, id: number | string | undefined): Check =>
  getChecks(db).find((check) => check.id === Number(id)) ?? throwRejection('自检记录不存在')

/** Sorts checks from new to old. Checks that were submitted at the same time are sorted by their ids. */
export const compareByNewest = (a: Check, b: Check) => b.submittedAt - a.submittedAt || b.id - a.id

const isSamePerson = (a: CheckedPerson, b: CheckedPerson) => a.userId === b.userId && a.friendId === b.friendId

/** Whether the check is about this user, and not about a friend of theirs. Guests have no `userId`. */
export const isCheckAboutUser = (check: Check, userId: number | undefined) =>
  check.userId === userId && check.friendId === undefined

/** Returns a person's checks, the newest first. Without a `formId`, checks with all forms are included. */
export const getChecksOf = (db: Database, person: CheckedPerson, formId?: number) =>
  getChecks(db)
    .filter((check) => isSamePerson(check, person) && (!formId || check.formId === formId))
    .sort(compareByNewest)

/** Returns the same person's previous check with the same form. */
export function getPreviousCheck(db: Database, check: Check): Check | undefined {
  const newestFirst = getChecksOf(db, check, check.formId)
  const index = newestFirst.indexOf(check)
  return newestFirst[index + 1]
}

/** Returns the two checks that the user wants to compare. `ids` contains both ids, such as `12,35`. */
export function getCheckPair(db: Database, ids = ''): [later: Check, earlier: Check] {
  const uniqueIds = [...new Set(ids.split(','))]
  if (uniqueIds.length !== 2) return throwRejection('请选择两个自检表对比')
  const [later, earlier] = uniqueIds.map((id) => getCheck(db, id)).sort(compareByNewest)
  if (!isSamePerson(later, earlier)) return throwRejection('只能对比同一个人的自检表')
  if (later.formId !== earlier.formId) return throwRejection('只能对比同一种自检表')
  return [later, earlier]
}

/** Returns the number of checks that the app shows for a form. It includes the form's `initialCheckCount`. */
export const countChecks = (db: Database, formId: number) =>
  getForm(formId).initialCheckCount + getChecks(db).filter((check) => check.formId === formId).length

/** Returns all forms, each with the number of checks that a user has made for themselves. */
export const countChecksByForm = (db: Database, userId: number) =>
  forms.map(({ id, name }) => ({ id, name, count: getChecksOf(db, { userId }, id).length }))
