import { parseRoute } from '@/navigation'
import { storage } from '@/platform/storage'
import { randomDigits } from '../randomDigits'
import { getErrorText } from './errors'
import {
  getOption,
  getSourceType,
  hasLiveId,
  isAppSourceType,
  isLiveEntryPhoneRequired,
  LIVE_ENTRY_ROUTE,
  resolveEntryTarget,
  type EntryOptions,
  type OptionName,
} from './options'

/**
 * Rules for watching a live room without a login. Inside the app, the entry page always requires a login. The rules apply when
 * the same entry is opened as a web page, such as in WeChat's browser.
 */

const LIVE_GUEST_ID_KEY = 'liveGuestId'
const LIVE_WECHAT_GUEST_FALLBACK_KEY = 'liveWechatGuestFallback'
const FALLBACK_MS = 300_000

/** Stored after a failed login. Contains the entry that the user may continue as a guest. */
interface GuestFallback {
  route?: string
  expireAt?: number
}

export function isLiveEntryGuestAllowed(options: EntryOptions): boolean {
  const leadsToRoom = resolveEntryTarget(options) === 'detail'
  if (leadsToRoom) return hasLiveId(options)
  return !isAppSourceType(getSourceType(options))
}

export const shouldFallbackToLiveGuestOnInvalidToken = (options: EntryOptions) =>
  isLiveEntryGuestAllowed(options) && ['H', 'W'].includes(getSourceType(options))

/** Whether the error means that the live service requires a login. */
export function shouldRedirectGuestEntryToLogin(error: unknown): boolean {
  const text = getErrorText(error)
  return /请先完成登录授权|请先登录|需要登录/.test(text) || (text.includes('游客') && text.includes('登录'))
}

export function getOrCreateLiveGuestId(): string {
  const storedId = String(storage.get(LIVE_GUEST_ID_KEY) ?? '')
  if (storedId.trim()) return storedId
  const newId = `guest_${Date.now().toString(36)}_${randomDigits(8)}`
  storage.set(LIVE_GUEST_ID_KEY, newId)
  return newId
}

/**
 * Remembers for five minutes that a login in WeChat's browser has failed, and that the user may continue this entry as a
 * guest.
 */
export function markLiveEntryWechatGuestFallback(route: string) {
  storage.set(LIVE_WECHAT_GUEST_FALLBACK_KEY, { route, expireAt: Date.now() + FALLBACK_MS })
}
const removeLiveEntryWechatGuestFallback = () => storage.remove(LIVE_WECHAT_GUEST_FALLBACK_KEY)

/**
 * Whether the user may continue this entry as a guest after a failed login. Removes a stored fallback that is no longer
 * valid.
 */
export function shouldUseLiveEntryWechatGuestFallback(options: EntryOptions): boolean {
  const { route, expireAt } = storage.get<GuestFallback>(LIVE_WECHAT_GUEST_FALLBACK_KEY) ?? {}
  if (!route) return false
  const { path, query } = parseEntryRoute(route)
  const hasExpired = expireAt !== undefined && expireAt <= Date.now()
  const isGuestEntry = path === LIVE_ENTRY_ROUTE && !isLiveEntryPhoneRequired(query) && isLiveEntryGuestAllowed(options)
  if (hasExpired || !isGuestEntry) {
    removeLiveEntryWechatGuestFallback()
    return false
  }
  return isSameEntry(query, options)
}

/** Matches a web address, and captures what follows its domain: the path with the query, and the hash. */
const WEB_ADDRESS = /^https?:\/\/[^/?#]*([^#]*)(#.*)?$/i
/** Matches the start of a route such as "#/pages/live/entry" or "/#/pages/live/entry". */
const LEADING_HASH = /^\/?#(?=\/)/

/** Parses a route of the app. The route may be written as a web address, or with "#" in front. */
function parseEntryRoute(address: string) {
  const [, pathAndQuery, hash = ''] = WEB_ADDRESS.exec(address) ?? []
  let route = address
  if (pathAndQuery !== undefined) route = hash.startsWith('#/') ? hash : pathAndQuery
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
