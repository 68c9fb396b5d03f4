import { PLAY_TYPE, type LiveRecordPlayback } from '@/apis/records/live'
import { recordOf } from '@/components/web/messages'
import { isHarmonyShell } from '@/utils/harmony'

/** How the values of a replay are read: those of its opener, of the server and of the player. */

/** Openers have encoded it once, twice or not at all. */
export function decodeReplayRouteValue(value: unknown): string {
  let text = String(value ?? '')
  try {
    text = decodeURIComponent(text)
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** Players report numbers also as texts. */
export function nativeReplayNumber(value: unknown): number | undefined {
  if (typeof value === 'string') return /^-?\d+(\.\d+)?$/.test(value.trim()) ? Number(value) : undefined
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined
}

export interface PlayerEvent {
  detail?: unknown
}

/** A completed seek tells its position in milliseconds, as a record or as the text of one. */
export function nativeReplaySeekSeconds({ detail }: PlayerEvent): number | undefined {
  const said =
    typeof detail === 'string'
      ? /^\s*\{\s*(["'])position\1\s*:\s*(\d{1,8})\s*\}\s*$/.exec(detail)?.[2]
      : recordOf(detail)?.position
  const ms = nativeReplayNumber(said)
  return ms !== undefined && ms >= 0 ? ms / 1000 : undefined
}

export const resolveInitialPlaybackUrl = ({ tencentUrl, ossUrl }: LiveRecordPlayback) =>
  tencentUrl?.trim() || ossUrl?.trim() || undefined

export const resolveFallbackPlaybackUrl = (current: string, ossUrl: string) =>
  ossUrl.trim() && ossUrl.trim() !== current.trim() ? ossUrl.trim() : undefined

export const resolveReplayPlayType = (current: string, ossUrl: string) =>
  ossUrl.trim() && ossUrl.trim() === current.trim() ? PLAY_TYPE.OBJECT_STORE : PLAY_TYPE.PRIMARY

/** Whether a class offers its recordings at all. */
export const shouldShowLiveReplayEntry = (
  recordings: unknown,
  { isPhoneApp, userAgent }: { isPhoneApp?: boolean; userAgent?: string } = {},
) => Array.isArray(recordings) && recordings.length > 0 && (isPhoneApp === true || isHarmonyShell(userAgent))
