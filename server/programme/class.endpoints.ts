import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { findActivity, findClass, findStudentByUser, getClassStudents } from '../database/practice/activities'
import { canManageClass, isCadre, requireClass, throwCode } from './access'
import { HANDBOOK } from './handbook'
import { describeStudent } from './studentRecords'

/**
 * The user's class, with its students, and the handbook for its cadres. Cadres (班干部) are students with an office in
 * their class, such as the monitor.
 */

/** The staff haven't written a handbook for this period yet, which the app has to tell the user. */
const PERIOD_WITHOUT_HANDBOOK = 402

export default defineEndpoints({
  zarvicClass: (call) => {
    const { period, student, schoolClass } = requireClass(call)
    return {
      activityId: period.activity.id,
      periodName: period.activity.name,
      myStudentId: student.id,
      classId: schoolClass.id,
      className: schoolClass.name,
      groupCount: schoolClass.groupCount,
      canManagePersonnel: canManageClass(student),
      managementUserId: canManageClass(student) ? schoolClass.coachUserId : undefined,
      canViewHandbook: isCadre(student),
      canViewCompletion: isCadre(student),
      members: getClassStudents(call.db, schoolClass.id).map((member) => {
        const { avatarUrl, roleName, groupName } = describeStudent(call.db, member)
        return { id: member.id, name: member.name, roleId: member.roleId, avatarUrl, roleName, groupName }
      }),
    }
  },

  /** An older endpoint, which also knows the practical classes outside the programme. */
  getGradeByStudent: ({ db, requireUser, fields }) => {
    const student =
      findStudentByUser(db, Number(fields.activiteId), requireUser().userId) ?? rejectRequest('您还不是本期学员')
    return { activityName: findActivity(db, student.activityId)!.name, gradeName: findClass(db, student)?.name }
  },

  zarvicHandbook: (call) => {
    const { period, student } = requireClass(call)
    if (!isCadre(student)) return throwCode('ZV_HANDBOOK_FORBIDDEN')
    const activityId = period.activity.id
    const configured = activityId !== PERIOD_WITHOUT_HANDBOOK
    return { activityId, configured, html: configured ? HANDBOOK : undefined }
  },
})
