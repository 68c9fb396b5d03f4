import { rejectRequest } from '../../core/endpoints'
import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { users } from '../../core/users'
import { forms, getForm, MAIN_FORM_ID } from './forms'
import { FEMALE, MALE } from './items'

export interface Check {
  id: number
  formId: number
  /** The user who has filled it in. */
  userId: number
  /** The friend whom it is about. Missing if it is about the user. */
  friendId?: number
  time: number
  /** How the user has come to the form, see `SOURCE_INVITATION`. */
  source?: number
  /** The user whose link has led to the form. */
  shareId?: number
  name: string
  sex: number
  birthday?: number
  age: number
  height: number
  weight: number
  itemIds: number[]
  habitIds: number[]
  diseaseIds: number[]
  /** Whether the form asked for good habits, bad habits and the medical history, such as `1,0,1`. */
  remark: string
  circumference?: number
  bloodpressure?: string
  bloodsugar?: number
}

export const SOURCE_INVITATION = 2

export function getAge(time: number, birthday: number): number {
  const date = new Date(time)
  const birthDate = new Date(birthday)
  const years = date.getFullYear() - birthDate.getFullYear()
  const birthdayThisYear = birthDate.setFullYear(date.getFullYear())
  return birthdayThisYear > time ? years - 1 : years
}

// Seed data

/** Somebody who has been checked. `userIndex` is the user who has filled in the form. */
type Person = Pick<Check, 'name' | 'sex' | 'height' | 'friendId'> & { userIndex: number; birthDate: string }
const LU: Person = { userIndex: 0, name: '陆晓雯', sex: FEMALE, height: 163, birthDate: '1990-05-12' }
const WANG: Person = { userIndex: 0, friendId: 601, name: '王秀兰', sex: FEMALE, height: 158, birthDate: '1962-04-18' }
const CHEN: Person = { userIndex: 1, name: '陈立', sex: MALE, height: 176, birthDate: '1986-11-03' }
const DOU: Person = { userIndex: 4, name: '窦桂芳', sex: FEMALE, height: 156, birthDate: '1960-02-20' }
const XIANG: Person = { userIndex: 5, name: '向葵', sex: FEMALE, height: 166, birthDate: '1993-07-07' }
const HAI: Person = { userIndex: 9, name: '海涛', sex: MALE, height: 172, birthDate: '1984-01-26' }

const INVITED: Partial<Check> = { source: SOURCE_INVITATION, shareId: 1001 }
const EYE_FORM: Partial<Check> = { formId: 2, remark: '0,1,0' }

/**
 * The checks get ids from 5001 on, and those of the same person and form are in the order of time. `answers` are the ids of
 * symptoms (below 1000), habits (below 3000) and diseases.
 */
const SEEDS: Array<[person: Person, daysAgo: number, weight: number, answers: number[], otherFields?: Partial<Check>]> =
  [
    [LU, 190, 69, [101, 102, 103, 104, 202, 203, 301, 302, 401, 402, 1101, 2101, 2102, 2201, 2202, 2203, 3104, 3201]],
    [
      LU,
      120,
      68,
      [101, 102, 103, 202, 203, 301, 302, 401, 402, 1101, 1302, 2101, 2201, 2202, 2203, 3104, 3201],
      { circumference: 82, bloodpressure: '126/82', bloodsugar: 5.6 },
    ],
    [
      LU,
      55,
      67,
      [101, 103, 202, 203, 301, 302, 401, 402, 1101, 1102, 1302, 2101, 2201, 2202, 2203, 3104, 3201],
      { circumference: 79, bloodpressure: '120/78', bloodsugar: 5.2 },
    ],
    [LU, 5, 62, [103, 202, 204, 302, 401, 402, 405, 1101, 1102, 1203, 1301, 2104, 2202, 3104, 3301]],
    [LU, 70, 66, [501, 502, 503, 2301, 2303, 2304], EYE_FORM],
    [LU, 12, 63, [502, 504, 2303], EYE_FORM],
    [WANG, 80, 64, [102, 201, 301, 402, 404, 1101, 2103, 2202, 3101, 3102]],
    [WANG, 9, 62, [102, 201, 402, 1101, 1203, 2103, 3101, 3102]],
    [CHEN, 20, 88, [404, 1202, 2105, 2201, 3202]],
    [DOU, 40, 58, [102, 205, 304, 402, 1201, 2103, 3101], INVITED],
    [DOU, 3, 57, [102, 402, 1201, 1204, 3101]],
    [XIANG, 16, 48, [101, 104, 203, 1304, 2201, 2203], INVITED],
    [HAI, 28, 81, [103, 303, 401, 406, 2102, 2204, 3102], INVITED],
  ]

export const checks = defineTable((db): Check[] =>
  SEEDS.map(([{ userIndex, birthDate, ...person }, daysAgo, weight, answers, otherFields], index) => {
    const time = db.now() - daysAgo * DAY - index * 4_321_000
    const birthday = new Date(`${birthDate}T00:00:00`).getTime()
    return {
      ...person,
      id: 5001 + index,
      formId: MAIN_FORM_ID,
      userId: users(db).all[userIndex].userId,
      time,
      birthday,
      age: getAge(time, birthday),
      weight,
      itemIds: answers.filter((id) => id < 1000),
      habitIds: answers.filter((id) => id >= 1000 && id < 3000),
      diseaseIds: answers.filter((id) => id >= 3000),
      remark: '1,1,1',
      ...otherFields,
    }
  }),
)

// Queries

export function addCheck(db: Database, fields: Omit<Check, 'id' | 'time'>): Check {
  const check = { ...fields, id: db.createId(), time: db.now() }
  checks(db).push(check)
  return check
}

export const getCheck = (db: Database, id: number | string | undefined): Check =>
  checks(db).find((check) => check.id === Number(id)) ?? rejectRequest('自检记录不存在')

type PersonIds = Pick<Check, 'userId' | 'friendId'>
const isSamePerson = (a: PersonIds, b: PersonIds) => a.userId === b.userId && a.friendId === b.friendId

/** The checks of one person, the newest first. Without a `formId`, those of all forms. */
export const getChecksOf = (db: Database, person: PersonIds, formId?: number) =>
  checks(db)
    .filter((check) => isSamePerson(check, person) && (!formId || check.formId === formId))
    .sort((a, b) => b.time - a.time || b.id - a.id)

/** The same person's previous check with the same form. */
export const getPreviousCheck = (db: Database, check: Check): Check | undefined =>
  getChecksOf(db, check, check.formId).find(({ id }) => id < check.id)

/** Finds the two checks that a comparison needs. `ids` has the form `12,35`. */
export function getCheckPair(db: Database, ids = ''): [later: Check, earlier: Check] {
  const uniqueIds = [...new Set(ids.split(','))]
  if (uniqueIds.length !== 2) rejectRequest('请选择两个自检表对比')
  const [later, earlier] = uniqueIds.map((id) => getCheck(db, id)).sort((a, b) => b.id - a.id)
  if (!isSamePerson(later, earlier)) rejectRequest('只能对比同一个人的自检表')
  if (later.formId !== earlier.formId) rejectRequest('只能对比同一种自检表')
  return [later, earlier]
}

/** How often a form has been submitted, by all users. */
export const countSubmissions = (db: Database, formId: number) =>
  getForm(formId).earlierSubmissions + checks(db).filter((check) => check.formId === formId).length

/** All forms, each with the number of the user's own checks. */
export const countChecksByForm = (db: Database, userId: number) =>
  forms.map(({ id, name }) => ({ id, name, count: getChecksOf(db, { userId }, id).length }))
