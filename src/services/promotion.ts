import { isRejection } from '@/apis/http'
import { lockFans } from '@/apis/start'
import { storage } from '@/platform/storage'
import { isLoggedIn, PROMOTER_KEYS, userId } from '@/store/session'

/**
 * The promoter is the person whose shared link the user has opened. Orders name the promoter for ten minutes, and the user
 * becomes the promoter's follower.
 */

const PROMOTION_MS = 10 * 60_000

/** The promoter whom the user has yet to follow. Guests follow as soon as they log in. */
let pendingPromoterId: string | number | undefined
/** Who was followed last, and by which user. */
let lastFollowing: { followerId?: number; promoterId: string | number } | undefined

/** Remembers the promoter for orders and, unless `skipBinding` is set, makes the user their follower. */
export function setPromoteId(id: string | number | undefined, skipBinding = false) {
  if (!(Number(id) > 0)) return
  storage.set('promoteId', id)
  storage.set('promoteIdTime', Date.now())
  if (skipBinding) return
  pendingPromoterId = id
  followPromoter()
}

/** Makes the user a follower of the pending promoter. Guests stay pending, so this is called again after each login. */
export function followPromoter() {
  const recommendId = pendingPromoterId
  if (recommendId === undefined || !isLoggedIn()) return
  pendingPromoterId = undefined
  lastFollowing = { followerId: userId(), promoterId: recommendId }
  lockFans({ recommendId, lockType: 'SHARE' }).catch((error) => {
    if (!isRejection(error)) pendingPromoterId ??= recommendId
  })
}

/** The user has changed from `oldUserId` to another account of their own. The new account follows the same promoter after its login. */
export function followPromoterAgain(oldUserId: number) {
  if (lastFollowing?.followerId === oldUserId) pendingPromoterId ??= lastFollowing.promoterId
}

/** Forgets the promoter of a user whose login has ended. One who was set after that belongs to the next user, and stays. */
export function clearPromoter(loginEndedAt: number) {
  const setAt = storage.get<number>('promoteIdTime') ?? 0
  if (setAt >= loginEndedAt) return
  pendingPromoterId = undefined
  PROMOTER_KEYS.forEach(storage.remove)
}

/** Returns whether orders still name the promoter. After ten minutes the promoter is forgotten. */
export function checkPromoteIdTime(): boolean {
  if (!storage.get('promoteId')) return false
  const age = Date.now() - (storage.get<number>('promoteIdTime') ?? 0)
  if (age > 0 && age < PROMOTION_MS) return true
  storage.remove('promoteId')
  storage.remove('promoteIdTime')
  return false
}

/** What an order sends as its `promoteId`: empty without a promoter. */
export const getPromoteIdForOrder = (): string | number =>
  checkPromoteIdTime() ? storage.get<string | number>('promoteId')! : ''
