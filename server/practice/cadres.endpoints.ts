import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getClassStudents, ROLE, ROLES, findStudent, type Student } from '../database/practice/runs'

/** The monitor and the coach of a class appoint its cadres, who are students with a role. */

/** The coach isn't appointed here, but by the staff. */
const ASSIGNABLE_ROLES = Object.entries(ROLES)
  .map(([id, classCadreName]) => ({ id: Number(id), classCadreName }))
  .filter(({ id }) => id !== ROLE.COACH)

export default defineEndpoints({
  getPersonnelManagement: (call) => {
    const { classId, isClassCadre, currentPage, pageSize } = call.fields
    const wantsOnlyCadres = isClassCadre === 'true'
    const rows = getManagedStudents(call, classId)
      .filter(({ roleId }) => roleId !== ROLE.COACH)
      .filter(({ roleId }) => roleId || !wantsOnlyCadres)
      .sort((a, b) => a.roleId - b.roleId)
    return {
      classId: Number(classId),
      classTotal: rows.length,
      studentDetailedList: paginate(rows, currentPage, pageSize).map(({ id, name, avatar, roleId }) => ({
        id,
        studentId: id,
        userName: name,
        studentName: name,
        userImageUrl: avatar,
        userLevel: ROLES[roleId],
      })),
    }
  },

  getAllClassCadreRole: ({ requireUser }) => {
    requireUser() // Rejects guests.
    return { allClassCadreBeanList: ASSIGNABLE_ROLES }
  },

  getPracticeStudent: (call) => {
    const { classId, keyWords = '' } = call.fields
    const students = getManagedStudents(call, classId).filter(({ roleId }) => roleId !== ROLE.COACH)
    return {
      studentListBeanList: students
        .filter(({ name }) => name.includes(keyWords))
        .map(({ id, name }) => ({ id, studentName: name, firstLetter: getInitial(name) })),
    }
  },

  getupdateStud: (call) => {
    const { studentId, studentIdList = studentId ?? '' } = call.fields
    const roleId = Number(call.fields.roleId)
    const isRoleValid = roleId === 0 || ASSIGNABLE_ROLES.some(({ id }) => id === roleId)
    if (!isRoleValid) rejectRequest('该职位不存在')
    const students = studentIdList.split(',').map((id) => findStudent(call.db, id) ?? rejectRequest('学员不存在'))
    for (const student of students) {
      getManagedStudents(call, student.classId) // Rejects users who don't manage this student's class.
      if (student.roleId === ROLE.COACH) rejectRequest('教练的职位不能修改')
    }
    for (const student of students) student.roleId = roleId
  },
})

/** The students of a class, if the user manages it. */
function getManagedStudents({ db, requireUser }: Call, classId: number | string | undefined): Student[] {
  const students = getClassStudents(db, Number(classId))
  const ownRoleId = students.find(({ userId }) => userId === requireUser().userId)?.roleId
  const isManager = ownRoleId === ROLE.MONITOR || ownRoleId === ROLE.COACH
  return isManager ? students : rejectRequest('暂无本班人员管理权限')
}

/** For each letter, the first Chinese character in alphabetical order whose pronunciation begins with it. */
const FIRST_CHARACTERS = Object.entries({
  A: '阿',
  B: '八',
  C: '嚓',
  D: '哒',
  E: '妸',
  F: '发',
  G: '旮',
  H: '哈',
  J: '讥',
  K: '咔',
  L: '垃',
  M: '痳',
  N: '拏',
  O: '噢',
  P: '妑',
  Q: '七',
  R: '呥',
  S: '扨',
  T: '它',
  W: '穵',
  X: '夕',
  Y: '丫',
  Z: '帀',
})
const { compare } = new Intl.Collator('zh-CN')

/** The letter with which the pronunciation of a name begins. Names in other scripts return their first character. */
function getInitial([firstCharacter = '']: string): string | undefined {
  const isChinese = /\p{Script=Han}/u.test(firstCharacter)
  if (!isChinese) return firstCharacter
  const lettersUpToName = FIRST_CHARACTERS.filter(([, character]) => compare(character, firstCharacter) <= 0)
  return lettersUpToName.at(-1)?.[0]
}
