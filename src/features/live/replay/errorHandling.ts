import { changePhase } from './playbackPhases'
import { isPlayingOssCopy, resolveFallbackPlaybackUrl } from './playbackUrls'
import { createRecovery } from './recovery'
import { createResetDetection } from './resetDetection'
import type { Replay, ResumePoint } from './state'

/**
 * Decides how a replay continues after an error of its player, or after a reset, which means that the player has jumped
 * to the start by itself. On Android, a new player continues. On other systems, the same player continues with the copy
 * in the object store.
 */
export function createErrorHandling(replay: Replay) {
  const { state, isAndroid } = replay
  const recovery = createRecovery(replay)
  const resetDetection = createResetDetection(replay, recoverFromReset)

  /** Ends the check for a reset, if one is running. Returns where the recovery has to continue. */
  function endResetCheck(): ResumePoint {
    const resumePoint = { target: state.videoCurrent, resume: resetDetection.shouldResume() }
    resetDetection.stop()
    return resumePoint
  }

  function recoverFromReset() {
    const resumePoint = endResetCheck()
    // If a new player has jumped to the start as well, the problem is the URL.
    if (recovery.hasJustRecoveredAt(resumePoint.target)) recovery.tryOssCopyOrFail(resumePoint)
    else recovery.start(resumePoint, 'same')
  }

  /** Returns false if it can't do anything about the error. */
  function recoverOnAndroid(): boolean {
    // The page already shows that the recovery has failed, with a button to try again.
    if (state.phase === 'failed') return true
    if (state.androidRecovery) {
      // The error is one of the new player.
      recovery.tryOssCopyOrFail(state.androidRecovery)
      return true
    }
    if (resolveFallbackPlaybackUrl(state)) {
      recovery.start(endResetCheck(), 'oss')
      return true
    }
    // An error during the check for a reset shows that the player needs to be replaced, so the check can end early.
    const isCheckingReset = state.phase === 'checkingReset'
    if (!isCheckingReset && !canRetrySameUrl()) return false
    recovery.start(endResetCheck(), 'same')
    return true
  }

  function canRetrySameUrl(): boolean {
    const position = state.videoCurrent
    const hasPlayed = position > 0
    return hasPlayed && !isPlayingOssCopy(state) && !recovery.hasJustRecoveredAt(position)
  }

  /** Returns false if there is no copy, or if it is the copy that has failed. */
  function switchToOssCopy(): boolean {
    const ossUrl = resolveFallbackPlaybackUrl(state)
    if (!ossUrl) return false
    changePhase(state, 'fallbackStarted')
    state.fallbackStartTime = state.videoCurrent
    state.playbackUrl = ossUrl
    return true
  }

  /** After the switch, the copy first reports positions at its start. They don't count. */
  function hasOssCopyCaughtUp(position: number): boolean {
    if (state.phase !== 'resumingFallback') return true
    const hasCaughtUp = position >= state.fallbackStartTime!
    if (hasCaughtUp) changePhase(state, 'fallbackResumed')
    return hasCaughtUp
  }

  return {
    recovery,
    resetDetection,

    /** Call this after an error of the player. If it returns false, tell the user that the video can't be played. */
    continueAfterError: () => (isAndroid ? recoverOnAndroid() : switchToOssCopy()),

    /**
     * Call this with the position of every progress event. If it returns false, don't show or store that position,
     * because it is wrong or belongs to a player that hasn't taken over yet.
     */
    acceptPosition(position: number): boolean {
      if (!isAndroid) return hasOssCopyCaughtUp(position)
      if (!state.androidRecovery) return resetDetection.acceptPosition(position)
      recovery.checkPosition(position)
      return false
    },
  }
}
