/**
 * After a failed login in WeChat's browser, the user may open the same link as a guest for a few minutes. So the link
 * is stored. Like `guests.ts`, this is for web pages, and the app's own entry page doesn't use it.
 */

import { parseRoute } from '@/navigation'
import { storage } from '@/platform/storage'
import { canEnterAsGuest } from './guests'
import {
  getOption,
  isLiveEntryPhoneRequired,
  LIVE_ENTRY_ROUTE,
  resolveEntryTarget,
  type EntryOptions,
  type OptionName,
} from './options'

const LIVE_WECHAT_GUEST_FALLBACK_KEY = 'liveWechatGuestFallback'
const PERMISSION_DURATION_MS = 5 * 60_000

/** The link for which a login has failed. */
interface GuestPermission {
  route: string
  expireAt: number
}

/** Call this after a failed login. `route` is the link that the user has opened. */
export function storeFailedLogin(route: string) {
  const permission: GuestPermission = { route, expireAt: Date.now() + PERMISSION_DURATION_MS }
  storage.set(LIVE_WECHAT_GUEST_FALLBACK_KEY, permission)
}

/**
 * Whether the user may continue as a guest with the current link. Also removes the stored link if it has expired, or if
 * one of the two links isn't open to guests.
 */
export function canContinueAfterFailedLogin(currentOptions: EntryOptions): boolean {
  const permission = storage.get<GuestPermission>(LIVE_WECHAT_GUEST_FALLBACK_KEY)
  if (!permission) return false
  const { path, query: storedOptions } = parseLink(permission.route)
  const hasExpired = permission.expireAt <= Date.now()
  const isStoredLinkForGuests = path === LIVE_ENTRY_ROUTE && !isLiveEntryPhoneRequired(storedOptions)
  if (hasExpired || !isStoredLinkForGuests || !canEnterAsGuest(currentOptions)) {
    storage.remove(LIVE_WECHAT_GUEST_FALLBACK_KEY)
    return false
  }
  return isSameEntry(storedOptions, currentOptions)
}

/** Parses a link to a page. The route of the page is either behind the "#" or the path itself. */
function parseLink(link: string) {
  const { pathname, search, hash } = new URL(link, location.origin)
  return parseRoute(hash.startsWith('#/') ? hash.slice(1) : pathname + search)
}

/**
 * Whether two links lead to the same entry. An option that one of the links lacks doesn't count as different. Options
 * that don't change what opens aren't compared, such as who shared the link.
 */
function isSameEntry(options: EntryOptions, otherOptions: EntryOptions): boolean {
  const isSameOption = (name: OptionName) => {
    const value = getOption(options, name)
    const otherValue = getOption(otherOptions, name)
    return value === '' || otherValue === '' || value === otherValue
  }
  const isSameTarget = resolveEntryTarget(options) === resolveEntryTarget(otherOptions)
  return isSameTarget && isSameOption('liveId') && isSameOption('noticeCode') && isSameOption('scene')
}

// The platform's names for these functions.
export {
  storeFailedLogin as markLiveEntryWechatGuestFallback,
  canContinueAfterFailedLogin as shouldUseLiveEntryWechatGuestFallback,
}
