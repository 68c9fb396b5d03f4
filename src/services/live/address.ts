import { config } from '@/config'
import { push, type Outcome } from '@/navigation'
import { storage } from '@/platform/storage'
import { isOnSite } from '@/utils/origins'

/** The live rooms are a web app of their own. Its page opens only an address that the app itself allowed a moment before. */

const LIVE_WEBVIEW_AUTH_STORAGE_KEY = 'authorizedLivePaymentWebview'
interface LiveAuthorization {
  url: string
  expiresAt: number
}
const ALLOWED_MS = 60_000

const LIVE_PAGE = /^[^#]*#\/pages\/live\/(entry|detail)(\/index)?(\?|$)/
/** Plain HTTP never leaves the developer's own machine. */
const SAFE = /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/)/i

/** The address as a browser would read it; nothing when it can't be read. */
function parsed(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}
export const isSameLiveWebviewOrigin = (one: string, other: string) => isOnSite(one, [other])

/** Whether an address, whole or relative, stays at `host`. Its look doesn't tell: "https:/x" and "//x" both lead to x. */
export const staysAt = (address: string, host: string) =>
  parsed(address) ? isSameLiveWebviewOrigin(address, host) : parsed(address, host)?.origin === parsed(host)?.origin

export const LIVE_ENTRY_STATE_KEY = 'liveEntryState'

/** Where rooms are served: at the configured domain, and at the one that the live service assigned to the last entry. */
export function roomSites(): string[] {
  const assigned = storage.get<{ liveDomain?: string }>(LIVE_ENTRY_STATE_KEY)?.liveDomain
  return assigned ? [config.liveDomain, assigned] : [config.liveDomain]
}

/** Whether a link leads into a room, or to the entrance, of the live web app at `liveDomain`. */
export function isConfiguredLiveWebviewUrl(link: string, liveDomain: string): boolean {
  const address = link.trim()
  return SAFE.test(address) && isSameLiveWebviewOrigin(address, liveDomain.trim()) && LIVE_PAGE.test(address)
}

/** Allows the address for a minute and opens the live page with it; `open` may replace the present page instead. */
export function openLiveWebview(address: string, open: typeof push = push): Promise<Outcome> {
  const url = address.trim()
  storage.set(LIVE_WEBVIEW_AUTH_STORAGE_KEY, { url, expiresAt: Date.now() + ALLOWED_MS } satisfies LiveAuthorization)
  return open('pages/live/webview/LiveWebview', { url })
}

export const isAuthorizedLiveWebviewUrl = (url: string, allowed?: Partial<LiveAuthorization>, now = Date.now()) =>
  SAFE.test(url) && allowed?.url === url && Number(allowed.expiresAt) >= now

/** Whether the live page may load this address. Asking uses the permission up, whatever the answer. */
export function takeLiveAuthorization(url: string): boolean {
  const allowed = storage.get<LiveAuthorization>(LIVE_WEBVIEW_AUTH_STORAGE_KEY)
  storage.remove(LIVE_WEBVIEW_AUTH_STORAGE_KEY)
  return isAuthorizedLiveWebviewUrl(url, allowed)
}
