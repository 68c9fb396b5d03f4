/**
 * Stores what the live web app passes when it sends a user to the shop. If a required field is missing, nothing is
 * stored, and an earlier context stays as it is.
 */

import { isReentryExpired, liveReentryStore, liveTradeStore, type CommonContext, type LiveTrade } from './contexts'
import { parseReentry, parseTrade, PLATFORM_SOURCE, type RawFields } from './parseContext'

const REQUIRED_REENTRY_FIELDS = ['returnUrl', 'reentryUrl', 'liveId', 'sourceType'] as const
const REQUIRED_TRADE_FIELDS = [...REQUIRED_REENTRY_FIELDS, 'traceId', 'goodsId'] as const

/** Stores the way back into the room, unless it has expired. */
export function receiveLiveReentry(rawFields: RawFields) {
  const reentry = parseReentry(rawFields)
  const isValid = isComplete(reentry, REQUIRED_REENTRY_FIELDS) && !isReentryExpired(reentry)
  if (isValid) liveReentryStore.set(reentry)
}

/** Stores the trade and returns it. Returns `undefined` if it isn't stored. */
export function receiveLiveTrade(rawFields: RawFields): LiveTrade | undefined {
  const trade = parseTrade(rawFields)
  if (!isComplete(trade, REQUIRED_TRADE_FIELDS)) return undefined
  liveTradeStore.set(trade)
  return trade
}

function isComplete(context: CommonContext, requiredFields: ReadonlyArray<keyof CommonContext>): boolean {
  const isFromPlatform = context.source === PLATFORM_SOURCE
  return isFromPlatform && requiredFields.every((field) => context[field].trim())
}
