/**
 * Viewers of a live room can buy products in the app's shop. Live rooms belong to a separate web app. When it sends a
 * viewer to the shop, it passes fields about the room and the purchase. The app stores them as "contexts":
 *
 * - `liveTradeStore`: the trade, that is, the purchase for which the room has sent the user to the shop.
 * - `orderedLiveTradeStore`: the trade that the user is ordering or paying for. It is a copy, because the user may come
 *   to the shop for another product before the order is finished.
 * - `liveReentryStore`: the way back into the room. It outlasts the trade.
 *
 * `receiveContexts.ts` fills the first and the last one.
 */

import { storage } from '@/platform/storage'

/**
 * The fields of all contexts. Their names come from the live web app. A field that it hasn't passed is an empty string.
 */
export interface CommonContext {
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
  /** When the user left the room, in milliseconds since 1970. */
  timestamp: number
}

export interface LiveTrade extends CommonContext {
  // The app only sends the next four fields to the server, with the order.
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

export const liveTradeStore = createContextStore<LiveTrade>('LiveTradeContext')
export const orderedLiveTradeStore = createContextStore<LiveTrade>('LiveTradeOrderContext')

const storedReentry = createContextStore<LiveReentry>('LiveTradeReentryContext')
export const liveReentryStore = {
  set: storedReentry.set,
  clear: storedReentry.clear,
  /** If the way back has expired, removes it and returns `undefined`. */
  get(): LiveReentry | undefined {
    const reentry = storedReentry.get()
    if (reentry && !isReentryExpired(reentry)) return reentry
    storedReentry.clear()
    return undefined
  },
}

const REENTRY_LIFETIME_MS = 12 * 3600_000
export const isReentryExpired = ({ timestamp }: LiveReentry) => Date.now() - timestamp > REENTRY_LIFETIME_MS

function createContextStore<Context extends object>(key: string) {
  return {
    get(): Context | undefined {
      const stored = storage.get<Context>(key)
      return stored && typeof stored === 'object' ? stored : undefined
    },
    set: (context: Context) => storage.set(key, context),
    clear: () => storage.remove(key),
  }
}

/** Call this when a trade is over or another one starts. The user can still return to the room. */
export function clearLiveTrade() {
  orderedLiveTradeStore.clear()
  liveTradeStore.clear()
}

export function clearLiveContexts() {
  clearLiveTrade()
  liveReentryStore.clear()
}
