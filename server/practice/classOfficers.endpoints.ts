/**
 * The endpoints for class officers (班干部): students who help to manage their class, such as the monitor. Each has a
 * role. The monitor and the coach appoint them.
 */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findStudent, getClassStudents, type RequestedId, type Student } from '../database/practice/activities'
import { NO_ROLE, ROLE, ROLE_NAMES } from '../database/practice/roles'
import { getFirstLetter } from './firstLetter'

/** The platform's staff appoint the coach, so nobody can choose this role in the app. */
const ASSIGNABLE_ROLES = Object.entries(ROLE_NAMES)
  .map(([id, name]) => ({ id: Number(id), classCadreName: name }))
  .filter(({ id }) => id !== ROLE.COACH)

export default defineEndpoints({
  /** The members of a class, or only its class officers. */
  getPersonnelManagement: (call) => {
    const { classId, isClassCadre, currentPage, pageSize } = call.fields
    const members = getManagedStudents(call, classId)
    const officers = members.filter(({ roleId }) => roleId !== NO_ROLE)
    const students = isClassCadre === 'true' ? officers : members
    // Students without a role come first, and then the class officers in the order of `ROLE`.
    students.sort((a, b) => a.roleId - b.roleId)
    return {
      classId: Number(classId),
      classTotal: students.length,
      studentDetailedList: paginate(students, currentPage, pageSize).map(({ id, name, avatar, roleId }) => ({
        id,
        studentId: id,
        userName: name,
        studentName: name,
        userImageUrl: avatar,
        userLevel: ROLE_NAMES[roleId],
      })),
    }
  },

  /** The roles that the user can give to students. */
  getAllClassCadreRole: ({ requireUser }) => {
    requireUser() // Rejects the call if nobody is logged in.
    return { allClassCadreBeanList: ASSIGNABLE_ROLES }
  },

  /** The students whom the user can appoint. The app groups them by `firstLetter`. */
  getPracticeStudent: (call) => {
    const { classId, keyWords = '' } = call.fields
    const students = getManagedStudents(call, classId)
    return {
      studentListBeanList: students
        .filter(({ name }) => name.includes(keyWords))
        .map(({ id, name }) => ({ id, studentName: name, firstLetter: getFirstLetter(name) })),
    }
  },

  /**
   * Gives a role to one student (`studentId`) or to several (`studentIdList`). With `NO_ROLE`, they are no longer class
   * officers. Several students can have the same role.
   */
  getupdateStud: (call) => {
    const { studentId, studentIdList } = call.fields
    const studentIds = studentIdList === undefined ? [studentId] : studentIdList.split(',')
    const roleId = Number(call.fields.roleId)
    const isRoleValid = roleId === NO_ROLE || ASSIGNABLE_ROLES.some(({ id }) => id === roleId)
    if (!isRoleValid) throwRejection('该职位不存在')
    const students = studentIds.map((id) => findStudent(call.db, id) ?? throwRejection('学员不存在'))
    // All students are checked first, so that a rejected request changes nothing.
    for (const student of students) {
      assertManagesClass(call, student.classId)
      if (student.roleId === ROLE.COACH) throwRejection('教练的职位不能修改')
    }
    for (const student of students) student.roleId = roleId
  },
})

/** Returns the students of a class without its coach. Rejects the request unless the user manages the class. */
function getManagedStudents(call: Call, classId: RequestedId): Student[] {
  assertManagesClass(call, classId)
  return getClassStudents(call.db, Number(classId)).filter(({ roleId }) => roleId !== ROLE.COACH)
}

/** Rejects the request unless the user is the monitor or the coach of the class. */
function assertManagesClass({ db, requireUser }: Call, classId: RequestedId) {
  const { userId: ownUserId } = requireUser()
  const ownStudent = getClassStudents(db, Number(classId)).find(({ userId }) => userId === ownUserId)
  const isManager = ownStudent?.roleId === ROLE.MONITOR || ownStudent?.roleId === ROLE.COACH
  if (!isManager) throwRejection('暂无本班人员管理权限')
}
