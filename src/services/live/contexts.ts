import { config } from '@/config'
import { storage } from '@/platform/storage'
import { isWebAddress } from '@/utils/origins'
import { roomSites, staysAt } from './address'

/** What a live room hands over when a viewer buys there: the purchase, the order made from it, and the way back into the room. */

type Raw = Record<string, unknown>

export interface LiveReentry {
  action: string
  traceId: string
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
  timestamp: number
}
export interface LiveTrade extends Omit<LiveReentry, 'timestamp'> {
  anchorId: string
  thirdUserId: string
  shareUserId: string
  channel: string
  liveApiBase: string
  handoffToken: string
  handoffExpireAt: unknown
  timestamp: unknown
}

const SOURCE = 'velmora'
const ROOM = '/pages/live/detail/index'
const REENTRY_MS = 12 * 3600_000

const text = (...values: unknown[]) => String(values.find(Boolean) ?? '')

function decoded(value: unknown): string {
  try {
    return decodeURIComponent(text(value))
  } catch {
    return text(value)
  }
}

/** The addresses in a value that may be encoded, a list, or several joined by commas. Whole ones count only at `hosts`. */
function addresses(value: unknown, hosts?: string[]): string[] {
  const all = (Array.isArray(value) ? value : [value])
    .flatMap((one) => decoded(one).split(','))
    .map((one) => one.trim())
    .filter(Boolean)
  return hosts ? all.filter((one) => hosts.some((host) => staysAt(one, host))) : all
}
const wholeFirst = (all: string[]) => all.find(isWebAddress) ?? all[0] ?? ''

/** The more an address says about its room, the surer it leads back there. */
function score(address: string): number {
  const says = (name: string) => new RegExp(`[?&]${name}=`).test(address)
  return (
    Number(isWebAddress(address)) +
    (says('liveId') ? 2 : 0) +
    (says('source') ? 3 : 0) +
    (says('sourceType') ? 3 : 0) +
    (says('traceId') ? 4 : 0) +
    Math.min(address.length, 240) / 1000
  )
}
function reentryAddress(value: unknown): string {
  const all = addresses(value, roomSites())
  const rooms = all.filter((one) => one.includes(ROOM))
  return rooms.length ? rooms.reduce((best, one) => (score(one) > score(best) ? one : best)) : wholeFirst(all)
}

function shared(raw: Raw): Omit<LiveReentry, 'timestamp'> {
  const goodsId = text(raw.goodsId, raw.thirdPartyGoodsId)
  return {
    action: text(raw.action, 'goodsDetail'),
    traceId: text(raw.traceId),
    returnUrl: wholeFirst(addresses(raw.returnUrl, roomSites())),
    reentryUrl: reentryAddress(raw.reentryUrl),
    liveId: text(raw.liveId),
    goodsId,
    thirdPartyGoodsId: goodsId,
    orderId: text(raw.orderId),
    orderPlatform: text(raw.orderPlatform, raw.order_platform),
    source: text(raw.source, SOURCE),
    sourceType: text(raw.sourceType),
    liveTitle: text(raw.liveTitle),
    coverUrl: addresses(raw.coverUrl || raw.liveCoverUrl)[0] ?? '',
  }
}

const buildTrade = (raw: Raw): LiveTrade => ({
  ...shared(raw),
  anchorId: text(raw.anchorId),
  thirdUserId: text(raw.thirdUserId),
  shareUserId: text(raw.shareUserId),
  channel: text(raw.channel, raw.source, SOURCE),
  liveApiBase: addresses(raw.liveApiBase, [config.liveApi])[0] ?? '',
  handoffToken: decoded(
    Array.isArray(raw.handoffToken) ? raw.handoffToken.find((one) => String(one).trim()) : raw.handoffToken,
  ),
  handoffExpireAt: raw.handoffExpireAt ?? '',
  timestamp: raw.timestamp ?? '',
})
const buildReentry = (raw: Raw): LiveReentry => ({ ...shared(raw), timestamp: Number(raw.timestamp) || Date.now() })

const WAY_BACK = ['returnUrl', 'reentryUrl', 'liveId', 'source', 'sourceType'] as const
const complete = <T extends LiveTrade | LiveReentry>(one: T, names: ReadonlyArray<keyof LiveReentry>) =>
  one.source === SOURCE && names.every((name) => String(one[name]).trim())
const fresh = ({ timestamp }: LiveReentry) => Date.now() - timestamp <= REENTRY_MS

/** One record. `set` keeps only a complete hand-over; of any other it answers nothing and leaves what was there. */
function record<T extends object>(key: string, build: (raw: Raw) => T, accepts: (one: T) => boolean) {
  return {
    get(): T | undefined {
      const found = storage.get<T>(key)
      return found && typeof found === 'object' ? found : undefined
    },
    set(raw: Raw | T): T | undefined {
      const one = build(raw as Raw)
      if (!accepts(one)) return undefined
      storage.set(key, one)
      return one
    },
    clear: () => storage.remove(key),
  }
}

const isTrade = (one: LiveTrade) => complete(one, [...WAY_BACK, 'traceId', 'goodsId'])
/** What the room handed over last. */
export const liveTrade = record('LiveTradeContext', buildTrade, isTrade)
/** The same, for the order that is being made from it. */
export const liveOrder = record('LiveTradeOrderContext', buildTrade, isTrade)

const reentry = record('LiveTradeReentryContext', buildReentry, (one) => complete(one, WAY_BACK) && fresh(one))
/** The way back into the room, for twelve hours. */
export const liveReentry = {
  ...reentry,
  get(): LiveReentry | undefined {
    const found = reentry.get()
    if (found && fresh(found)) return found
    reentry.clear()
    return undefined
  },
}

/** The purchase is over, or another one begins; the way back stays. */
export function clearLiveFlow() {
  liveOrder.clear()
  liveTrade.clear()
}
export function clearLiveAll() {
  clearLiveFlow()
  liveReentry.clear()
}
