import { rejectRequest } from '../../core/endpoints'
import { defineTable, type Database } from '../../core/database'
import { forms, getForm } from './forms'
import { createSeedChecks } from './seedChecks'

/** The self-checks of all users. A check is a form that somebody has filled in, for themselves or for a friend. */

export interface Check extends HealthData {
  id: number
  formId: number
  /** The user who has filled in the form. */
  userId: number
  /** The friend whom the check is about. Missing if it is about the user. */
  friendId?: number
  submittedAt: number
  /** How the user has come to the form: see `CHECK_SOURCE`. */
  source?: string
  /** The user whose link has led to the form. */
  shareId?: number
  name: string
  sex: number
  birthday?: number
  age: number
  height: number
  weight: number
  symptomIds: number[]
  /** Good and bad habits. */
  habitIds: number[]
  diseaseIds: number[]
  /** Whether the form has asked for good habits, bad habits and diseases, such as `1,0,1`. */
  remark: string
}

/** Only the older check asks for these. */
export interface HealthData {
  /** The circumference of the waist, in cm. */
  circumference?: number
  bloodpressure?: string
  bloodsugar?: number
}

export const getChecks = defineTable(createSeedChecks)

export function addCheck(db: Database, fields: Omit<Check, 'id' | 'submittedAt'>): Check {
  const check = { ...fields, id: db.createId(), submittedAt: db.now() }
  getChecks(db).push(check)
  return check
}

export const getCheck = (db: Database, id: number | string | undefined): Check =>
  getChecks(db).find((check) => check.id === Number(id)) ?? rejectRequest('自检记录不存在')

/** A user, or a friend of the user. */
type CheckedPerson = Pick<Check, 'userId' | 'friendId'>
const isSamePerson = (a: CheckedPerson, b: CheckedPerson) => a.userId === b.userId && a.friendId === b.friendId

/** The checks of one person, the newest first. Without a `formId`, these are the checks with all forms. */
export const getChecksOf = (db: Database, person: CheckedPerson, formId?: number) =>
  getChecks(db)
    .filter((check) => isSamePerson(check, person) && (!formId || check.formId === formId))
    .sort((a, b) => b.submittedAt - a.submittedAt || b.id - a.id)

/** The same person's previous check with the same form. */
export const getPreviousCheck = (db: Database, check: Check): Check | undefined =>
  getChecksOf(db, check, check.formId).find(({ id }) => id < check.id)

/** Finds the two checks that the user wants to compare. `ids` contains both ids, such as `12,35`. */
export function getCheckPair(db: Database, ids = ''): [later: Check, earlier: Check] {
  const uniqueIds = [...new Set(ids.split(','))]
  if (uniqueIds.length !== 2) rejectRequest('请选择两个自检表对比')
  const [later, earlier] = uniqueIds.map((id) => getCheck(db, id)).sort((a, b) => b.id - a.id)
  if (!isSamePerson(later, earlier)) rejectRequest('只能对比同一个人的自检表')
  if (later.formId !== earlier.formId) rejectRequest('只能对比同一种自检表')
  return [later, earlier]
}

/** How many checks all users have made with a form. */
export const countChecks = (db: Database, formId: number) =>
  getForm(formId).earlierCheckCount + getChecks(db).filter((check) => check.formId === formId).length

/** All forms, each with the number of checks that a user has made for themselves. */
export const countChecksByForm = (db: Database, userId: number) =>
  forms.map(({ id, name }) => ({ id, name, count: getChecksOf(db, { userId }, id).length }))
