/**
 * Reads the values in a player's events. The players of different phones report them as numbers, strings or objects.
 */

import { toRecord } from '@/components/web/messages'

export interface PlayerEvent {
  detail?: unknown
}

/** Converts a number that a player reports. Returns `undefined` for anything that isn't a number. */
export function parsePlayerNumber(value: unknown): number | undefined {
  if (typeof value === 'string') {
    const isDecimalNumber = /^-?\d+(\.\d+)?$/.test(value.trim())
    return isDecimalNumber ? Number(value) : undefined
  }
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined
}

/** Matches an object with a position that was converted to a string, such as {"position": 500} or {'position': 500}. */
const POSITION_AS_TEXT = /^\s*\{\s*(["'])position\1\s*:\s*(\d{1,8})\s*\}\s*$/

/** Returns the position of a "seeked" event in seconds. The event itself contains milliseconds. */
export function getSeekPosition({ detail }: PlayerEvent): number | undefined {
  const position = typeof detail === 'string' ? POSITION_AS_TEXT.exec(detail)?.[2] : toRecord(detail)?.position
  const positionMs = parsePlayerNumber(position)
  return positionMs !== undefined && positionMs >= 0 ? positionMs / 1000 : undefined
}

// The platform's names for these functions.
export { getSeekPosition as nativeReplaySeekSeconds, parsePlayerNumber as nativeReplayNumber }
