import { MIN_RESET_POSITION_MS, SEEK_TOLERANCE_MS } from '../replay/positions'
import { msSince } from './eventFields'
import type { EventName } from './events'
import type { EventFields, Journal } from './journal'

/** A recovery that hasn't been confirmed by then takes too long. */
const CONFIRM_TIMEOUT_MS = 8000

export type LiveReplayCheckpoint = ReturnType<typeof createCheckpoint>

/**
 * Follows one recovery: a player has failed, and a new one should continue at the same position, the target. The
 * checkpoint writes to the journal whether the new player gets there. All positions are in milliseconds.
 */
export function createCheckpoint(journal: Journal, targetMs: number, isSameSource: boolean) {
  const startedAt = Date.now()
  const recordedEvents = new Set<EventName>()
  /** Where the new player's latest seek has ended. */
  let seekMs: number | undefined
  let hasPlayed = false
  /** Whether a "seeked" event has shown that the new player is at the target. */
  let hasSeekedToTarget = false
  /**
   * Whether the replay has accepted the new player's position, because of a "seeked" event or because of its progress.
   */
  let isPositionAccepted = false
  const isConfirmed = () => hasSeekedToTarget || isPositionAccepted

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
      if (Math.abs(positionMs - targetMs) <= SEEK_TOLERANCE_MS) hasSeekedToTarget = true
    },
    /** `isFromSeekedEvent`: a "seeked" event was the reason. Otherwise it was the player's progress. */
    onPositionAccepted(positionMs: number | undefined, isFromSeekedEvent: boolean) {
      seekMs = positionMs
      hasSeekedToTarget = isFromSeekedEvent
      isPositionAccepted = true
    },
    /** Returns true once the video continues from the target. The caller can then discard the checkpoint. */
    onProgress(positionMs: number): boolean {
      writeOnce('fallback_first_progress')
      // "Reached" means the target itself. "Resumed" also allows for an inaccurate seek.
      if (hasPlayed && positionMs >= targetMs) writeOnce('fallback_reached_checkpoint')
      const hasResumed = hasPlayed && isConfirmed() && positionMs >= targetMs - SEEK_TOLERANCE_MS
      if (hasResumed) {
        writeOnce(isSameSource ? 'same_source_resumed' : 'fallback_resumed', { nativeSeekMatched: hasSeekedToTarget })
        return true
      }
      const isNearStart = positionMs > 0 && positionMs <= SEEK_TOLERANCE_MS
      if (isNearStart && targetMs >= MIN_RESET_POSITION_MS) writeOnce('fallback_progress_near_start')
      return false
    },
    /** Call this regularly. Records once that the recovery takes too long. */
    checkTimeout() {
      const isOverdue = Date.now() - startedAt >= CONFIRM_TIMEOUT_MS
      const hasTimedOut = recordedEvents.has('fallback_confirmation_timeout')
      if (!isOverdue || isConfirmed() || hasTimedOut) return
      const reachedTarget = recordedEvents.has('fallback_reached_checkpoint')
      writeOnce('fallback_confirmation_timeout', { reachedTarget, nativeSeekMatched: hasSeekedToTarget })
      void journal.probe('fallback_confirmation_timeout')
    },
  }
}
