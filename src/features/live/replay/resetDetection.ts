import { isNear, SEEK_TOLERANCE, type Replay } from './state'

const CONFIRM_RESET_MS = 750
const MAX_SEEK_AGE_MS = 2000
/** If the video was before this position, in seconds, a jump to the start is not worth correcting. */
const MIN_POSITION = 5

/** A jump to the start that is not confirmed yet. */
interface PendingReset {
  /** The position before the jump. */
  target: number
  /** The position that the player reports now. */
  position: number
  /** Whether the video was playing, and has to play on. */
  resume: boolean
}

/**
 * Detects when Android's player jumps back to the start by itself.
 *
 * After a jump to the start, the video is paused for a moment. If the old position comes back, or a "seeked" event shows
 * that the jump was a seek, the video plays on. Otherwise `onReset` runs, which has to call `clear`.
 */
export function createResetDetection({ state, getPlayer }: Replay, onReset: (reset: PendingReset) => void) {
  let pendingReset: PendingReset | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let latestSeek: { position: number; at: number } | undefined

  /** Whether the video should play after an interruption. */
  const shouldResume = () => !state.networkModal && (pendingReset?.resume ?? state.playRequested)

  function startWaiting(position: number) {
    const reset = { target: state.videoCurrent, position, resume: shouldResume() }
    pendingReset = reset
    if (reset.resume) getPlayer()?.pause()
    timer = setTimeout(() => onReset(reset), CONFIRM_RESET_MS)
  }

  function stopWaiting() {
    clearTimeout(timer)
    pendingReset = undefined
  }

  function playOn({ resume }: PendingReset) {
    stopWaiting()
    if (resume && !state.hidden && !state.networkModal) getPlayer()?.play()
  }

  function isRecentSeek(position: number): boolean {
    if (!latestSeek) return false
    return Date.now() - latestSeek.at < MAX_SEEK_AGE_MS && isNear(latestSeek.position, position)
  }

  return {
    getPendingReset: () => pendingReset,
    shouldResume,
    /** Call this with the position of every progress event. If it returns true, ignore that position. */
    checkPosition(position: number): boolean {
      if (pendingReset) {
        const hasReturned = position >= pendingReset.target - SEEK_TOLERANCE
        if (hasReturned) playOn(pendingReset)
        else pendingReset.position = position
      } else {
        const isJumpToStart = state.videoCurrent >= MIN_POSITION && position <= SEEK_TOLERANCE
        if (isJumpToStart && !isRecentSeek(position)) startWaiting(position)
      }
      return pendingReset !== undefined
    },
    /** Call this with the position of every "seeked" event. */
    checkSeek(position: number) {
      latestSeek = { position, at: Date.now() }
      if (!pendingReset || !isNear(position, pendingReset.position)) return
      state.videoCurrent = position
      playOn(pendingReset)
    },
    /** Forgets a pending reset. Pass `seekTarget` if the user seeks, so that the seek doesn't count as a reset. */
    clear(seekTarget?: number) {
      stopWaiting()
      latestSeek = seekTarget === undefined ? undefined : { position: seekTarget, at: Date.now() }
    },
  }
}
