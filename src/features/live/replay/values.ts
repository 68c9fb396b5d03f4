import { PLAYBACK_SOURCE, type LiveRecordPlayback } from '@/apis/records/live'
import { toRecord } from '@/components/web/messages'
import { isHarmonyShell } from '@/utils/harmony'

/** Functions that read what a replay gets from the page's query, the server and the player. */

/** Decodes a value of the page's query. The pages that open a replay encode it once, twice or not at all. */
export function decodeReplayRouteValue(value: unknown): string {
  let text = String(value ?? '')
  try {
    text = decodeURIComponent(text)
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Reads a number that a player reports. Some players report numbers as strings. */
export function nativeReplayNumber(value: unknown): number | undefined {
  if (typeof value === 'string') return /^-?\d+(\.\d+)?$/.test(value.trim()) ? Number(value) : undefined
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined
}

export interface PlayerEvent {
  detail?: unknown
}

/** Matches an object with a position, such as {"position": 500} or {'position': 500}. */
const POSITION_AS_TEXT = /^\s*\{\s*(["'])position\1\s*:\s*(\d{1,8})\s*\}\s*$/

/**
 * Returns the position of a "seeked" event in seconds. Players report it in milliseconds, in an object or in a string that
 * looks like one.
 */
export function nativeReplaySeekSeconds({ detail }: PlayerEvent): number | undefined {
  const position = typeof detail === 'string' ? POSITION_AS_TEXT.exec(detail)?.[2] : toRecord(detail)?.position
  const ms = nativeReplayNumber(position)
  return ms !== undefined && ms >= 0 ? ms / 1000 : undefined
}

/** Returns the URL at the meeting service. If there is none, returns the URL of the copy in the object store. */
export const resolveInitialPlaybackUrl = ({ tencentUrl, ossUrl }: LiveRecordPlayback) =>
  tencentUrl?.trim() || ossUrl?.trim() || undefined

/** Returns the URL of the copy in the object store, unless there is none or it is the current one. */
export const resolveFallbackPlaybackUrl = (current: string, ossUrl: string) =>
  ossUrl.trim() && ossUrl.trim() !== current.trim() ? ossUrl.trim() : undefined

/** Returns the server's code for the URL that is playing. */
export const resolveReplayPlayType = (current: string, ossUrl: string) =>
  ossUrl.trim() && ossUrl.trim() === current.trim() ? PLAYBACK_SOURCE.OBJECT_STORE : PLAYBACK_SOURCE.MEETING_SERVICE

/** Whether a class shows the button that opens its recordings. */
export const shouldShowLiveReplayEntry = (
  recordings: unknown,
  { isPhoneApp, userAgent }: { isPhoneApp?: boolean; userAgent?: string } = {},
) => Array.isArray(recordings) && recordings.length > 0 && (isPhoneApp === true || isHarmonyShell(userAgent))
