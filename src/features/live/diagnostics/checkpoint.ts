import { MIN_RESET_POSITION_SECONDS, SEEK_TOLERANCE_SECONDS } from '../replay/state'
import { msSince } from './eventFields'
import type { EventName } from './events'
import type { EventFields, Journal } from './journal'

export const SEEK_TOLERANCE_MS = SEEK_TOLERANCE_SECONDS * 1000
export const MIN_RESET_POSITION_MS = MIN_RESET_POSITION_SECONDS * 1000
const CONFIRM_TIMEOUT_MS = 8000

export type LiveReplayCheckpoint = ReturnType<typeof createCheckpoint>

/**
 * Observes a recovery, in which a new player takes over from one that has failed. The checkpoint is the position at
 * which the old player has failed, called the target. This records whether the new player really reaches it. All
 * positions are in milliseconds.
 */
export function createCheckpoint(journal: Journal, targetMs: number, isSameSource: boolean) {
  const startedAt = Date.now()
  const recordedEvents = new Set<EventName>()
  /** Where the new player's latest seek has ended. */
  let seekMs: number | undefined
  let hasPlayed = false
  let hasTimedOut = false
  /** A "seeked" event has shown that the new player is at the target. */
  let isConfirmedBySeek = false
  /** The replay has accepted the new player's position, because of a "seeked" event or because of its progress. */
  let isAccepted = false
  const isConfirmed = () => isConfirmedBySeek || isAccepted

  /** The names of most events start with "fallback", even if the new player has the same source as the old one. */
  function writeOnce(event: EventName, fields?: EventFields) {
    if (recordedEvents.has(event)) return
    recordedEvents.add(event)
    journal.write(event, { targetMs, seekMs, elapsedMs: msSince(startedAt), ...fields })
  }

  return {
    startedAt,
    targetMs,
    hasPlayed: () => hasPlayed,
    onPlay() {
      hasPlayed = true
    },
    onSeeked(positionMs: number | undefined) {
      seekMs = positionMs
      // Only a player that has started to play can confirm its position.
      if (!hasPlayed || positionMs === undefined) return
      if (Math.abs(positionMs - targetMs) <= SEEK_TOLERANCE_MS) isConfirmedBySeek = true
    },
    /** `isNativeSeek`: the replay has accepted the position because of a "seeked" event. */
    onSeekAccepted(positionMs: number | undefined, isNativeSeek: boolean) {
      seekMs = positionMs
      isConfirmedBySeek = isNativeSeek
      isAccepted = true
    },
    /** Returns true once the video plays on from the target. Then the checkpoint is no longer needed. */
    onProgress(positionMs: number): boolean {
      writeOnce('fallback_first_progress')
      if (hasPlayed && positionMs >= targetMs) writeOnce('fallback_reached_checkpoint')
      const hasResumed = hasPlayed && isConfirmed() && positionMs >= targetMs - SEEK_TOLERANCE_MS
      if (hasResumed) {
        writeOnce(isSameSource ? 'same_source_resumed' : 'fallback_resumed', { nativeSeekMatched: isConfirmedBySeek })
        return true
      }
      const isNearStart = positionMs > 0 && positionMs <= SEEK_TOLERANCE_MS
      if (isNearStart && targetMs >= MIN_RESET_POSITION_MS) writeOnce('fallback_progress_near_start')
      return false
    },
    /** Call this regularly. Records once that the recovery takes too long. */
    checkTimeout() {
      const isOverdue = Date.now() - startedAt >= CONFIRM_TIMEOUT_MS
      if (hasTimedOut || isConfirmed() || !isOverdue) return
      hasTimedOut = true
      const reachedTarget = recordedEvents.has('fallback_reached_checkpoint')
      writeOnce('fallback_confirmation_timeout', { reachedTarget, nativeSeekMatched: isConfirmedBySeek })
      void journal.probe('fallback_confirmation_timeout')
    },
  }
}
