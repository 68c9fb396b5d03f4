/**
 * The promoter is the person whose shared link the user has opened. That has two effects:
 *
 * - Orders name the promoter for ten minutes. For that, the promoter is stored on the phone.
 * - The user becomes the promoter's follower. The promoter is pending until the server has been told.
 */

import { isRejection } from '@/apis/http'
import { lockFans } from '@/apis/start'
import { storage } from '@/platform/storage'
import { isLoggedIn, getUserId } from '@/store/session'
import { PROMOTED_AT_KEY, PROMOTER_KEY } from '@/store/storageKeys'

type PromoterId = string | number

const PROMOTION_MS = 10 * 60_000

/** The promoter whom the user has yet to follow. Guests follow as soon as they log in. */
let pendingPromoterId: PromoterId | undefined
/** Who was followed last, and by which user. */
let lastFollowing: { followerId?: number; promoterId: PromoterId } | undefined

/**
 * Call this when the user opens a shared link. With `skipBinding`, only orders name the promoter, and the user doesn't
 * follow them.
 */
export function setPromoteId(id: PromoterId | undefined, skipBinding = false) {
  const isValid = Number(id) > 0
  if (!isValid) return
  storage.set(PROMOTER_KEY, id)
  storage.set(PROMOTED_AT_KEY, Date.now())
  if (skipBinding) return
  pendingPromoterId = id
  followPromoter()
}

/**
 * Makes the user a follower of the pending promoter. Does nothing for guests, so it is called again after each login.
 */
export function followPromoter() {
  const promoterId = pendingPromoterId
  if (promoterId === undefined || !isLoggedIn()) return
  pendingPromoterId = undefined
  const following = { followerId: getUserId(), promoterId }
  lastFollowing = following
  lockFans({ recommendId: promoterId, lockType: 'SHARE' }).catch((error) => {
    // The request may not have reached the server, so it is repeated after the next login. But another user may have
    // logged in meanwhile, or the user may have opened the link of another promoter.
    const isStillLast = lastFollowing === following
    if (!isRejection(error) && isStillLast) pendingPromoterId ??= promoterId
  })
}

/**
 * Call this when the user changes from `oldUserId` to another account of their own. The new account follows the same
 * promoter after its login.
 */
export function keepPromoterForNewAccount(oldUserId: number) {
  if (lastFollowing?.followerId === oldUserId) pendingPromoterId ??= lastFollowing.promoterId
}

/**
 * Forgets the promoter of a user whose login has ended. A promoter whose link was opened later belongs to the next
 * user, and stays.
 */
export function clearPromoter(loginEndedAt: number) {
  lastFollowing = undefined
  if (getPromotedAt() >= loginEndedAt) return
  pendingPromoterId = undefined
  removeStoredPromoter()
}

/** Returns whether orders still name the promoter. If the ten minutes are over, the promoter is removed. */
export function checkPromoteIdTime(): boolean {
  if (!storage.get(PROMOTER_KEY)) return false
  const age = Date.now() - getPromotedAt()
  // The age is negative if the phone's clock was set back.
  const isActive = age >= 0 && age < PROMOTION_MS
  if (!isActive) removeStoredPromoter()
  return isActive
}

/** Returns what an order sends as its `promoteId`: an empty string if there is no promoter. */
export function getPromoteIdForOrder(): PromoterId {
  return checkPromoteIdTime() ? storage.get<PromoterId>(PROMOTER_KEY)! : ''
}

const getPromotedAt = () => storage.get<number>(PROMOTED_AT_KEY) ?? 0

function removeStoredPromoter() {
  storage.remove(PROMOTER_KEY)
  storage.remove(PROMOTED_AT_KEY)
}
