import { acceptPositionAfterSwitch, switchToOssCopy } from './ossCopyFallback'
import { isPlayingOssCopy, getUnusedOssUrl } from './playbackUrls'
import { createRecovery } from './recovery'
import { createResetDetection } from './resetDetection'
import type { Replay, ResumePoint } from './state'

/**
 * Decides how a replay continues after an error of its player, or after a reset, which means that the player has jumped
 * to the start by itself. On Android, a new player continues, see `recovery.ts`. On other systems, the same player
 * continues with another URL, see `ossCopyFallback.ts`.
 */
export function createErrorHandling(replay: Replay) {
  const { state, isAndroid } = replay
  // Only Android needs these two. On other systems, nothing starts a check or a recovery.
  const recovery = createRecovery(replay)
  const resetDetection = createResetDetection(replay, recoverFromReset)

  function recoverFromReset(resumePoint: ResumePoint) {
    if (recovery.hasJustRecoveredAt(resumePoint.target)) {
      // The new player has jumped to the start as well, so the problem is the URL.
      recovery.tryOssCopyOrFail(resumePoint)
    } else {
      recovery.start(resumePoint, 'same')
    }
  }

  /** Starts or continues a recovery. Returns false if nothing can be done about the error. */
  function recoverOnAndroid(): boolean {
    // The page already shows that the recovery has failed, with a button to try again.
    if (state.phase === 'failed') return true
    if (state.androidRecovery) {
      // The error is one of the new player.
      recovery.tryOssCopyOrFail(state.androidRecovery)
      return true
    }
    if (getUnusedOssUrl(state)) {
      recovery.start(resetDetection.stopAndGetResumePoint(), 'oss')
      return true
    }
    // An error during the check for a reset shows that the player needs to be replaced, so the check can end early.
    const isCheckingReset = state.phase === 'checkingReset'
    if (!isCheckingReset && !canRetrySameUrl()) return false
    recovery.start(resetDetection.stopAndGetResumePoint(), 'same')
    return true
  }

  function canRetrySameUrl(): boolean {
    const position = state.videoCurrent
    const hasPlayed = position > 0
    return hasPlayed && !isPlayingOssCopy(state) && !recovery.hasJustRecoveredAt(position)
  }

  return {
    /** Call this after an error of the player. If it returns false, tell the user that the video can't be played. */
    continueAfterError: () => (isAndroid ? recoverOnAndroid() : switchToOssCopy(state)),

    /**
     * Call this with the position of every progress event. If it returns false, don't show or store that position,
     * because it is wrong or belongs to a player that hasn't taken over yet.
     */
    acceptPosition(position: number): boolean {
      if (!isAndroid) return acceptPositionAfterSwitch(state, position)
      if (!state.androidRecovery) return resetDetection.acceptPosition(position)
      recovery.onProgress(position)
      return false
    },

    /** Call this with the position of every "seeked" event. */
    onSeeked(position: number) {
      if (!isAndroid) return
      if (state.androidRecovery) recovery.onSeeked(position)
      else resetDetection.onSeeked(position)
    },

    /**
     * Call this before the user's seek, which must not count as a reset. Returns true if the video was only paused to
     * check for a reset. Then start it again after the seek.
     */
    expectSeek(position: number): boolean {
      recovery.forgetLatestAttempt()
      return resetDetection.expectSeek(position)
    },

    /** Call this when the user retries after a recovery has failed. A second call changes nothing. */
    retryRecovery() {
      if (state.phase === 'failed' && state.androidRecovery) recovery.start(state.androidRecovery, 'same')
    },

    /** Call this when the page is shown. A new player may have become ready while the page was hidden. */
    finishRecoveryIfReady: () => recovery.finishIfReady(),

    /** Call this when the page closes. */
    stop() {
      resetDetection.stop()
      recovery.stopTimer()
    },
  }
}
