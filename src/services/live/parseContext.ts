/** Parses the fields that the live web app passes to the app's shop. `contexts.ts` explains them. */

import { config } from '@/config'
import { isHttpUrl } from '@/utils/origins'
import type { CommonContext, LiveReentry, LiveTrade } from './contexts'
import { getLiveSites, leadsToSite } from './sites'

/** The fields as the live web app passes them. Addresses and the token may be URL-encoded, or lists of strings. */
export type RawFields = Record<string, unknown>

/** What the live web app calls the platform to which this app belongs. */
export const SOURCE = 'velmora'

export function parseReentry(raw: RawFields): LiveReentry {
  return { ...parseCommonFields(raw), timestamp: Number(raw.timestamp) || Date.now() }
}

export function parseTrade(raw: RawFields): LiveTrade {
  const handoffToken = Array.isArray(raw.handoffToken)
    ? raw.handoffToken.find((token) => String(token).trim())
    : raw.handoffToken
  return {
    ...parseCommonFields(raw),
    anchorId: getFirstText(raw.anchorId),
    thirdUserId: getFirstText(raw.thirdUserId),
    shareUserId: getFirstText(raw.shareUserId),
    channel: getFirstText(raw.channel, raw.source, SOURCE), // the source replaces a missing channel
    liveApiBase: parseAddresses(raw.liveApiBase, [config.liveApi])[0] ?? '',
    handoffToken: decodeText(handoffToken),
    handoffExpireAt: raw.handoffExpireAt ?? '',
    timestamp: raw.timestamp ?? '',
  }
}

/** Some fields may arrive under a second name. */
function parseCommonFields(raw: RawFields): CommonContext {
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
    source: getFirstText(raw.source, SOURCE),
    sourceType: getFirstText(raw.sourceType),
    liveTitle: getFirstText(raw.liveTitle),
    coverUrl: parseAddresses(raw.coverUrl || raw.liveCoverUrl)[0] ?? '',
  }
}

/** Returns the first value that isn't empty, as a string. */
function getFirstText(...values: unknown[]): string {
  return String(values.find(Boolean) ?? '')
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

/**
 * Reads the addresses from a string or a list of strings. Each string may contain several addresses with commas between
 * them. With `allowedSites`, addresses that lead to other sites are left out, so that a forged link can't send the user
 * or the token there.
 */
function parseAddresses(value: unknown, allowedSites?: string[]): string[] {
  const texts = Array.isArray(value) ? value : [value]
  const addresses = texts
    .flatMap((text) => decodeText(text).split(','))
    .map((address) => address.trim())
    .filter(Boolean)
  if (!allowedSites) return addresses
  return addresses.filter((address) => allowedSites.some((site) => leadsToSite(address, site)))
}

/** Returns the first complete web address or, if there are only paths, the first path. */
function preferWebAddress(addresses: string[]): string {
  return addresses.find(isHttpUrl) ?? addresses[0] ?? ''
}

// Choosing the address of the room. The live web app may pass several, and some lack parameters that the room needs.

const ROOM_PATH = '/pages/live/detail/index'
/** What each parameter of an address counts. `traceId` counts most, since orders can't be assigned without it. */
const PARAM_POINTS = { liveId: 2, source: 3, sourceType: 3, traceId: 4 }
const MAX_COUNTED_LENGTH = 240

/** Returns the address with the most points. Addresses that don't lead to a room are only used if there is no other. */
function chooseRoomAddress(addresses: string[]): string {
  const roomAddresses = addresses.filter((address) => address.includes(ROOM_PATH))
  if (!roomAddresses.length) return preferWebAddress(addresses)
  return roomAddresses.reduce((best, address) => (countPoints(address) > countPoints(best) ? address : best))
}

function countPoints(address: string): number {
  const hasParam = (name: string) => new RegExp(`[?&]${name}=`).test(address)
  const paramPoints = Object.entries(PARAM_POINTS).reduce(
    (sum, [name, points]) => (hasParam(name) ? sum + points : sum),
    0,
  )
  const webAddressPoints = isHttpUrl(address) ? 1 : 0
  // Less than one point, so the length only decides between addresses with the same points. The longer one wins, since
  // it may have further parameters.
  const lengthPoints = Math.min(address.length, MAX_COUNTED_LENGTH) / 1000
  return paramPoints + webAddressPoints + lengthPoints
}
