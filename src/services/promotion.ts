/**
 * The promoter is the person whose shared link the user has opened. That has two effects:
 *
 * - For ten minutes, each order contains the promoter's id, which is stored on the phone.
 * - The user becomes the promoter's follower. Until the server has been told, the promotion is pending.
 */

import { isRejection } from '@/apis/http'
import { lockFans } from '@/apis/start'
import { storage } from '@/platform/storage'
import { isLoggedIn, getUserId } from '@/store/session'
import { PROMOTED_AT_KEY, PROMOTER_KEY } from '@/store/storageKeys'

type PromoterId = string | number

/** How long orders contain the promoter's id. */
const PROMOTION_MS = 10 * 60_000

interface Promotion {
  promoterId: PromoterId
  /** When the user opened the promoter's link, in milliseconds since 1970. */
  openedAt: number
}

/** Guests follow the promoter as soon as they log in. */
let pendingPromotion: Promotion | undefined

/** The latest request to follow a promoter, and the user who has sent it. */
let lastFollowing: { followerId?: number; promotion: Promotion } | undefined

/**
 * Call this when the user opens a shared link. With `isOnlyForOrders`, the user doesn't become the promoter's follower.
 */
export function setPromoter(promoterId: PromoterId | undefined, isOnlyForOrders = false) {
  const isValid = Number(promoterId) > 0
  if (promoterId === undefined || !isValid) return
  const openedAt = Date.now()
  storage.set(PROMOTER_KEY, promoterId)
  storage.set(PROMOTED_AT_KEY, openedAt)
  if (isOnlyForOrders) return
  pendingPromotion = { promoterId, openedAt }
  followPromoter()
}

/**
 * Makes the user a follower of the pending promoter. Does nothing for guests, so it is called again after each login.
 */
export function followPromoter() {
  const promotion = pendingPromotion
  if (!promotion || !isLoggedIn()) return
  pendingPromotion = undefined
  const following = { followerId: getUserId(), promotion }
  lastFollowing = following
  lockFans({ recommendId: promotion.promoterId, lockType: 'SHARE' }).catch((error) => {
    // The request may not have reached the server, so it is repeated after the next login. But another user may have
    // logged in meanwhile, or the user may have opened the link of another promoter.
    const isStillLast = lastFollowing === following
    if (!isRejection(error) && isStillLast) setPendingUnlessReplaced(promotion)
  })
}

/** Makes a promotion pending again. A promoter whose link was opened in the meantime takes precedence. */
function setPendingUnlessReplaced(promotion: Promotion) {
  pendingPromotion ??= promotion
}

/**
 * Call this when the user changes from `oldUserId` to another account of their own. The new account follows the same
 * promoter after its login.
 */
export function keepPromoterForNewAccount(oldUserId: number) {
  if (lastFollowing?.followerId === oldUserId) setPendingUnlessReplaced(lastFollowing.promotion)
}

/**
 * Forgets the promoter of a user whose login has ended. A promoter whose link was opened later belongs to the next
 * user, and stays.
 */
export function clearPromoter(loginEndedAt: number) {
  lastFollowing = undefined
  if (pendingPromotion && pendingPromotion.openedAt < loginEndedAt) pendingPromotion = undefined
  if (getPromotedAt() < loginEndedAt) removeStoredPromoter()
}

/** Returns whether orders still contain the promoter's id. If the ten minutes are over, the promoter is removed. */
export function hasActivePromoter(): boolean {
  if (!storage.get(PROMOTER_KEY)) return false
  const age = Date.now() - getPromotedAt()
  // The age is negative if the phone's clock was set back.
  const isActive = age >= 0 && age < PROMOTION_MS
  if (!isActive) removeStoredPromoter()
  return isActive
}

/** Returns what an order sends as its `promoteId`: an empty string if there is no promoter. */
export function getPromoteIdForOrder(): PromoterId {
  if (!hasActivePromoter()) return ''
  return storage.get<PromoterId>(PROMOTER_KEY) ?? ''
}

const getPromotedAt = () => storage.get<number>(PROMOTED_AT_KEY) ?? 0

function removeStoredPromoter() {
  storage.remove(PROMOTER_KEY)
  storage.remove(PROMOTED_AT_KEY)
}

// The platform's names for these functions.
export { hasActivePromoter as checkPromoteIdTime, setPromoter as setPromoteId }
