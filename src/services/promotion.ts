import { isRefusal } from '@/apis/http'
import { lockFans } from '@/apis/start'
import { storage } from '@/platform/storage'
import { isLoggedIn, PROMOTER, userId } from '@/store/session'

/** Who shared the link through which a member came: orders name that person for ten minutes. */

const LASTS_MS = 10 * 60_000

/** `skipBinding` only remembers the person; otherwise the member also becomes their follower. */
export function setPromoteId(id: string | number | undefined, skipBinding = false) {
  if (!(Number(id) > 0)) return
  storage.set('promoteId', id)
  storage.set('promoteIdTime', Date.now())
  if (skipBinding) return
  unbound = id
  bindToPromoter()
}

/** A guest has to log in before they can follow anybody. */
let unbound: string | number | undefined
/** Whom the last login has followed. */
let followed: { by?: number; recommendId: string | number } | undefined

/** Whoever brought the last member, whose login ended at `time`, has not brought the next. */
export function forgetPromoter(time: number) {
  if ((storage.get<number>('promoteIdTime') ?? 0) >= time) return
  unbound = undefined
  PROMOTER.forEach(storage.remove)
}

/** Makes the member a follower of whoever brought them, as soon as there is a login for it. */
export function bindToPromoter() {
  const recommendId = unbound
  if (recommendId === undefined || !isLoggedIn()) return
  unbound = undefined
  followed = { by: userId(), recommendId }
  lockFans({ recommendId, lockType: 'SHARE' }).catch((error) => {
    if (!isRefusal(error)) unbound ??= recommendId
  })
}

/** Whoever goes on with another account than `before` was brought by the same friend, and follows them with that one, too. */
export function followAgain(before: number) {
  if (followed?.by === before) unbound ??= followed.recommendId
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
