import { isOpen, findPeriod, type Content, type Period } from '../database/programme/periods'
import { throwError, type Call } from '../core/endpoints'
import {
  findClass,
  ROLE,
  findActivity,
  findStudent,
  findStudentByUser,
  type SchoolClass,
  type Student,
} from '../database/practice/runs'

/**
 * Checks what students may see and do in a period. Each of these functions returns what the endpoint needs, or rejects
 * the call.
 */

/** Rejects a call of the programme, whose messages are codes. */
export const throwCode = (code: `ZV_${string}`): never => throwError(1, code)

export interface Enrolment {
  period: Period
  /** The user, as a student of the period. */
  student: Student
}

export function requireStudent({ db, user, fields }: Call): Enrolment {
  if (!user) return throwCode('ZV_AUTH_REQUIRED')
  const periodId = fields.activityId ?? fields.activiteId // Endpoints spell the field in two ways.
  const run = findActivity(db, periodId) ?? throwCode('ZV_PERIOD_ACCESS_DENIED')
  const period = findPeriod(db, run.id) ?? throwCode('ZV_SCOPE_REQUIRED')
  const student = findStudentByUser(db, run.id, user.userId) ?? throwCode('ZV_PERIOD_ACCESS_DENIED')
  return { period, student }
}

/** If the call contains a `studentId`, it has to be that of the user. */
export function requireOwnStudent(call: Call): Enrolment {
  const enrolment = requireStudent(call)
  const ownId = enrolment.student.id
  const { studentId = ownId } = call.fields
  return Number(studentId) === ownId ? enrolment : throwCode('ZV_PERIOD_ACCESS_DENIED')
}

/** The content has to be open, and one that `isMatch` accepts. */
export function requireOpenContent(
  call: Call,
  contentId: string | undefined,
  isMatch: (content: Content) => boolean = () => true,
) {
  const enrolment = requireOwnStudent(call)
  const content = enrolment.period.contents.find(({ id }) => id === Number(contentId))
  if (!content || !isMatch(content)) return throwCode('ZV_CONTENT_INVALID')
  return isOpen(call.db, content) ? { ...enrolment, content } : throwCode('ZV_CONTENT_LOCKED')
}

export function requireClass(call: Call): Enrolment & { schoolClass: SchoolClass } {
  const enrolment = requireStudent(call)
  const schoolClass = findClass(call.db, enrolment.student) ?? throwCode('ZV_CLASS_NOT_READY')
  return { ...enrolment, schoolClass }
}

/** The field `studentId` has to name a student of the same class, or the user, who may not have a class yet. */
export function requireClassmate(call: Call): Enrolment & { classmate: Student } {
  const enrolment = requireStudent(call)
  const classmate = findStudent(call.db, call.fields.studentId)
  if (classmate === enrolment.student) return { ...enrolment, classmate }
  const { schoolClass } = requireClass(call)
  return classmate?.classId === schoolClass.id ? { ...enrolment, classmate } : throwCode('ZV_STUDENT_NOT_FOUND')
}

/** Cadres can view the handbook, who has completed what, and the profiles and questionnaires of their classmates. */
export const isCadre = ({ roleId }: Student) => roleId > 0
/** Whether the student can appoint cadres. */
export const canManageClass = ({ roleId }: Student) => roleId === ROLE.MONITOR || roleId === ROLE.COACH
