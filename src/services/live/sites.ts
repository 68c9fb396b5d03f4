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

/** Whether both addresses are complete and lead to the same site. */
export const isSameLiveWebviewOrigin = (address: string, site: string) => isOnAnySite(address, [site])

/**
 * Whether an address leads to the site. A path is relative to the site. But "https:/x" and "//x" only look like paths,
 * and lead to the host x, so the address has to be parsed.
 */
export function leadsToSite(address: string, site: string): boolean {
  const url = parseUrl(address) ?? parseUrl(address, site)
  return url !== undefined && isSameLiveWebviewOrigin(url.href, site)
}

function parseUrl(address: string, base?: string): URL | undefined {
  try {
    return new URL(address, base)
  } catch {
    return undefined
  }
}

/** HTTPS, or plain HTTP on the developer's own machine. */
export const isSecureAddress = (address: string) =>
  /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/)/i.test(address)

/** Matches the live web app's routes for the entrance and for a room. */
const LIVE_ROUTE = /^[^#]*#\/pages\/live\/(entry|detail)(\/index)?(\?|$)/

/** Whether a link leads to the entrance or a room of the live web app at `liveDomain`. */
export function isConfiguredLiveWebviewUrl(link: string, liveDomain: string): boolean {
  const address = link.trim()
  const isOnLiveSite = isSameLiveWebviewOrigin(address, liveDomain.trim())
  return isSecureAddress(address) && isOnLiveSite && LIVE_ROUTE.test(address)
}
