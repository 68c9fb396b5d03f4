import { push, relaunch } from '@/navigation'
import { openUrl } from '@/platform/otherApps'
import { isHttpUrl } from '@/utils/origins'
import { clearLivePurchase, liveOrder, liveReentry, liveTrade, type LiveReentry, type LiveTrade } from './contexts'

/** Leads the user back into the live room from which they came to the shop. */

type Context = LiveReentry | LiveTrade

const getCurrentContext = () => liveReentry.get() ?? liveOrder.get() ?? liveTrade.get()

/**
 * Opens the room, with `details` in its query. Returns false if the room can't be opened. The stored purchase is kept
 * then, so that the user can try again.
 */
export async function returnToRoom(
  context: Context | undefined = liveReentry.get(),
  details?: Record<string, unknown>,
): Promise<boolean> {
  const url = context ? buildRoomUrl(context, details) : ''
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
export const returnToRoomAfterPay = (details: Record<string, unknown> = {}) =>
  returnToRoom(getCurrentContext(), { state: 'true', payStatus: 'success', ...details })

/** The room's address with the fields that the room needs, or an empty text if no room is known. */
export function buildRoomUrl(
  context: Context | undefined = getCurrentContext(),
  details: Record<string, unknown> = {},
): string {
  const roomUrl = context && getRoomUrl(context)
  if (!roomUrl) return ''
  const { liveId, goodsId, thirdPartyGoodsId, traceId, source, sourceType } = context
  const params = { liveId, thirdPartyGoodsId, goodsId, traceId, source, sourceType, ...details }
  return addMissingParams(roomUrl, params)
}

/** The context may name the room by a path only. It then belongs behind the "#" of the live web app's address. */
function getRoomUrl({ reentryUrl, returnUrl }: Context): string {
  if (!reentryUrl || isHttpUrl(reentryUrl)) return reentryUrl
  const path = `/${reentryUrl.replace(/^\/+/, '')}`
  if (!isHttpUrl(returnUrl)) return path
  const { origin, pathname } = new URL(returnUrl)
  return `${origin}${pathname}#${path}`
}

/**
 * Adds parameters to an address, except for those that it has already. The live web app reads its query after the "#".
 */
function addMissingParams(address: string, params: Record<string, unknown>): string {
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
