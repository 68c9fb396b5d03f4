import { lockFans } from '@/apis/start'
import { storage } from '@/platform/storage'

/** Who shared the link through which a member came: orders name that person for ten minutes. */

const LASTS_MS = 10 * 60_000

/** `skipBinding` only remembers the person; otherwise the member also becomes their follower. */
export function setPromoteId(id: string | number | undefined, skipBinding = false) {
  if (!(Number(id) > 0)) return
  storage.set('promoteId', id)
  storage.set('promoteIdTime', Date.now())
  if (!skipBinding) lockFans({ recommendId: id, lockType: 'SHARE' }).catch(() => undefined)
}

/** Whether the remembered person still counts; forgets them otherwise. */
export function checkPromoteIdTime(): boolean {
  if (!storage.get('promoteId')) return false
  const age = Date.now() - (storage.get<number>('promoteIdTime') ?? 0)
  if (age > 0 && age < LASTS_MS) return true
  storage.remove('promoteId')
  storage.remove('promoteIdTime')
  return false
}

/** What an order sends as its `promoteId`. */
export const promoteIdForOrder = (): string | number =>
  checkPromoteIdTime() ? storage.get<string | number>('promoteId')! : ''
