/** The endpoints for the user's class with its students, and for the handbook for its class officers. */

import { defineEndpoints } from '../core/endpoints'
import { findActivity, findClass, getClassStudents } from '../database/practice/activities'
import { PROGRAMME_ACTIVITY_ID } from '../database/practice/activitySeeds'
import {
  canAppointOfficers,
  isClassOfficer,
  rejectWithZarvicCode,
  requireClass,
  requireStudentOfActivity,
} from './access'
import { HANDBOOK } from './handbook'
import { toStudentFields } from './students'

/** The example of a period for which the staff haven't written a handbook yet. The app has a message for this case. */
const PERIOD_WITHOUT_HANDBOOK_ID = PROGRAMME_ACTIVITY_ID.ENDING

export default defineEndpoints({
  /** The class with its students, and what the user can do there. */
  zarvicClass: (call) => {
    const { period, student, schoolClass } = requireClass(call)
    const canManagePersonnel = canAppointOfficers(student)
    return {
      activityId: period.activity.id,
      periodName: period.activity.name,
      myStudentId: student.id,
      classId: schoolClass.id,
      className: schoolClass.name,
      groupCount: schoolClass.groupCount,
      canManagePersonnel,
      // The page on which class officers are appointed needs the id of the coach.
      managementUserId: canManagePersonnel ? schoolClass.coachUserId : undefined,
      canViewHandbook: isClassOfficer(student),
      canViewCompletion: isClassOfficer(student),
      members: getClassStudents(call.db, schoolClass.id).map((member) => {
        const { avatarUrl, roleName, groupName } = toStudentFields(call.db, member)
        return {
          id: member.id,
          name: member.name,
          roleId: member.roleId,
          avatarUrl,
          roleName,
          groupName,
        }
      }),
    }
  },

  /**
   * The names of the activity and of the user's class. This older endpoint also works for practical classes outside the
   * programme.
   */
  getGradeByStudent: (call) => {
    // The app sends the id of the activity with this spelling.
    const student = requireStudentOfActivity(call, Number(call.fields.activiteId))
    const activity = findActivity(call.db, student.activityId)!
    return { activityName: activity.name, gradeName: findClass(call.db, student)?.name }
  },

  /** The handbook. Only class officers can read it. */
  zarvicHandbook: (call) => {
    const { period, student } = requireClass(call)
    if (!isClassOfficer(student)) return rejectWithZarvicCode('ZV_HANDBOOK_FORBIDDEN')
    const activityId = period.activity.id
    const configured = activityId !== PERIOD_WITHOUT_HANDBOOK_ID
    return { activityId, configured, html: configured ? HANDBOOK : undefined }
  },
})
