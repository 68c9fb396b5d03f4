import { isOpen, periodOf, type Content, type Period } from '../world/programme/periods'
import { refuse, type Call } from '../core/family'
import { classOf, ROLE, runOf, studentById, studentIn, type SchoolClass, type Student } from '../world/practice/runs'

/** Who may see what in a period. The programme refuses with a code in place of words. */

export const deny = (code: `ZV_${string}`): never => refuse(1, code)

export interface Attendance {
  period: Period
  /** The caller. */
  student: Student
}

/** The caller as a student of the period that the call names, under either spelling. */
export function attend({ world, member, fields }: Call): Attendance {
  if (!member) return deny('ZV_AUTH_REQUIRED')
  const run = runOf(world, fields.activityId ?? fields.activiteId) ?? deny('ZV_PERIOD_ACCESS_DENIED')
  const period = periodOf(world, run.id) ?? deny('ZV_SCOPE_REQUIRED')
  return { period, student: studentIn(world, run.id, member.userId) ?? deny('ZV_PERIOD_ACCESS_DENIED') }
}

/** The same where the call's `studentId`, if it has one, has to be the caller's own. */
export function attendAsSelf(call: Call): Attendance {
  const found = attend(call)
  const { studentId = found.student.id } = call.fields
  return Number(studentId) === found.student.id ? found : deny('ZV_PERIOD_ACCESS_DENIED')
}

/** The caller at an open content, which has to be what the endpoint is for. */
export function attendContent(call: Call, id: string | undefined, fits: (content: Content) => boolean = () => true) {
  const found = attendAsSelf(call)
  const content = found.period.contents.find((one) => one.id === Number(id) && fits(one)) ?? deny('ZV_CONTENT_INVALID')
  return isOpen(call.world, content) ? { ...found, content } : deny('ZV_CONTENT_LOCKED')
}

export function attendClass(call: Call): Attendance & { schoolClass: SchoolClass } {
  const found = attend(call)
  return { ...found, schoolClass: classOf(call.world, found.student) ?? deny('ZV_CLASS_NOT_READY') }
}

/** The caller with the student whom `studentId` names: a classmate, or the caller, who needs no class for that. */
export function attendClassmate(call: Call): Attendance & { classmate: Student } {
  const found = attend(call)
  const classmate = studentById(call.world, call.fields.studentId)
  if (classmate === found.student) return { ...found, classmate }
  const { schoolClass } = attendClass(call)
  return classmate?.classId === schoolClass.id ? { ...found, classmate } : deny('ZV_STUDENT_NOT_FOUND')
}

/** Sees the completion, the handbook, and classmates' profiles and questionnaires. */
export const isCadre = ({ roleId }: Student) => roleId > 0
/** Appoints cadres. */
export const managesClass = ({ roleId }: Student) => roleId === ROLE.MONITOR || roleId === ROLE.COACH
