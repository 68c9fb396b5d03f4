/*
 * Serves the screens where the managers of a class list its students, search them by name and
 * change their roles. Reading goes through `getManagedStudents` and writing checks each student's
 * class, so both rest on `assertManagesClass`, which takes the caller's own role from the class in
 * question. The new role is set directly on the student records that `findStudent` returns.
 */
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findStudent, getClassStudents, type Student } from '../database/practice/activities'
import { NO_ROLE, ROLE, ROLE_NAMES } from '../database/practice/roles'
import { getFirstLetter } from './firstLetter'

/**
 * The cadres (班干部) of a class are students with a role, such as the monitor. The monitor and the coach appoint them.
 */

/** The platform's staff appoint the coach, so nobody can choose this role in the app. */
const ASSIGNABLE_ROLES = Object.entries(ROLE_NAMES)
  .map(([id, name]) => ({ id: Number(id), classCadreName: name }))
  .filter(({ id }) => id !== ROLE.COACH)

export default defineEndpoints({
  getPersonnelManagement: (call) => {
    const { classId, isClassCadre, currentPage, pageSize } = call.fields
    // The flag arrives as text, so anything but `'true'`, including a missing field, lists
    // students without a role too.
    const cadresOnly = isClassCadre === 'true'
    // Filtering builds a new array, so the in-place sort can't reorder the one from
    // `getClassStudents`.
    const students = getManagedStudents(call, classId)
      .filter(({ roleId }) => roleId !== ROLE.COACH)
      .filter(({ roleId }) => roleId !== NO_ROLE || !cadresOnly)
      .sort((a, b) => a.roleId - b.roleId)
    // `classTotal` counts the students left after filtering but before paging, so it can exceed
    // the length of the returned page.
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

  getAllClassCadreRole: ({ requireUser }) => {
    requireUser() // Rejects the call if nobody is logged in.
    return { allClassCadreBeanList: ASSIGNABLE_ROLES }
  },

  getPracticeStudent: (call) => {
    const { classId, keyWords = '' } = call.fields
    const students = getManagedStudents(call, classId).filter(({ roleId }) => roleId !== ROLE.COACH)
    return {
      studentListBeanList: students
        .filter(({ name }) => name.includes(keyWords))
        .map(({ id, name }) => ({ id, studentName: name, firstLetter: getFirstLetter(name) })),
    }
  },

  /** Gives a role to one student (`studentId`) or to several (`studentIdList`). */
  getupdateStud: (call) => {
    // Both forms become one comma-separated text: `'7'` yields one id, and `'4,9'` yields two.
    const { studentId, studentIdList = studentId ?? '' } = call.fields
    const roleId = Number(call.fields.roleId)
    const isRoleValid = roleId === NO_ROLE || ASSIGNABLE_ROLES.some(({ id }) => id === roleId)
    if (!isRoleValid) rejectRequest('该职位不存在')
    const students = studentIdList.split(',').map((id) => findStudent(call.db, id) ?? rejectRequest('学员不存在'))
    // Roles are written only after this loop has checked everyone, so one rejected student leaves
    // all roles unchanged. The ids may belong to different classes, hence the check per student.
    for (const student of students) {
      assertManagesClass(call, student.classId)
      if (student.roleId === ROLE.COACH) rejectRequest('教练的职位不能修改')
    }
    for (const student of students) student.roleId = roleId
  },
})

function getManagedStudents(call: Call, classId: number | string | undefined): Student[] {
  assertManagesClass(call, classId)
  return getClassStudents(call.db, Number(classId))
}

function assertManagesClass({ db, requireUser }: Call, classId: number | string | undefined) {
  const { userId: ownUserId } = requireUser()
  // This stays `undefined` for users outside the class, who are therefore rejected.
  const ownRoleId = getClassStudents(db, Number(classId)).find(({ userId }) => userId === ownUserId)?.roleId
  const isManager = ownRoleId === ROLE.MONITOR || ownRoleId === ROLE.COACH
  if (!isManager) rejectRequest('暂无本班人员管理权限')
}
