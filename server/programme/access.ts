/**
 * Checks what students may see and do in the class programme, in which parents study for a "parenting license".
 * Endpoints call the programme "Zarvic". It is taught several times a year, and each time is called a period.
 *
 * Each `require…` function returns what the endpoint needs, or rejects the call.
 */

import { throwRejection, type Call } from '../core/endpoints'
import {
  findActivity,
  findClass,
  findStudent,
  findStudentByUser,
  type SchoolClass,
  type Student,
} from '../database/practice/activities'
import { NO_ROLE, ROLE } from '../database/practice/roles'
import { findPeriod, isOpen, type ContentItem, type Period } from '../database/programme/periods'

/** Rejects a call with a code in place of a message. The app turns the code into a text for the user. */
export function rejectWithZarvicCode(code: `ZV_${string}`): never {
  return throwRejection(code)
}

export interface Enrollment {
  period: Period
  /** The user, as a student of the period. */
  student: Student
}

/** Returns the user as a student of the period that the call names. */
export function requireEnrollment({ db, user, fields }: Call): Enrollment {
  if (!user) return rejectWithZarvicCode('ZV_AUTH_REQUIRED')
  // Some endpoints misspell the name of this field.
  const activityId = fields.activityId ?? fields.activiteId
  const activity = findActivity(db, activityId) ?? rejectWithZarvicCode('ZV_PERIOD_ACCESS_DENIED')
  // Practical classes outside the programme are activities without a period.
  const period = findPeriod(db, activity.id) ?? rejectWithZarvicCode('ZV_SCOPE_REQUIRED')
  const student = findStudentByUser(db, activity.id, user.userId) ?? rejectWithZarvicCode('ZV_PERIOD_ACCESS_DENIED')
  return { period, student }
}

/**
 * Returns the user as a student, for endpoints to which the app also sends the user's `studentId`. Rejects the call if
 * this is the id of somebody else.
 */
export function requireEnrollmentWithOwnId(call: Call): Enrollment {
  const enrollment = requireEnrollment(call)
  const { studentId } = call.fields
  const isOwnId = studentId === undefined || Number(studentId) === enrollment.student.id
  if (!isOwnId) return rejectWithZarvicCode('ZV_PERIOD_ACCESS_DENIED')
  return enrollment
}

/**
 * Returns the user as a student of an activity. This is for the older endpoints, which send errors as texts, and also
 * work for practical classes outside the programme.
 */
export function requireStudentOfActivity({ db, requireUser }: Call, activityId: number): Student {
  const { userId } = requireUser()
  return findStudentByUser(db, activityId, userId) ?? throwRejection('您还不是本期学员')
}

/**
 * Returns the content item with this id, which has to be open. `isAccepted` tells whether the endpoint is meant for the
 * item. By default, all items are accepted.
 */
export function requireOpenItem(
  call: Call,
  contentId: string | undefined,
  isAccepted: (contentItem: ContentItem) => boolean = () => true,
): Enrollment & { contentItem: ContentItem } {
  const enrollment = requireEnrollmentWithOwnId(call)
  const contentItem = enrollment.period.contentItems.find(({ id }) => id === Number(contentId))
  if (!contentItem || !isAccepted(contentItem)) return rejectWithZarvicCode('ZV_CONTENT_INVALID')
  if (!isOpen(call.db, contentItem)) return rejectWithZarvicCode('ZV_CONTENT_LOCKED')
  return { ...enrollment, contentItem }
}

/** Returns the user's class. Rejects the call if the staff haven't put the user into a class yet. */
export function requireClass(call: Call): Enrollment & { schoolClass: SchoolClass } {
  const enrollment = requireEnrollment(call)
  const schoolClass = findClass(call.db, enrollment.student) ?? rejectWithZarvicCode('ZV_CLASS_NOT_READY')
  return { ...enrollment, schoolClass }
}

export interface ClassmateAccess extends Enrollment {
  /** The student whose data the user has requested. This can also be the user. */
  classmate: Student
}

/**
 * Returns the user as `student`, and the student with this id as `classmate`. Both have to be in the same class. Users
 * can also request themselves, even before the staff have put them into a class.
 */
export function requireClassmate(call: Call, studentId: string | number = call.fields.studentId): ClassmateAccess {
  const enrollment = requireEnrollment(call)
  const classmate = findStudent(call.db, studentId)
  if (classmate === enrollment.student) return { ...enrollment, classmate }
  const { schoolClass } = requireClass(call)
  if (classmate?.classId !== schoolClass.id) return rejectWithZarvicCode('ZV_STUDENT_NOT_FOUND')
  return { ...enrollment, classmate }
}

/**
 * Whether the student is a class officer (班干部): a student with an office in the class, such as the monitor, or the
 * coach. Class officers can view the handbook, who has completed what, and the profiles and questionnaires of their
 * classmates.
 */
export const isClassOfficer = ({ roleId }: Student) => roleId !== NO_ROLE

export const canAppointOfficers = ({ roleId }: Student) => roleId === ROLE.MONITOR || roleId === ROLE.COACH
