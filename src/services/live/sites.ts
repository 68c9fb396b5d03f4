/** Live rooms belong to a separate web app. This file tells whether an address leads there or to another website. */

import { config } from '@/config'
import { storage } from '@/platform/storage'
import { isOnAnySite } from '@/utils/origins'

/** Storage key of the live service's response when the user last entered a room. `useLiveEntry` stores it. */
export const LIVE_ENTRY_STATE_KEY = 'liveEntryState'

/**
 * The sites with live rooms: the configured one, and the one that the live service assigned when the user last entered
 * a room.
 */
export function getLiveSites(): string[] {
  const assignedSite = storage.get<{ liveDomain?: string }>(LIVE_ENTRY_STATE_KEY)?.liveDomain
  return assignedSite ? [config.liveDomain, assignedSite] : [config.liveDomain]
}

/** Matches the routes for the entrance and for a room in the live web app. */
const ROOM_ROUTE = /^[^#]*#\/pages\/live\/(entry|detail)(\/index)?(\?|$)/

/** Whether a link opens a live room, or the entrance to the rooms, on the site `liveDomain`. */
export function isLiveRoomUrl(link: string, liveDomain: string): boolean {
  const address = link.trim()
  const isOnLiveSite = hasSameOrigin(address, liveDomain.trim())
  return isSecureAddress(address) && isOnLiveSite && ROOM_ROUTE.test(address)
}

/** Whether a complete address is on the site. Any address of the site can stand for it. */
export const hasSameOrigin = (address: string, site: string) => isOnAnySite(address, [site])

/**
 * Whether an address is on the site. Unlike `hasSameOrigin`, this also accepts paths, which are relative to the site.
 */
export function leadsToSite(address: string, site: string): boolean {
  // "https:/x" and "//x" only look like paths, and lead to the host x. `URL` reads them as the browser does.
  const url = parseUrl(address) ?? parseUrl(address, site)
  return url !== undefined && hasSameOrigin(url.href, site)
}

function parseUrl(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

/** Whether the address uses HTTPS. Plain HTTP is only allowed on the developer's own machine. */
export const isSecureAddress = (address: string) =>
  /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/)/i.test(address)

// The platform's names for these functions.
export { hasSameOrigin as isSameLiveWebviewOrigin, isLiveRoomUrl as isConfiguredLiveWebviewUrl }
