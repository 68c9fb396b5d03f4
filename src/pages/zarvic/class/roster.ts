/** Filters the students of a class by role and name. */

import type { ItemId } from '@/apis/records/common'
import type { ZarvicClass } from '@/features/programme/classServices'

type Student = ZarvicClass['members'][number]

/** Stands for the students of all roles. */
export const ALL_ROLES = ''

/** Returns the option "全部", followed by the roles in the order in which the students appear. */
export function getRoleOptions(students: Student[]) {
  const roles = new Map<ItemId, { id: ItemId; name: string; count: number }>()
  for (const { roleId: id, roleName: name } of students) {
    if (!id) continue
    const role = roles.get(id) ?? { id, name, count: 0 }
    role.count++
    roles.set(id, role)
  }
  return [{ id: ALL_ROLES, name: '全部', count: students.length }, ...roles.values()]
}

export const filterStudents = (students: Student[], selectedRoleId: ItemId, nameQuery: string) =>
  students.filter(({ roleId, name }) => {
    const hasSelectedRole = selectedRoleId === ALL_ROLES || roleId === selectedRoleId
    return hasSelectedRole && name.includes(nameQuery.trim())
  })
