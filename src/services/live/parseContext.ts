/** Parses the fields that the live web app passes to the app's shop. `contexts.ts` explains them. */

import { config } from '@/config'
import type { CommonContext, LiveReentry, LiveTrade } from './contexts'
import { chooseRoomAddress, preferWebAddress } from './roomAddress'
import { getLiveSites, leadsToSite } from './sites'

/** The fields as the live web app passes them. Addresses and the token may be URL-encoded, or lists of strings. */
export type RawFields = Record<string, unknown>

/** What the live web app calls the platform to which this app belongs. */
export const PLATFORM_SOURCE = 'velmora'

export function parseReentry(raw: RawFields): LiveReentry {
  return { ...parseCommonFields(raw), timestamp: Number(raw.timestamp) || Date.now() }
}

export function parseTrade(raw: RawFields): LiveTrade {
  return {
    ...parseCommonFields(raw),
    anchorId: getFirstText(raw.anchorId),
    thirdUserId: getFirstText(raw.thirdUserId),
    shareUserId: getFirstText(raw.shareUserId),
    channel: getFirstText(raw.channel, raw.source, PLATFORM_SOURCE), // the source replaces a missing channel
    liveApiBase: parseAddresses(raw.liveApiBase, [config.liveApi])[0] ?? '',
    handoffToken: parseToken(raw.handoffToken),
    handoffExpireAt: raw.handoffExpireAt ?? '',
    timestamp: raw.timestamp ?? '',
  }
}

function parseCommonFields(raw: RawFields): CommonContext {
  // The live web app passes the same id under either name.
  const goodsId = getFirstText(raw.goodsId, raw.thirdPartyGoodsId)
  return {
    action: getFirstText(raw.action, 'goodsDetail'),
    traceId: getFirstText(raw.traceId),
    returnUrl: preferWebAddress(parseAddresses(raw.returnUrl, getLiveSites())),
    reentryUrl: chooseRoomAddress(parseAddresses(raw.reentryUrl, getLiveSites())),
    liveId: getFirstText(raw.liveId),
    goodsId,
    thirdPartyGoodsId: goodsId,
    orderId: getFirstText(raw.orderId),
    orderPlatform: getFirstText(raw.orderPlatform, raw.order_platform),
    source: getFirstText(raw.source, PLATFORM_SOURCE),
    sourceType: getFirstText(raw.sourceType),
    liveTitle: getFirstText(raw.liveTitle),
    coverUrl: parseAddresses(raw.coverUrl || raw.liveCoverUrl)[0] ?? '',
  }
}

/** Returns the first value that isn't empty, as a string. */
function getFirstText(...values: unknown[]): string {
  return String(values.find(Boolean) ?? '')
}

/** The token may also come as a list, in which only one string isn't blank. */
function parseToken(value: unknown): string {
  const tokens = Array.isArray(value) ? value : [value]
  return decodeText(tokens.find((token) => String(token).trim()))
}

/** Decodes a URL-encoded string. A string that can't be decoded is returned as it is. */
function decodeText(value: unknown): string {
  const text = getFirstText(value)
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** A comma before the next address. Other commas belong to an address, such as those in a picture's parameters. */
const ADDRESS_SEPARATOR = /,(?=\s*(?:https?:|\/|pages\/))/i

/**
 * Reads the addresses from a string or a list of strings. Each string may contain several addresses with commas between
 * them. With `allowedSites`, addresses that lead to other sites are left out, so that a forged link can't send the user
 * or the token there.
 */
function parseAddresses(value: unknown, allowedSites?: string[]): string[] {
  const texts = Array.isArray(value) ? value : [value]
  const addresses = texts
    .flatMap((text) => decodeText(text).split(ADDRESS_SEPARATOR))
    .map((address) => address.trim())
    .filter(Boolean)
  if (!allowedSites) return addresses
  return addresses.filter((address) => allowedSites.some((site) => leadsToSite(address, site)))
}
