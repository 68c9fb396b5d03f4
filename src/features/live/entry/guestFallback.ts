/**
 * After a failed login in WeChat's browser, the user may continue as a guest for a few minutes. The app stores the link
 * for which the login has failed, because this only applies to the same entry.
 */

import { parseRoute } from '@/navigation'
import { storage } from '@/platform/storage'
import { isLiveEntryGuestAllowed } from './guests'
import {
  getOption,
  isLiveEntryPhoneRequired,
  LIVE_ENTRY_ROUTE,
  resolveEntryTarget,
  type EntryOptions,
  type OptionName,
} from './options'

const LIVE_WECHAT_GUEST_FALLBACK_KEY = 'liveWechatGuestFallback'
const FALLBACK_DURATION_MS = 5 * 60_000

interface GuestFallback {
  route?: string
  expireAt?: number
}

/** Call this when the login has failed. `route` is the link that the user has opened. */
export function markLiveEntryWechatGuestFallback(route: string) {
  storage.set(LIVE_WECHAT_GUEST_FALLBACK_KEY, { route, expireAt: Date.now() + FALLBACK_DURATION_MS })
}
const removeLiveEntryWechatGuestFallback = () => storage.remove(LIVE_WECHAT_GUEST_FALLBACK_KEY)

/**
 * Whether the user may continue as a guest with the current link. Removes the stored link if it no longer allows that.
 */
export function shouldUseLiveEntryWechatGuestFallback(currentOptions: EntryOptions): boolean {
  const { route, expireAt } = storage.get<GuestFallback>(LIVE_WECHAT_GUEST_FALLBACK_KEY) ?? {}
  if (!route) return false
  const { path, query: storedOptions } = parseEntryRoute(route)
  const hasExpired = expireAt !== undefined && expireAt <= Date.now()
  const isForGuests = path === LIVE_ENTRY_ROUTE && !isLiveEntryPhoneRequired(storedOptions)
  if (hasExpired || !isForGuests || !isLiveEntryGuestAllowed(currentOptions)) {
    removeLiveEntryWechatGuestFallback()
    return false
  }
  return isSameEntry(storedOptions, currentOptions)
}

/** Matches a web address, and captures what follows its domain: the path with the query, and the hash. */
const WEB_ADDRESS = /^https?:\/\/[^/?#]*([^#]*)(#.*)?$/i
/** Matches the start of a route such as "#/pages/live/entry" or "/#/pages/live/entry". */
const LEADING_HASH = /^\/?#(?=\/)/

/** Parses a route of the app. The route may be written as a web address, or with "#" in front. */
function parseEntryRoute(address: string) {
  let route = address
  const webAddress = WEB_ADDRESS.exec(address)
  if (webAddress) {
    const [, pathAndQuery, hash = ''] = webAddress
    route = hash.startsWith('#/') ? hash : pathAndQuery
  }
  return parseRoute(route.replace(LEADING_HASH, ''))
}

/** Whether two links lead to the same entry. An option that one of the links lacks doesn't count as different. */
function isSameEntry(options: EntryOptions, otherOptions: EntryOptions): boolean {
  const isSameOption = (name: OptionName) => {
    const value = getOption(options, name)
    const otherValue = getOption(otherOptions, name)
    return value === '' || otherValue === '' || value === otherValue
  }
  const isSameTarget = resolveEntryTarget(options) === resolveEntryTarget(otherOptions)
  return isSameTarget && isSameOption('liveId') && isSameOption('noticeCode') && isSameOption('scene')
}
