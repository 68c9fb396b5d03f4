import { push, relaunch } from '@/navigation'
import { openUrl } from '@/platform/runtime'
import { isWebAddress } from '@/utils/origins'
import { clearLiveFlow, liveOrder, liveReentry, liveTrade, type LiveReentry, type LiveTrade } from './contexts'

/** The way back into a live room. */

type Context = LiveReentry | LiveTrade

/** Adds what isn't there yet. The live web app keeps its route behind "#", so that is where it goes. */
function addMissing(address: string, params: Record<string, unknown>): string {
  const at = address.indexOf('#')
  if (at >= 0) return address.slice(0, at + 1) + addMissing(address.slice(at + 1), params)
  const there = new URLSearchParams(address.split('?')[1] ?? '')
  const parts = Object.entries(params)
    .filter(([name, value]) => value !== undefined && value !== null && value !== '' && !there.has(name))
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
  return parts.length ? address + (address.includes('?') ? '&' : '?') + parts.join('&') : address
}

/** A room's address may be just a path within the live web app. */
function roomOf({ reentryUrl, returnUrl }: Context): string {
  if (!reentryUrl || isWebAddress(reentryUrl)) return reentryUrl
  const path = `/${reentryUrl.replace(/^\/+/, '')}`
  if (!isWebAddress(returnUrl)) return path
  const { origin, pathname } = new URL(returnUrl)
  return `${origin}${pathname}#${path}`
}

/** The room's address with what the room wants to know, or nothing. */
export function roomAddress(
  context: Context | undefined = liveReentry.get() ?? liveOrder.get() ?? liveTrade.get(),
  details: Record<string, unknown> = {},
): string {
  const room = context && roomOf(context)
  if (!room) return ''
  const { liveId, goodsId, thirdPartyGoodsId, traceId, source, sourceType } = context
  return addMissing(room, { liveId, thirdPartyGoodsId, goodsId, traceId, source, sourceType, ...details })
}

/** Answers whether the room opened; if not, everything stays as it is. */
export async function returnToRoom(
  context: Context | undefined = liveReentry.get(),
  details?: Record<string, unknown>,
): Promise<boolean> {
  const address = context ? roomAddress(context, details) : ''
  if (!address) return false
  if (isWebAddress(address)) openUrl(address)
  else if (!(await relaunch(address)).ok && !(await push(address)).ok) return false
  clearLiveFlow()
  return true
}

/** Tells the room that its order is paid. */
export const returnToRoomAfterPay = (details: Record<string, unknown> = {}) =>
  returnToRoom(liveReentry.get() ?? liveOrder.get() ?? liveTrade.get(), {
    state: 'true',
    payStatus: 'success',
    ...details,
  })
