import { applyEvent } from './playbackPhases'
import { createRecovery } from './recovery'
import { createResetDetection } from './resetDetection'
import { getFallbackUrl, isPlayingOssCopy, type Replay, type ResumePoint } from './state'

/**
 * Decides how a replay continues after an error of its player, or after a jump to the start that the user didn't want. On
 * Android, a new player continues. On other systems, the same player continues with the copy in the object store.
 */
export function createErrorHandling(replay: Replay) {
  const { state, isAndroid } = replay
  const recovery = createRecovery(replay)
  const resetDetection = createResetDetection(replay, recoverFromReset)

  /** Ends the check for a reset, because a recovery follows. Returns where that recovery has to continue. */
  function takeResumePoint(): ResumePoint {
    const resumePoint = { target: state.videoCurrent, resume: resetDetection.shouldResume() }
    resetDetection.stop()
    return resumePoint
  }

  function recoverFromReset() {
    const resumePoint = takeResumePoint()
    // If a new player has jumped to the start as well, the problem is the URL.
    if (recovery.hasJustRecoveredAt(resumePoint.target)) recovery.fail(resumePoint)
    else recovery.start(resumePoint, 'same')
  }

  function recoverOnAndroid(): boolean {
    if (state.phase === 'failed') return true
    // The new player has failed, too.
    if (state.androidRecovery) {
      recovery.fail(state.androidRecovery)
      return true
    }
    if (getFallbackUrl(state)) {
      recovery.start(takeResumePoint(), 'oss')
      return true
    }
    const position = state.videoCurrent
    const canRetry = position > 0 && !isPlayingOssCopy(state) && !recovery.hasJustRecoveredAt(position)
    if (!canRetry && state.phase !== 'checkingReset') return false
    recovery.start(takeResumePoint(), 'same')
    return true
  }

  function switchToOssCopy(): boolean {
    const fallbackUrl = getFallbackUrl(state)
    if (!fallbackUrl) return false
    applyEvent(state, 'fallbackStarted')
    state.fallbackStartTime = state.videoCurrent
    state.playbackUrl = fallbackUrl
    return true
  }

  return {
    recovery,
    resetDetection,
    /** Returns false if there is nothing left to try. */
    continueAfterError: () => (isAndroid ? recoverOnAndroid() : switchToOssCopy()),
    /** Call this with the position of every progress event. If it returns false, ignore that position. */
    acceptPosition(position: number): boolean {
      if (state.androidRecovery) {
        recovery.checkPosition(position)
        return false
      }
      if (isAndroid) return resetDetection.acceptPosition(position)
      if (state.phase !== 'resumingFallback') return true
      const hasReturned = position >= state.fallbackStartTime!
      if (hasReturned) applyEvent(state, 'fallbackResumed')
      return hasReturned
    },
  }
}
