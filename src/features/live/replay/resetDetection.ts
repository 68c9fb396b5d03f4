import { changePhase } from './playbackPhases'
import { hasReached, isJumpToStart, isNear } from './positions'
import type { Replay, ResumePoint } from './state'

/** How long the player has to return to the old position by itself, or to report that the jump was a seek. */
const CHECK_DURATION_MS = 750

/** Players report the new position at most this long after a seek. */
const MAX_SEEK_AGE_MS = 2000

/**
 * Detects a reset: Android's player jumps back to the start by itself.
 *
 * After any jump to the start, the video is paused for a moment (phase `checkingReset`). If the player returns to the
 * old position, or a "seeked" event shows that the jump was a seek, the video continues. Otherwise `onReset` runs with
 * the position from before the jump, and has to start a recovery.
 */
export function createResetDetection({ state, getPlayer }: Replay, onReset: (resumePoint: ResumePoint) => void) {
  /** The jump to the start that is being checked. `position` is where the player is now. */
  let jump: { position: number; wasPlaying: boolean } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let latestSeek: { position: number; at: number } | undefined

  /** Whether the video should play after the check or a recovery. */
  function shouldResume(): boolean {
    if (state.networkModal) return false
    // During a check, the app itself has paused the video. What counts is whether it played before.
    return jump ? jump.wasPlaying : state.isPlayRequested
  }

  function startCheck(position: number) {
    const wasPlaying = shouldResume()
    jump = { position, wasPlaying }
    changePhase(state, 'jumpedToStart')
    if (wasPlaying) getPlayer()?.pause()
    timer = setTimeout(() => onReset(stopAndGetResumePoint()), CHECK_DURATION_MS)
  }

  function forgetJump() {
    clearTimeout(timer)
    jump = undefined
  }

  /** Continues the video, because the player hasn't reset itself. */
  function continueVideo() {
    const shouldPlay = shouldResume() && !state.isPageHidden
    forgetJump()
    changePhase(state, 'resetRuledOut')
    if (shouldPlay) getPlayer()?.play()
  }

  /** Stops a running check, because a recovery replaces it or the page closes. */
  function stop() {
    forgetJump()
    latestSeek = undefined
  }

  /** Stops a running check. Returns where the recovery has to continue. */
  function stopAndGetResumePoint(): ResumePoint {
    const resumePoint = { target: state.videoCurrent, resume: shouldResume() }
    stop()
    return resumePoint
  }

  function isLatestSeek(position: number): boolean {
    if (!latestSeek) return false
    return Date.now() - latestSeek.at < MAX_SEEK_AGE_MS && isNear(latestSeek.position, position)
  }

  return {
    stop,
    stopAndGetResumePoint,

    /** Call this with the position of every progress event. If it returns false, ignore that position. */
    acceptPosition(position: number): boolean {
      const oldPosition = state.videoCurrent
      if (jump) {
        jump.position = position
        const hasReturned = hasReached(position, oldPosition)
        if (hasReturned) continueVideo()
        return hasReturned
      }
      if (!isJumpToStart(oldPosition, position) || isLatestSeek(position)) return true
      startCheck(position)
      return false
    },

    /** Call this with the position of every "seeked" event. */
    onSeeked(position: number) {
      latestSeek = { position, at: Date.now() }
      const wasJumpASeek = jump !== undefined && isNear(position, jump.position)
      if (!wasJumpASeek) return
      state.videoCurrent = position
      continueVideo()
    },

    /**
     * Call this before the user's seek, so that the seek doesn't count as a reset. Stops a running check. Returns true
     * if that check had paused the video.
     */
    expectSeek(position: number): boolean {
      const wasPausedByCheck = jump !== undefined && shouldResume()
      forgetJump()
      latestSeek = { position, at: Date.now() }
      return wasPausedByCheck
    },
  }
}
