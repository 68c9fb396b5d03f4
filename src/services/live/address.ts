import { config } from '@/config'
import { push, type NavigationResult } from '@/navigation'
import { storage } from '@/platform/storage'
import { isOnAnySite } from '@/utils/origins'

/**
 * Live rooms belong to a separate web app, which runs inside the page `LiveWebview`. That page only loads an address if
 * `openLiveWebview` has authorized it less than a minute ago. So a link from outside can't open another website there.
 */

const LIVE_WEBVIEW_AUTH_STORAGE_KEY = 'authorizedLivePaymentWebview'
const AUTHORIZATION_MS = 60_000
interface LiveAuthorization {
  url: string
  expiresAt: number
}

/** Matches the live web app's routes for the entrance and for a room. */
const LIVE_ROUTE = /^[^#]*#\/pages\/live\/(entry|detail)(\/index)?(\?|$)/
/** HTTPS, or plain HTTP on the developer's own machine. */
const SECURE_ADDRESS = /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/)/i

export const isSameLiveWebviewOrigin = (address: string, site: string) => isOnAnySite(address, [site])

/**
 * Whether an address, absolute or relative to `site`, leads to that site. The address has to be parsed for that:
 * "https:/x" and "//x" look like paths, but lead to the host x.
 */
export function leadsToSite(address: string, site: string): boolean {
  const isAbsolute = Boolean(parseUrl(address))
  if (isAbsolute) return isSameLiveWebviewOrigin(address, site)
  return parseUrl(address, site)?.origin === parseUrl(site)?.origin
}

function parseUrl(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

/** Storage key of what the live service sent when the user last entered a room. The page for the entrance stores it. */
export const LIVE_ENTRY_STATE_KEY = 'liveEntryState'

/**
 * The sites with live rooms: the configured one, and the one that the live service
 * assigned when the user last entered a room.
 */
export function getLiveSites(): string[] {
  const assignedSite = storage.get<{ liveDomain?: string }>(LIVE_ENTRY_STATE_KEY)?.liveDomain
  return assignedSite ? [config.liveDomain, assignedSite] : [config.liveDomain]
}

/** Whether a link leads to the entrance or a room of the live web app at `liveDomain`. */
export function isConfiguredLiveWebviewUrl(link: string, liveDomain: string): boolean {
  const address = link.trim()
  return SECURE_ADDRESS.test(address) && isSameLiveWebviewOrigin(address, liveDomain.trim()) && LIVE_ROUTE.test(address)
}

/** Authorizes the address for a minute and opens it with `push`, or with the `navigate` that is passed. */
export function openLiveWebview(address: string, navigate: typeof push = push): Promise<NavigationResult> {
  const url = address.trim()
  const authorization: LiveAuthorization = { url, expiresAt: Date.now() + AUTHORIZATION_MS }
  storage.set(LIVE_WEBVIEW_AUTH_STORAGE_KEY, authorization)
  return navigate('pages/live/webview/LiveWebview', { url })
}

/** Whether the live page may load this address. Each authorization can be used once. */
export function takeLiveAuthorization(url: string): boolean {
  const authorization = storage.get<LiveAuthorization>(LIVE_WEBVIEW_AUTH_STORAGE_KEY)
  storage.remove(LIVE_WEBVIEW_AUTH_STORAGE_KEY)
  return isAuthorizedLiveWebviewUrl(url, authorization)
}

export const isAuthorizedLiveWebviewUrl = (url: string, authorization?: Partial<LiveAuthorization>, now = Date.now()) =>
  SECURE_ADDRESS.test(url) && authorization?.url === url && Number(authorization.expiresAt) >= now
