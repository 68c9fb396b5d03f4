/** Leads the user back into the live room from which they came to the shop. */

import { push, relaunch } from '@/navigation'
import { openUrl } from '@/platform/otherApps'
import { getHttpOrigin, isHttpUrl } from '@/utils/origins'
import {
  clearLiveTrade,
  liveReentryStore,
  liveTradeStore,
  orderedLiveTradeStore,
  type LiveReentry,
  type LiveTrade,
} from './contexts'

type LiveContext = LiveReentry | LiveTrade
type Params = Record<string, unknown>

/**
 * Opens the room, with `extraParams` in its query. Returns false if there is no room or its page can't be opened. Then
 * the trade stays stored, so that the user can try again.
 */
export async function returnToRoom(context: LiveContext | undefined, extraParams?: Params): Promise<boolean> {
  const url = context ? buildRoomUrl(context, extraParams) : ''
  if (!url) return false
  if (isHttpUrl(url)) {
    openUrl(url) // Opens the browser. The phone doesn't report whether that has worked.
  } else {
    // The address of the live web app is missing or invalid, so the path is opened as a page of this app. If the page
    // can't take the place of all open pages, it may still open on top of them.
    const hasOpened = (await relaunch(url)).ok || (await push(url)).ok
    if (!hasOpened) return false
  }
  clearLiveTrade()
  return true
}

/** Returns to the room after a payment, and tells the room that its order is paid. */
export function returnToRoomAfterPay(extraParams: Params = {}): Promise<boolean> {
  // The way back expires after twelve hours. Then the trade still says from which room the user came.
  const context = liveReentryStore.get() ?? orderedLiveTradeStore.get() ?? liveTradeStore.get()
  // Both fields tell the live web app that the payment has succeeded.
  return returnToRoom(context, { state: 'true', payStatus: 'success', ...extraParams })
}

/** Returns the room's address with the fields that the room needs, or an empty string if the context has none. */
export function buildRoomUrl(context: LiveContext, extraParams: Params = {}): string {
  const address = getAddressWithoutFields(context)
  if (!address) return ''
  const { liveId, goodsId, thirdPartyGoodsId, traceId, source, sourceType } = context
  const params = { liveId, thirdPartyGoodsId, goodsId, traceId, source, sourceType, ...extraParams }
  return addMissingParams(address, params)
}

/**
 * Returns the room's address. If the context contains only its path, that is appended to the live web app's address,
 * after a "#".
 */
function getAddressWithoutFields({ reentryUrl, returnUrl }: LiveContext): string {
  if (!reentryUrl || isHttpUrl(reentryUrl)) return reentryUrl
  const path = `/${reentryUrl.replace(/^\/+/, '')}`
  const isLiveAppKnown = getHttpOrigin(returnUrl) !== ''
  if (!isLiveAppKnown) return path
  // The query and the "#" of `returnUrl` belong to the page of the live web app that the user has left.
  const [liveAppUrl] = returnUrl.split(/[?#]/)
  return `${liveAppUrl}#${path}`
}

/** Adds parameters to an address, except for empty ones and those that the address has already. */
function addMissingParams(address: string, params: Params): string {
  // The live web app reads its query after the "#". An address without a "#" is a route as a whole.
  const route = address.slice(address.lastIndexOf('#') + 1)
  const existingParams = new URLSearchParams(route.split('?')[1])
  const newParams = Object.entries(params)
    .filter(([name, value]) => !isEmpty(value) && !existingParams.has(name))
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
  if (!newParams.length) return address
  const separator = route.includes('?') ? '&' : '?'
  return address + separator + newParams.join('&')
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''
