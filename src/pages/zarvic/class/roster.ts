import type { ItemId } from '@/apis/records/player'
import type { ZarvicClass } from '@/features/programme/classServices'

type Members = ZarvicClass['members']

/** "全部", then each role in the order in which it first occurs. */
export function roleChips(members: Members) {
  const roles = new Map<ItemId, { id: ItemId; name: string; count: number }>()
  for (const { roleId: id, roleName: name } of members) {
    if (!id) continue
    const chip = roles.get(id) ?? { id, name, count: 0 }
    roles.set(id, { ...chip, count: chip.count + 1 })
  }
  return [{ id: '', name: '全部', count: members.length }, ...roles.values()]
}

export const matching = (members: Members, role: ItemId, search: string) =>
  members.filter(({ roleId, name }) => (role === '' || roleId === role) && name.includes(search.trim()))
