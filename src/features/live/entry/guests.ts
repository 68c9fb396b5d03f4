/**
 * Rules for watching a live room without a login. Inside the app, the entry page always requires a login. The rules
 * apply when the same entry is opened as a web page, such as in WeChat's browser.
 */

import { storage } from '@/platform/storage'
import { randomDigits } from '../randomDigits'
import { getErrorText } from './errors'
import { getSourceType, hasLiveId, isAppSourceType, resolveEntryTarget, type EntryOptions } from './options'

const LIVE_GUEST_ID_KEY = 'liveGuestId'

/** Whether a link may be opened without a login. */
export function isLiveEntryGuestAllowed(options: EntryOptions): boolean {
  const leadsToRoom = resolveEntryTarget(options) === 'detail'
  // Without its id, the live service would have to choose the room, which requires a login.
  if (leadsToRoom) return hasLiveId(options)
  return !isAppSourceType(getSourceType(options))
}

/** Whether a user whose login is no longer valid may continue as a guest. In the app, they have to log in again. */
export function shouldFallbackToLiveGuestOnInvalidToken(options: EntryOptions): boolean {
  const sourceType = getSourceType(options)
  const isWebPage = sourceType === 'H' || sourceType === 'W'
  return isWebPage && isLiveEntryGuestAllowed(options)
}

/** Whether the error means that the live service requires a login. Only its message shows that. */
export function shouldRedirectGuestEntryToLogin(error: unknown): boolean {
  const text = getErrorText(error)
  const saysLoginRequired = /请先完成登录授权|请先登录|需要登录/.test(text)
  const saysNotForGuests = text.includes('游客') && text.includes('登录')
  return saysLoginRequired || saysNotForGuests
}

export function getOrCreateLiveGuestId(): string {
  const storedId = String(storage.get(LIVE_GUEST_ID_KEY) ?? '')
  if (storedId.trim()) return storedId
  const newId = `guest_${Date.now().toString(36)}_${randomDigits(8)}`
  storage.set(LIVE_GUEST_ID_KEY, newId)
  return newId
}
