import { config } from '@/config'
import { storage } from '@/platform/storage'
import { isHttpUrl } from '@/utils/origins'
import { getLiveSites, leadsToSite } from './address'

/**
 * Viewers of a live room can buy products in the app's shop. Live rooms belong to a separate web app. When it sends a
 * viewer to the shop, it passes fields that describe the room and the purchase. The app stores them as "contexts":
 *
 * - `liveTrade`: the purchase for which the room has sent the user to the shop.
 * - `liveOrder`: a copy of that purchase, from the moment when the user begins to order.
 * - `liveReentry`: the way back into the room. It outlasts the purchase.
 *
 * Field names are the live web app's.
 */

/** The fields as the live web app passes them. Each is a string, which may be URL-encoded, or a list of strings. */
type RawFields = Record<string, unknown>

/** The fields of all contexts. A field that the live web app hasn't passed is an empty string. */
interface CommonContext {
  /** What the shop opens: `goodsDetail` for a product, `orderList` or `orderDetail`. */
  action: string
  /** Identifies the user's visit to the room. The live service needs it to assign an order to the visit. */
  traceId: string
  /** The address of the live web app, which completes `reentryUrl` if that is only a path. */
  returnUrl: string
  /** The address of the room, or its path in the live web app. */
  reentryUrl: string
  liveId: string
  /** The id of the product in the app's shop. */
  goodsId: string
  /** Always the same as `goodsId`. For the live service, the app is the "third party" whose product is sold. */
  thirdPartyGoodsId: string
  /** The order that `orderDetail` shows. */
  orderId: string
  /** The kind of orders that `orderList` shows: `LIVE_ROOM_PLATFORM` for those from live rooms. */
  orderPlatform: string
  /** Always `velmora`. Contexts with another source aren't stored. */
  source: string
  /** How the user watches the room, such as `A` for the Android app and `I` for the iOS app. */
  sourceType: string
  /** Title and picture of the room, for the button that leads back to it. */
  liveTitle: string
  coverUrl: string
}

export interface LiveReentry extends CommonContext {
  /** When the user left the room, in ms. */
  timestamp: number
}

export interface LiveTrade extends CommonContext {
  // The next four fields are only passed on with the order.
  anchorId: string
  /** The user's id in this app, which is the "third party" here, too. */
  thirdUserId: string
  /** The user who has shared the link to the room. */
  shareUserId: string
  channel: string
  /** The address of the live service, which is told about the order. */
  liveApiBase: string
  /** Authorizes the app to tell the live service about the order. */
  handoffToken: string
  // Stored as received. The app doesn't use these two.
  handoffExpireAt: unknown
  timestamp: unknown
}

const SOURCE = 'velmora'
const REENTRY_LIFETIME_MS = 12 * 3600_000

const REQUIRED_REENTRY_FIELDS = ['returnUrl', 'reentryUrl', 'liveId', 'source', 'sourceType'] as const
const REQUIRED_TRADE_FIELDS = [...REQUIRED_REENTRY_FIELDS, 'traceId', 'goodsId'] as const

const isValidTrade = (trade: LiveTrade) => hasFields(trade, REQUIRED_TRADE_FIELDS)
const isValidReentry = (reentry: LiveReentry) => hasFields(reentry, REQUIRED_REENTRY_FIELDS) && isRecent(reentry)

export const liveTrade = createContextStore('LiveTradeContext', parseTrade, isValidTrade)

export const liveOrder = createContextStore('LiveTradeOrderContext', parseTrade, isValidTrade)

const reentryStore = createContextStore('LiveTradeReentryContext', parseReentry, isValidReentry)
export const liveReentry = {
  ...reentryStore,
  /** Returns nothing if the user left the room more than twelve hours ago. */
  get(): LiveReentry | undefined {
    const reentry = reentryStore.get()
    if (reentry && isRecent(reentry)) return reentry
    reentryStore.clear()
    return undefined
  },
}

/** Call this when a purchase is over or another one starts. The user can still return to the room. */
export function clearLivePurchase() {
  liveOrder.clear()
  liveTrade.clear()
}
export function clearLiveContexts() {
  clearLivePurchase()
  liveReentry.clear()
}

/** Creates functions that read, store and remove one of the contexts. `key` is its storage key. */
function createContextStore<T extends object>(
  key: string,
  parse: (raw: RawFields) => T,
  isValid: (context: T) => boolean,
) {
  return {
    get(): T | undefined {
      const stored = storage.get<T>(key)
      return stored && typeof stored === 'object' ? stored : undefined
    },
    /** Returns the stored context. If the new one is invalid, returns nothing, and keeps what was stored before. */
    set(raw: RawFields | T): T | undefined {
      const context = parse(raw as RawFields)
      if (!isValid(context)) return undefined
      storage.set(key, context)
      return context
    },
    clear: () => storage.remove(key),
  }
}

function hasFields(context: CommonContext, requiredFields: ReadonlyArray<keyof CommonContext>): boolean {
  return context.source === SOURCE && requiredFields.every((field) => String(context[field]).trim())
}

function isRecent({ timestamp }: LiveReentry): boolean {
  return Date.now() - timestamp <= REENTRY_LIFETIME_MS
}

// Parsing the fields of the live web app

function parseReentry(raw: RawFields): LiveReentry {
  return { ...parseCommonFields(raw), timestamp: Number(raw.timestamp) || Date.now() }
}

function parseTrade(raw: RawFields): LiveTrade {
  const handoffToken = Array.isArray(raw.handoffToken)
    ? raw.handoffToken.find((token) => String(token).trim())
    : raw.handoffToken
  return {
    ...parseCommonFields(raw),
    anchorId: getFirstText(raw.anchorId),
    thirdUserId: getFirstText(raw.thirdUserId),
    shareUserId: getFirstText(raw.shareUserId),
    channel: getFirstText(raw.channel, raw.source, SOURCE),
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
    reentryUrl: chooseReentryUrl(parseAddresses(raw.reentryUrl, getLiveSites())),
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
 * Reads the addresses from a string or a list of strings. Each string may be URL-encoded, and may contain several
 * addresses with commas between them. With `allowedSites`, addresses that lead to other sites are left out, so that a
 * forged link can't send the user or the token there.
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
/** The points that an address gets for each parameter that it contains. */
const PARAM_POINTS = { liveId: 2, source: 3, sourceType: 3, traceId: 4 }
const MAX_COUNTED_LENGTH = 240

/** Returns the address with the most points. Addresses that don't lead to a room are only used if there is no other. */
function chooseReentryUrl(addresses: string[]): string {
  const roomAddresses = addresses.filter((address) => address.includes(ROOM_PATH))
  if (!roomAddresses.length) return preferWebAddress(addresses)
  return roomAddresses.reduce((best, address) => (countPoints(address) > countPoints(best) ? address : best))
}

function countPoints(address: string): number {
  const paramPoints = Object.entries(PARAM_POINTS)
    .filter(([name]) => new RegExp(`[?&]${name}=`).test(address))
    .reduce((sum, [, points]) => sum + points, 0)
  const webAddressPoints = isHttpUrl(address) ? 1 : 0
  // Always less than one point. So the length only decides between addresses with the same points, and the longer wins.
  const lengthPoints = Math.min(address.length, MAX_COUNTED_LENGTH) / 1000
  return paramPoints + webAddressPoints + lengthPoints
}
