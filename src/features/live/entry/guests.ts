import { parseRoute } from '@/navigation'
import { storage } from '@/platform/storage'
import { randomDigits } from '../randomDigits'
import { errorText } from './failures'
import {
  isAppSource,
  isLiveEntryPhoneRequired,
  LIVE_ENTRY_ROUTE,
  namesRoom,
  optionOf,
  resolveEntryTarget,
  sourceTypeOf,
  type EntryOptions,
  type OptionName,
} from './options'

/** Who may watch without a login. That is for entries from a web page; the app's own entry page lets no guest in. */

export function isLiveEntryGuestAllowed(options: EntryOptions): boolean {
  const toRoom = resolveEntryTarget(options) === 'detail'
  return isAppSource(sourceTypeOf(options)) ? toRoom && namesRoom(options) : !toRoom || namesRoom(options)
}

export const shouldFallbackToLiveGuestOnInvalidToken = (options: EntryOptions) =>
  isLiveEntryGuestAllowed(options) && ['H', 'W'].includes(sourceTypeOf(options))

export function shouldRedirectGuestEntryToLogin(error: unknown): boolean {
  const text = errorText(error)
  return /请先完成登录授权|请先登录|需要登录/.test(text) || (text.includes('游客') && text.includes('登录'))
}

const LIVE_GUEST_ID_KEY = 'liveGuestId'

export function getOrCreateLiveGuestId(): string {
  const known = String(storage.get(LIVE_GUEST_ID_KEY) ?? '')
  if (known.trim()) return known
  const made = `guest_${Date.now().toString(36)}_${randomDigits(8)}`
  storage.set(LIVE_GUEST_ID_KEY, made)
  return made
}

const LIVE_WECHAT_GUEST_FALLBACK_KEY = 'liveWechatGuestFallback'
const MARK_MS = 300_000

/** A sign-in in WeChat's browser that gave no login marks the entry that may go on as a guest. */
export function markLiveEntryWechatGuestFallback(route: string) {
  storage.set(LIVE_WECHAT_GUEST_FALLBACK_KEY, { route, expireAt: Date.now() + MARK_MS })
}
const removeLiveEntryWechatGuestFallback = () => storage.remove(LIVE_WECHAT_GUEST_FALLBACK_KEY)

/** A route may be written as a whole address, with or without a "#" before it. */
function readRoute(text: string) {
  const [, address, hash = ''] = /^https?:\/\/[^/?#]*([^#]*)(#.*)?$/i.exec(text) ?? []
  const route = address === undefined ? text : hash.startsWith('#/') ? hash : address
  return parseRoute(route.replace(/^\/?#(?=\/)/, ''))
}

function isSameEntry(one: EntryOptions, other: EntryOptions): boolean {
  const agree = (name: OptionName) => {
    const values = [optionOf(one, name), optionOf(other, name)]
    return values.includes('') || values[0] === values[1]
  }
  const sameTarget = resolveEntryTarget(one) === resolveEntryTarget(other)
  return sameTarget && agree('liveId') && agree('noticeCode') && agree('scene')
}

/** Whether the mark is for this entry. One that can serve no guest any more is removed. */
export function shouldUseLiveEntryWechatGuestFallback(options: EntryOptions): boolean {
  const { route, expireAt } = storage.get<{ route?: string; expireAt?: number }>(LIVE_WECHAT_GUEST_FALLBACK_KEY) ?? {}
  if (!route) return false
  const { path, query } = readRoute(route)
  const expired = expireAt !== undefined && expireAt <= Date.now()
  if (expired || path !== LIVE_ENTRY_ROUTE || isLiveEntryPhoneRequired(query) || !isLiveEntryGuestAllowed(options)) {
    removeLiveEntryWechatGuestFallback()
    return false
  }
  return isSameEntry(query, options)
}
