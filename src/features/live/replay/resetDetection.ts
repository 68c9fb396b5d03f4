import { changePhase } from './playbackPhases'
import { isNear, MIN_RESET_POSITION_SECONDS, SEEK_TOLERANCE_SECONDS, type Replay } from './state'

/** How long the player has to return to the old position by itself, or to report that the jump was a seek. */
const CHECK_DURATION_MS = 750
/** Players report the new position at most this long after a seek. */
const MAX_SEEK_AGE_MS = 2000

/**
 * Detects a reset: Android's player jumps back to the start by itself.
 *
 * After any jump to the start, the video is paused for a moment (phase `checkingReset`). If the old position comes
 * back, or a "seeked" event shows that the jump was a seek, the video plays on. Otherwise `onReset` runs. It has to
 * call `stop` and to start a recovery.
 */
export function createResetDetection({ state, getPlayer }: Replay, onReset: () => void) {
  /** The jump to the start that is being checked. `position` is where the player is now. */
  let jump: { position: number; shouldResume: boolean } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let latestSeek: { position: number; at: number } | undefined

  /** Whether the video should play after the check or a recovery. */
  function shouldResume(): boolean {
    if (state.networkModal) return false
    // During a check, the app itself has paused the video. What counts is whether it should have played before.
    return jump ? jump.shouldResume : state.isPlayRequested
  }

  function startCheck(position: number) {
    jump = { position, shouldResume: shouldResume() }
    changePhase(state, 'jumpedToStart')
    if (jump.shouldResume) getPlayer()?.pause()
    timer = setTimeout(onReset, CHECK_DURATION_MS)
  }

  function forgetJump() {
    clearTimeout(timer)
    jump = undefined
  }

  /** The player hasn't reset itself, so the video continues. */
  function endCheck() {
    const shouldPlay = shouldResume() && !state.isPageHidden
    forgetJump()
    changePhase(state, 'jumpExplained')
    if (shouldPlay) getPlayer()?.play()
  }

  function hasJustSoughtTo(position: number): boolean {
    if (!latestSeek) return false
    return Date.now() - latestSeek.at < MAX_SEEK_AGE_MS && isNear(latestSeek.position, position)
  }

  return {
    shouldResume,

    /** Call this with the position of every progress event. If it returns false, ignore that position. */
    acceptPosition(position: number): boolean {
      const oldPosition = state.videoCurrent
      if (jump) {
        const hasReturned = position >= oldPosition - SEEK_TOLERANCE_SECONDS
        if (hasReturned) endCheck()
        else jump.position = position
        return hasReturned
      }
      const isJumpToStart = oldPosition >= MIN_RESET_POSITION_SECONDS && position <= SEEK_TOLERANCE_SECONDS
      if (!isJumpToStart || hasJustSoughtTo(position)) return true
      startCheck(position)
      return false
    },

    /** Call this with the position of every "seeked" event. */
    checkSeek(position: number) {
      latestSeek = { position, at: Date.now() }
      const wasJumpASeek = jump !== undefined && isNear(position, jump.position)
      if (!wasJumpASeek) return
      state.videoCurrent = position
      endCheck()
    },

    /**
     * Call this before the user's seek, so that the seek doesn't count as a reset. Returns true if the video was paused
     * by a check. Then start it again after the seek.
     */
    expectSeek(position: number): boolean {
      const wasPausedByCheck = state.phase === 'checkingReset' && shouldResume()
      forgetJump()
      changePhase(state, 'jumpExplained')
      latestSeek = { position, at: Date.now() }
      return wasPausedByCheck
    },

    /** Stops a running check, because a recovery follows or the page closes. */
    stop() {
      forgetJump()
      latestSeek = undefined
    },
  }
}
