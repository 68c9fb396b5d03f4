import { isRejection } from '@/apis/http'
import { lockFans } from '@/apis/start'
import { storage } from '@/platform/storage'
import { isLoggedIn, getUserId } from '@/store/session'
import { PROMOTED_AT_KEY, PROMOTER_KEY } from '@/store/storageKeys'

/**
 * The promoter is the person whose shared link the user has opened. Orders name the promoter for ten minutes, and the
 * user becomes the promoter's follower.
 */

type PromoterId = string | number

const PROMOTION_MS = 10 * 60_000

/** The promoter whom the user has yet to follow. Guests follow as soon as they log in. */
let pendingPromoterId: PromoterId | undefined
/** Who was followed last, and by which user. */
let lastFollowing: { followerId?: number; promoterId: PromoterId } | undefined

/**
 * Call this when the user opens a shared link. Orders then name the promoter and, unless
 * `skipBinding` is set, the user follows them.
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

/** Makes the user a follower of the pending promoter. Guests stay pending, so this is called again after each login. */
export function followPromoter() {
  const promoterId = pendingPromoterId
  if (promoterId === undefined || !isLoggedIn()) return
  pendingPromoterId = undefined
  lastFollowing = { followerId: getUserId(), promoterId }
  lockFans({ recommendId: promoterId, lockType: 'SHARE' }).catch((error) => {
    // The request may not have reached the server. It is repeated after the next login, unless
    // another promoter is pending by then.
    if (!isRejection(error)) pendingPromoterId ??= promoterId
  })
}

/**
 * The user has changed from `oldUserId` to another account of their own. The new account
 * follows the same promoter after its login.
 */
export function followPromoterAgain(oldUserId: number) {
  if (lastFollowing?.followerId === oldUserId) pendingPromoterId ??= lastFollowing.promoterId
}

/**
 * Forgets the promoter of a user whose login has ended. A promoter whose link was opened later
 * belongs to the next user, and stays.
 */
export function clearPromoter(loginEndedAt: number) {
  if (getPromotedAt() >= loginEndedAt) return
  pendingPromoterId = undefined
  removeStoredPromoter()
}

/** Returns whether orders still name the promoter. After ten minutes the promoter is forgotten. */
export function checkPromoteIdTime(): boolean {
  if (!storage.get(PROMOTER_KEY)) return false
  const age = Date.now() - getPromotedAt()
  // The age is negative if the phone's clock was set back.
  if (age > 0 && age < PROMOTION_MS) return true
  removeStoredPromoter()
  return false
}

/** What an order sends as its `promoteId`: an empty string without a promoter. */
export const getPromoteIdForOrder = (): PromoterId =>
  checkPromoteIdTime() ? storage.get<PromoterId>(PROMOTER_KEY)! : ''

const getPromotedAt = () => storage.get<number>(PROMOTED_AT_KEY) ?? 0

function removeStoredPromoter() {
  storage.remove(PROMOTER_KEY)
  storage.remove(PROMOTED_AT_KEY)
}
