/**
 * Guests in live rooms: who may watch without a login, and the id that the phone keeps for a guest. These rules are for
 * web pages that open the same links, for example in WeChat's browser. The app's own entry page doesn't use them,
 * because it always requires a login.
 */

import { storage } from '@/platform/storage'
import { randomCharacters } from '../randomCharacters'
import { getErrorText } from './errors'
import { getSourceType, hasLiveId, isAppSourceType, resolveEntryTarget, type EntryOptions } from './options'

const LIVE_GUEST_ID_KEY = 'liveGuestId'

/** Whether the user may open this link without a login. */
export function canEnterAsGuest(options: EntryOptions): boolean {
  const leadsToRoom = resolveEntryTarget(options) === 'detail'
  // If the link doesn't name the room, the live service chooses one for the user, which requires a login.
  if (leadsToRoom) return hasLiveId(options)
  // The list of rooms and the invitation into a closed room are open to guests who don't come from the app.
  return !isAppSourceType(getSourceType(options))
}

/** Whether a user whose login is no longer valid may continue as a guest. Only users of the web pages may. */
export function canContinueWithInvalidToken(options: EntryOptions): boolean {
  const sourceType = getSourceType(options)
  // `W` is a web page in WeChat, and `H` any other. The mini program isn't a web page.
  const isWebPage = sourceType === 'H' || sourceType === 'W'
  return isWebPage && canEnterAsGuest(options)
}

/**
 * Whether the error means that the live service requires a login. There is no code for that, only messages such as
 * "please log in first" or "guests have to log in".
 */
export function isLoginRequiredError(error: unknown): boolean {
  const text = getErrorText(error)
  const saysLoginRequired = /请先完成登录授权|请先登录|需要登录/.test(text)
  const saysNotForGuests = text.includes('游客') && text.includes('登录')
  return saysLoginRequired || saysNotForGuests
}

/** Returns the id of the guest on this phone. It stays the same until the storage is cleared. */
export function getGuestId(): string {
  const storedId = String(storage.get(LIVE_GUEST_ID_KEY) ?? '')
  const hasStoredId = storedId.trim() !== ''
  if (hasStoredId) return storedId
  const newId = `guest_${Date.now().toString(36)}_${randomCharacters(8)}`
  storage.set(LIVE_GUEST_ID_KEY, newId)
  return newId
}

// The platform's names for these functions.
export {
  canEnterAsGuest as isLiveEntryGuestAllowed,
  canContinueWithInvalidToken as shouldFallbackToLiveGuestOnInvalidToken,
  isLoginRequiredError as shouldRedirectGuestEntryToLogin,
  getGuestId as getOrCreateLiveGuestId,
}
