import { rejectRequest, type Call } from '../core/endpoints'
import {
  findActivity,
  findClass,
  findStudent,
  findStudentByUser,
  type SchoolClass,
  type Student,
} from '../database/practice/activities'
import { ROLE } from '../database/practice/roles'
import { findPeriod, isOpen, type Content, type Period } from '../database/programme/periods'

/**
 * Checks what students may see and do in the class programme, in which parents study for a "parenting license". A
 * period is one of the times at which the programme is taught. Each `require…` function returns what the
 * endpoint needs, or rejects the call.
 */

/** Rejects a call. Here, the message is a code, which the app turns into a text for the user. */
export const throwCode = (code: `ZV_${string}`): never => rejectRequest(code)

export interface Enrollment {
  period: Period
  /** The user, as a student of the period. */
  student: Student
}

export function requireStudent({ db, user, fields }: Call): Enrollment {
  if (!user) return throwCode('ZV_AUTH_REQUIRED')
  // Some endpoints misspell the name of this field.
  const activityId = fields.activityId ?? fields.activiteId
  const activity = findActivity(db, activityId) ?? throwCode('ZV_PERIOD_ACCESS_DENIED')
  const period = findPeriod(db, activity.id) ?? throwCode('ZV_SCOPE_REQUIRED')
  const student = findStudentByUser(db, activity.id, user.userId) ?? throwCode('ZV_PERIOD_ACCESS_DENIED')
  return { period, student }
}

/** Like `requireStudent`. If the call contains a `studentId`, it also has to be that of the user. */
export function requireOwnStudent(call: Call): Enrollment {
  const enrollment = requireStudent(call)
  const { studentId } = call.fields
  const isOwn = studentId === undefined || Number(studentId) === enrollment.student.id
  return isOwn ? enrollment : throwCode('ZV_PERIOD_ACCESS_DENIED')
}

/** The content item has to be open, and `isExpected` has to accept it. */
export function requireOpenContent(
  call: Call,
  contentId: string | undefined,
  isExpected: (content: Content) => boolean = () => true,
): Enrollment & { content: Content } {
  const enrollment = requireOwnStudent(call)
  const content = enrollment.period.contents.find(({ id }) => id === Number(contentId))
  if (!content || !isExpected(content)) return throwCode('ZV_CONTENT_INVALID')
  return isOpen(call.db, content) ? { ...enrollment, content } : throwCode('ZV_CONTENT_LOCKED')
}

export function requireClass(call: Call): Enrollment & { schoolClass: SchoolClass } {
  const enrollment = requireStudent(call)
  const schoolClass = findClass(call.db, enrollment.student) ?? throwCode('ZV_CLASS_NOT_READY')
  return { ...enrollment, schoolClass }
}

/**
 * The student with this id has to be in the user's class. It can also be the user, even if the staff haven't put the
 * user into a class yet.
 */
export function requireClassmate(
  call: Call,
  studentId: string | number = call.fields.studentId,
): Enrollment & { classmate: Student } {
  const enrollment = requireStudent(call)
  const classmate = findStudent(call.db, studentId)
  if (classmate === enrollment.student) return { ...enrollment, classmate }
  const { schoolClass } = requireClass(call)
  return classmate?.classId === schoolClass.id ? { ...enrollment, classmate } : throwCode('ZV_STUDENT_NOT_FOUND')
}

/**
 * Cadres are students with an office in their class, and the coach. They can view the handbook, who has completed what,
 * and the profiles and questionnaires of their classmates.
 */
export const isCadre = ({ roleId }: Student) => roleId > 0

/** Whether the student can appoint cadres. */
export const canManageClass = ({ roleId }: Student) => roleId === ROLE.MONITOR || roleId === ROLE.COACH
