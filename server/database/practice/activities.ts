/**
 * Practical classes (实战班). A class runs several times. The API calls the class a strategy, and each run an activity,
 * such as "children's sleep, number 9". The students of an activity are divided into school classes (班级), and these
 * into groups.
 */

import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { throwRejection } from '../../core/endpoints'
import { DAY } from '../../core/time'
import { findUser } from '../../core/users'
import type { Person } from '../circle/people'
import { onOrderPaid } from '../payment/orders'
import { createSeedRecords } from './activitySeeds'
import { NO_ROLE, type ROLE } from './roles'

/** One run of a practical class. In the class programme, it is also called a period. */
export interface Activity {
  id: number
  /** What the activity teaches: see `strategies.ts`. */
  strategyId: number
  name: string
  picture: string
  /** `ZARVIC` activities belong to the class programme. */
  deliveryMode: 'ONLINE' | 'OFFLINE' | 'ZARVIC'
  /** The midnight in China at which the first day begins. */
  startsAt: number
  /** How many days the activity lasts. */
  days: number
  /** In cents. */
  price: number
}

export interface SchoolClass {
  id: number
  activityId: number
  /** Often just a number. */
  name: string
  groupCount: number
  coachUserId: number
}

/**
 * A person who takes part in one activity. Most are users, but those in the seed data can also be people without an
 * account. The coach of a class is stored as a student, too.
 */
export interface Student {
  id: number
  activityId: number
  userId: number
  name: string
  avatar: string
  joinedAt: number
  /** Missing until the staff have put the student into a class. */
  classId?: number
  /** Counts from 1. 0 if the student is in no group. */
  groupNo: number
  /** `NO_ROLE` for most students. */
  roleId: CodeOf<typeof ROLE>
}

export const getPracticeRecords = defineTable(createSeedRecords)

/** Returns the midnight at which the last day of the activity ends. */
export const getActivityEnd = ({ startsAt, days }: Activity) => startsAt + days * DAY
export const hasActivityEnded = (db: Database, activity: Activity) => getActivityEnd(activity) <= db.now()

/** Ids in requests are strings, and may be missing. The mock server's own code passes numbers. */
export type RequestedId = number | string | undefined

export const findActivity = (db: Database, id: RequestedId) =>
  getPracticeRecords(db).activities.find((activity) => activity.id === Number(id))

export const requireActivity = (db: Database, id: RequestedId) => findActivity(db, id) ?? throwRejection('活动不存在')

/** Finds the class of a student. Returns `undefined` if the student isn't in a class yet. */
export const findClass = (db: Database, { classId }: Student) =>
  getPracticeRecords(db).classes.find(({ id }) => id === classId)

export const getStudents = (db: Database, activityId: number) =>
  getPracticeRecords(db).students.filter((student) => student.activityId === activityId)

export const getClassStudents = (db: Database, classId: number) =>
  getPracticeRecords(db).students.filter((student) => student.classId === classId)

export const findStudent = (db: Database, id: RequestedId) =>
  getPracticeRecords(db).students.find((student) => student.id === Number(id))

/** Finds the user's record as a student of the activity. Users have a different student id in each activity. */
export const findStudentByUser = (db: Database, activityId: number, userId: number | undefined) =>
  getStudents(db, activityId).find((student) => student.userId === userId)

/**
 * Makes a person a student of the activity, if this isn't the case yet. The staff put the student into a class later.
 */
export function enrollStudent(db: Database, activity: Activity, person: Person): Student {
  const existingStudent = findStudentByUser(db, activity.id, person.userId)
  if (existingStudent) return existingStudent
  const newStudent: Student = {
    id: db.createId(),
    activityId: activity.id,
    userId: person.userId,
    name: person.nickName,
    avatar: person.headImgUrl,
    joinedAt: db.now(),
    groupNo: 0,
    roleId: NO_ROLE,
  }
  getPracticeRecords(db).students.push(newStudent)
  return newStudent
}

export function removeStudent(db: Database, activityId: number, userId: number) {
  const records = getPracticeRecords(db)
  const removedStudent = findStudentByUser(db, activityId, userId)
  records.students = records.students.filter((student) => student !== removedStudent)
}

// This runs whenever an order for a practical class is paid: the buyer becomes a student of the activity.
onOrderPaid('practicalClass', ({ db, order }) => {
  // An order for a deposit or a voucher contains no activity, because the date of the next one isn't fixed yet.
  const activity = findActivity(db, Number(order.details.activityId))
  const buyer = findUser(db, order.userId)
  if (activity && buyer) enrollStudent(db, activity, buyer)
})
