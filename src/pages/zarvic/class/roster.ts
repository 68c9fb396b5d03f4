import type { ItemId } from '@/apis/records/player'
import type { ZarvicClass } from '@/features/programme/classServices'

type Members = ZarvicClass['members']

/** The option "全部", followed by the roles in the order of the members. */
export function getRoleOptions(members: Members) {
  const roles = new Map<ItemId, { id: ItemId; name: string; count: number }>()
  for (const { roleId: id, roleName: name } of members) {
    if (!id) continue
    const role = roles.get(id) ?? { id, name, count: 0 }
    roles.set(id, { ...role, count: role.count + 1 })
  }
  return [{ id: '', name: '全部', count: members.length }, ...roles.values()]
}

/** With an empty `roleId`, the members of all roles are searched. */
export const filterMembers = (members: Members, selectedRoleId: ItemId, nameQuery: string) =>
  members.filter(({ roleId, name }) => {
    const hasRole = selectedRoleId === '' || roleId === selectedRoleId
    return hasRole && name.includes(nameQuery.trim())
  })
