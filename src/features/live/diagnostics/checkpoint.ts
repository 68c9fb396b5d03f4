import { msSince, type EventFields, type Journal } from './journal'

/** A player doesn't seek to the exact position, but to the nearest key frame. */
export const SEEK_TOLERANCE_MS = 1500
/** Before this position, a jump to the start doesn't count as an error. */
export const MIN_POSITION_MS = 5000
const CONFIRM_TIMEOUT_MS = 8000

export type LiveReplayCheckpoint = ReturnType<typeof createCheckpoint>

/**
 * Follows a recovery: a new player takes over from one that has failed. The checkpoint records whether the new player really
 * reaches the target, which is the position at which the old one has failed. All positions are in milliseconds.
 */
export function createCheckpoint(journal: Journal, targetMs: number, sameSource: boolean) {
  const startedAt = Date.now()
  const recordedEvents = new Set<string>()
  /** Where the new player's latest seek has ended. */
  let seekMs: number | undefined
  /** The new player has started to play. */
  let playObserved = false
  /** The new player has reported a seek that has ended near the target. */
  let nativeSeekMatched = false
  /** The replay considers the new player to be at the target. */
  let positionMatched = false
  const isConfirmed = () => nativeSeekMatched || positionMatched

  function writeOnce(event: string, fields?: EventFields) {
    if (recordedEvents.has(event)) return
    recordedEvents.add(event)
    journal.write(event, { targetMs, seekMs, elapsedMs: msSince(startedAt), ...fields })
  }

  return {
    startedAt,
    targetMs,
    hasPlayed: () => playObserved,
    onPlay() {
      playObserved = true
    },
    onSeeked(positionMs: number | undefined) {
      seekMs = positionMs
      if (!playObserved || positionMs === undefined) return
      if (Math.abs(positionMs - targetMs) <= SEEK_TOLERANCE_MS) nativeSeekMatched = true
    },
    /** The replay considers the recovery successful. */
    onSeekAccepted(positionMs: number | undefined, isNativeSeek: boolean) {
      seekMs = positionMs
      nativeSeekMatched = isNativeSeek
      positionMatched = true
    },
    /** Returns true once the video plays on from the target. Then the checkpoint is no longer needed. */
    onProgress(positionMs: number): boolean {
      writeOnce('fallback_first_progress')
      if (playObserved && positionMs >= targetMs) writeOnce('fallback_reached_checkpoint')
      const hasResumed = playObserved && isConfirmed() && positionMs >= targetMs - SEEK_TOLERANCE_MS
      const isNearStart = positionMs > 0 && positionMs <= SEEK_TOLERANCE_MS
      if (hasResumed) writeOnce(sameSource ? 'same_source_resumed' : 'fallback_resumed', { nativeSeekMatched })
      else if (isNearStart && targetMs >= MIN_POSITION_MS) writeOnce('fallback_progress_near_start')
      return hasResumed
    },
    checkTimeout() {
      if (isConfirmed() || Date.now() - startedAt < CONFIRM_TIMEOUT_MS) return
      const reachedTarget = recordedEvents.has('fallback_reached_checkpoint')
      writeOnce('fallback_confirmation_timeout', { reachedTarget, nativeSeekMatched })
      void journal.probe('fallback_confirmation_timeout')
    },
  }
}
