import { since, type EventFields, type Journal } from './journal'

/** In ms. */
export const NEAR = 1500
export const WELL_ON = 5000
const PATIENCE = 8000

/** Follows one recovery, and writes down whether the new player really gets to its place. */
export function createCheckpoint(journal: Journal, targetMs: number, sameSource: boolean) {
  const at = Date.now()
  const written = new Set<string>()
  let seekMs: number | undefined
  let playObserved = false
  let nativeSeekMatched = false
  let positionMatched = false
  const isConfirmed = () => nativeSeekMatched || positionMatched

  function once(event: string, more?: EventFields) {
    if (written.has(event)) return
    written.add(event)
    journal.write(event, { targetMs, seekMs, elapsedMs: since(at), ...more })
  }

  return {
    at,
    targetMs,
    hasPlayed: () => playObserved,
    played() {
      playObserved = true
    },
    sought(position: number | undefined) {
      seekMs = position
      if (playObserved && position !== undefined && Math.abs(position - targetMs) <= NEAR) nativeSeekMatched = true
    },
    accepted(position: number | undefined, bySeek: boolean) {
      seekMs = position
      nativeSeekMatched = bySeek
      positionMatched = true
    },
    /** Answers true when the recovery has proved itself. */
    progress(position: number): boolean {
      once('fallback_first_progress')
      if (playObserved && position >= targetMs) once('fallback_reached_checkpoint')
      const resumed = playObserved && isConfirmed() && position >= targetMs - NEAR
      if (resumed) once(sameSource ? 'same_source_resumed' : 'fallback_resumed', { nativeSeekMatched })
      else if (position > 0 && position <= NEAR && targetMs >= WELL_ON) once('fallback_progress_near_start')
      return resumed
    },
    tick() {
      if (isConfirmed() || Date.now() - at < PATIENCE) return
      const reachedTarget = written.has('fallback_reached_checkpoint')
      once('fallback_confirmation_timeout', { reachedTarget, nativeSeekMatched })
      void journal.probe('fallback_confirmation_timeout')
    },
  }
}
export type LiveReplayCheckpoint = ReturnType<typeof createCheckpoint>
