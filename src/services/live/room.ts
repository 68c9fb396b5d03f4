/** Leads the user back into the live room from which they came to the shop. */

import { push, relaunch } from '@/navigation'
import { openUrl } from '@/platform/otherApps'
import { isHttpUrl } from '@/utils/origins'
import {
  clearLivePurchase,
  liveOrderStore,
  liveReentryStore,
  liveTradeStore,
  type LiveReentry,
  type LiveTrade,
} from './contexts'

type LiveContext = LiveReentry | LiveTrade
type Params = Record<string, unknown>

/**
 * Opens the room, with `extraParams` in its query. Returns false if there is no room or it can't be opened. Then the
 * purchase stays stored, so that the user can try again.
 */
export async function returnToRoom(context: LiveContext | undefined, extraParams?: Params): Promise<boolean> {
  const url = context ? buildRoomUrl(context, extraParams) : ''
  if (!url) return false
  if (isHttpUrl(url)) {
    openUrl(url)
  } else {
    // If the room can't take the place of all open pages, it may still open on top of them.
    const hasOpened = (await relaunch(url)).ok || (await push(url)).ok
    if (!hasOpened) return false
  }
  clearLivePurchase()
  return true
}

/** Returns to the room after a payment, and tells the room that its order is paid. */
export function returnToRoomAfterPay(extraParams: Params = {}): Promise<boolean> {
  // The way back expires after twelve hours. Then the purchase still says from which room the user came.
  const context = liveReentryStore.get() ?? liveOrderStore.get() ?? liveTradeStore.get()
  return returnToRoom(context, { state: 'true', payStatus: 'success', ...extraParams })
}

/** Returns the room's address with the fields that the room needs, or an empty string if the context has none. */
export function buildRoomUrl(context: LiveContext, extraParams: Params = {}): string {
  const roomUrl = getRoomUrl(context)
  if (!roomUrl) return ''
  const { liveId, goodsId, thirdPartyGoodsId, traceId, source, sourceType } = context
  const params = { liveId, thirdPartyGoodsId, goodsId, traceId, source, sourceType, ...extraParams }
  return addMissingParams(roomUrl, params)
}

/** If the context contains only the room's path, it is appended to the live web app's address, after a "#". */
function getRoomUrl({ reentryUrl, returnUrl }: LiveContext): string {
  if (!reentryUrl || isHttpUrl(reentryUrl)) return reentryUrl
  const path = `/${reentryUrl.replace(/^\/+/, '')}`
  if (!isHttpUrl(returnUrl)) return path
  const { origin, pathname } = new URL(returnUrl)
  return `${origin}${pathname}#${path}`
}

/**
 * Adds parameters to an address, except for those that it has already. The live web app reads its query after the "#".
 */
function addMissingParams(address: string, params: Params): string {
  const hashIndex = address.indexOf('#')
  if (hashIndex >= 0) {
    const route = address.slice(hashIndex + 1)
    return address.slice(0, hashIndex + 1) + addMissingParams(route, params)
  }
  const existingParams = new URLSearchParams(address.split('?')[1] ?? '')
  const isEmpty = (value: unknown) => value === undefined || value === null || value === ''
  const newParams = Object.entries(params)
    .filter(([name, value]) => !isEmpty(value) && !existingParams.has(name))
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
  if (!newParams.length) return address
  const separator = address.includes('?') ? '&' : '?'
  return address + separator + newParams.join('&')
}
