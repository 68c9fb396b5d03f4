import { membersOf, ROLE, ROLES, studentById, type Student } from '../world/practice/runs'
import { family, pageOf, refuse, type Call } from '../core/family'

/** The monitor and the coach appoint their class's cadres. */

function classmates({ world, me }: Call, classId: number | string | undefined): Student[] {
  const all = membersOf(world, Number(classId))
  const roleId = all.find(({ userId }) => userId === me().userId)?.roleId
  return roleId === ROLE.MONITOR || roleId === ROLE.COACH ? all : refuse(1, '暂无本班人员管理权限')
}

/** The staff appoint the coach. */
const OFFICES = Object.entries(ROLES)
  .map(([id, classCadreName]) => ({ id: Number(id), classCadreName }))
  .filter(({ id }) => id !== ROLE.COACH)

/** Each letter's first character in the order of pronunciation. */
const FIRSTS = Object.entries({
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
const initialOf = ([first = '']: string) =>
  /\p{Script=Han}/u.test(first) ? FIRSTS.filter(([, from]) => compare(from, first) <= 0).at(-1)?.[0] : first

export default family({
  getPersonnelManagement: (call) => {
    const { classId, isClassCadre, currentPage, pageSize } = call.fields
    const rows = classmates(call, classId)
      .filter(({ roleId }) => roleId !== ROLE.COACH && (roleId || isClassCadre !== 'true'))
      .sort((a, b) => a.roleId - b.roleId)
    return {
      classId: Number(classId),
      classTotal: rows.length,
      studentDetailedList: pageOf(rows, currentPage, pageSize).map(({ id, name, avatar, roleId }) => ({
        id,
        studentId: id,
        userName: name,
        studentName: name,
        userImageUrl: avatar,
        userLevel: ROLES[roleId],
      })),
    }
  },

  getAllClassCadreRole: ({ me }) => me() && { allClassCadreBeanList: OFFICES },

  getPracticeStudent: (call) => ({
    studentListBeanList: classmates(call, call.fields.classId)
      .filter(({ name, roleId }) => roleId !== ROLE.COACH && name.includes(call.fields.keyWords ?? ''))
      .map(({ id, name }) => ({ id, studentName: name, firstLetter: initialOf(name) })),
  }),

  getupdateStud: (call) => {
    const { studentId, studentIdList = studentId ?? '' } = call.fields
    const roleId = Number(call.fields.roleId)
    if (roleId !== 0 && !OFFICES.some(({ id }) => id === roleId)) refuse(1, '该职位不存在')
    const chosen = studentIdList.split(',').map((id) => studentById(call.world, id) ?? refuse(1, '学员不存在'))
    for (const student of chosen) {
      classmates(call, student.classId)
      if (student.roleId === ROLE.COACH) refuse(1, '教练的职位不能修改')
    }
    for (const student of chosen) student.roleId = roleId
  },
})
