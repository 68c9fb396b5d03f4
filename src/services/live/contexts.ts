import { config } from '@/config'
import { storage } from '@/platform/storage'
import { isWebAddress } from '@/utils/origins'
import { getLiveSites, leadsToSite } from './address'

/**
 * A viewer of a live room buys in the app's shop. The room passes the product and the way back into the room to the
 * app, which stores them in three contexts: `liveTrade`, `liveOrder` and `liveReentry`.
 */

/** The fields as the room passes them: mostly texts, sometimes encoded or as lists. */
type RawFields = Record<string, unknown>

interface CommonContext {
  action: string
  traceId: string
  /** The address of the live web app, and that of the room in it. */
  returnUrl: string
  reentryUrl: string
  liveId: string
  goodsId: string
  thirdPartyGoodsId: string
  orderId: string
  orderPlatform: string
  source: string
  sourceType: string
  liveTitle: string
  coverUrl: string
}
export interface LiveReentry extends CommonContext {
  timestamp: number
}
export interface LiveTrade extends CommonContext {
  anchorId: string
  thirdUserId: string
  shareUserId: string
  channel: string
  liveApiBase: string
  /** Authorizes the app to tell the live service which order was made. */
  handoffToken: string
  handoffExpireAt: unknown
  timestamp: unknown
}

const SOURCE = 'velmora'
const REENTRY_MS = 12 * 3600_000

const REENTRY_FIELDS = ['returnUrl', 'reentryUrl', 'liveId', 'source', 'sourceType'] as const
const TRADE_FIELDS = [...REENTRY_FIELDS, 'traceId', 'goodsId'] as const
const isTrade = (context: LiveTrade) => isComplete(context, TRADE_FIELDS)
const isReentry = (context: LiveReentry) => isComplete(context, REENTRY_FIELDS) && isRecent(context)

/** The purchase that the room has passed to the app last. */
export const liveTrade = createContextStore('LiveTradeContext', toTrade, isTrade)

/** The purchase for which the user is placing an order now. */
export const liveOrder = createContextStore('LiveTradeOrderContext', toTrade, isTrade)

const reentryStore = createContextStore('LiveTradeReentryContext', toReentry, isReentry)
/** The way back into the room. It is forgotten after twelve hours. */
export const liveReentry = {
  ...reentryStore,
  get(): LiveReentry | undefined {
    const context = reentryStore.get()
    if (context && isRecent(context)) return context
    reentryStore.clear()
    return undefined
  },
}

/** Call this when a purchase is over or another one starts. The way back into the room is kept. */
export function clearLivePurchase() {
  liveOrder.clear()
  liveTrade.clear()
}
export function clearLiveContexts() {
  clearLivePurchase()
  liveReentry.clear()
}

/**
 * `set` returns the context that it has stored. If that would be invalid, it returns
 * nothing, and the stored context stays.
 */
function createContextStore<T extends object>(
  key: string,
  toContext: (raw: RawFields) => T,
  isValid: (context: T) => boolean,
) {
  return {
    get(): T | undefined {
      const stored = storage.get<T>(key)
      return stored && typeof stored === 'object' ? stored : undefined
    },
    set(raw: RawFields | T): T | undefined {
      const context = toContext(raw as RawFields)
      if (!isValid(context)) return undefined
      storage.set(key, context)
      return context
    },
    clear: () => storage.remove(key),
  }
}

function isComplete(context: CommonContext, requiredFields: ReadonlyArray<keyof CommonContext>): boolean {
  return context.source === SOURCE && requiredFields.every((field) => String(context[field]).trim())
}

function isRecent({ timestamp }: LiveReentry): boolean {
  return Date.now() - timestamp <= REENTRY_MS
}

function toReentry(raw: RawFields): LiveReentry {
  return { ...toCommonContext(raw), timestamp: Number(raw.timestamp) || Date.now() }
}

function toTrade(raw: RawFields): LiveTrade {
  const handoffToken = Array.isArray(raw.handoffToken)
    ? raw.handoffToken.find((token) => String(token).trim())
    : raw.handoffToken
  return {
    ...toCommonContext(raw),
    anchorId: getFirstText(raw.anchorId),
    thirdUserId: getFirstText(raw.thirdUserId),
    shareUserId: getFirstText(raw.shareUserId),
    channel: getFirstText(raw.channel, raw.source, SOURCE),
    liveApiBase: parseAddresses(raw.liveApiBase, [config.liveApi])[0] ?? '',
    handoffToken: decode(handoffToken),
    handoffExpireAt: raw.handoffExpireAt ?? '',
    timestamp: raw.timestamp ?? '',
  }
}

/** Some rooms use other names for a few of the fields, so these have two names here. */
function toCommonContext(raw: RawFields): CommonContext {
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

/** The first value that isn't empty, as text. */
function getFirstText(...values: unknown[]): string {
  return String(values.find(Boolean) ?? '')
}

function decode(value: unknown): string {
  const text = getFirstText(value)
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/**
 * Reads the addresses from a string or a list of strings. Each string may be URL-encoded, and may contain several
 * addresses with commas between them. With `allowedSites`, addresses that lead to other sites are left out.
 */
function parseAddresses(value: unknown, allowedSites?: string[]): string[] {
  const texts = Array.isArray(value) ? value : [value]
  const addresses = texts
    .flatMap((text) => decode(text).split(','))
    .map((address) => address.trim())
    .filter(Boolean)
  if (!allowedSites) return addresses
  return addresses.filter((address) => allowedSites.some((site) => leadsToSite(address, site)))
}

function preferWebAddress(addresses: string[]): string {
  return addresses.find(isWebAddress) ?? addresses[0] ?? ''
}

/** Of several addresses that lead to a room, chooses the one with the most information for the room. */
function chooseReentryUrl(addresses: string[]): string {
  const roomAddresses = addresses.filter((address) => address.includes('/pages/live/detail/index'))
  if (!roomAddresses.length) return preferWebAddress(addresses)
  return roomAddresses.reduce((best, address) => (rateAddress(address) > rateAddress(best) ? address : best))
}

/** How useful each parameter of its address is for the room. */
const PARAM_POINTS = { liveId: 2, source: 3, sourceType: 3, traceId: 4 }

function rateAddress(address: string): number {
  const paramPoints = Object.entries(PARAM_POINTS)
    .filter(([name]) => new RegExp(`[?&]${name}=`).test(address))
    .reduce((sum, [, points]) => sum + points, 0)
  const webAddressPoints = isWebAddress(address) ? 1 : 0
  // Less than a point, so that the length only decides between addresses that are otherwise equal.
  const lengthPoints = Math.min(address.length, 240) / 1000
  return paramPoints + webAddressPoints + lengthPoints
}
