import { toast } from '@/platform/feedback'
import { createErrorHandling } from './errorHandling'
import { createMobileDataWarning } from './mobileDataWarning'
import { changePhase, isPlayerControlledByApp } from './playbackPhases'
import { isPlayingOssCopy } from './playbackUrls'
import { parsePlayerNumber, getSeekPosition, type PlayerEvent } from './playerEvents'
import type { Replay } from './state'

/**
 * Handles the events of a replay's player, and keeps the video playing after errors, as `playbackPhases.ts` explains.
 * `onEnd` runs at the end of the video. It doesn't run if a player reports an end while the app is replacing it.
 */
export function createPlayback(replay: Replay, onEnd: () => void) {
  const { state, getPlayer } = replay
  const mobileDataWarning = createMobileDataWarning(replay)
  const errorHandling = createErrorHandling(replay)

  const playerListeners = {
    progress(event: { currentTime: unknown; duration: unknown }) {
      const position = parsePlayerNumber(event.currentTime)
      const duration = parsePlayerNumber(event.duration)
      replay.recorder?.progress(position, duration)
      const isValid = position !== undefined && position >= 0 && duration !== undefined && duration > 0
      if (!isValid || state.isPageClosed) return
      const isAccepted = errorHandling.acceptPosition(position)
      if (!isAccepted) return
      state.videoCurrent = position
      state.duration = Math.floor(duration)
      void mobileDataWarning.showIfNeeded()
    },
    play() {
      // During the preroll, the app has started the player itself.
      if (state.phase === 'preroll') return
      // The player or the system has started the video, but the app isn't ready for it. The app starts it later.
      if (isPlayerControlledByApp(state)) {
        getPlayer()?.pause()
        return
      }
      replay.recorder?.play()
      state.isPlayRequested = true
      // A player forgets the speed when it gets another URL.
      const hasSwitchedToOssCopy = state.fallbackStartTime !== undefined && isPlayingOssCopy(state)
      if (hasSwitchedToOssCopy) getPlayer()?.setRate(state.currentSpeed)
    },
    pause() {
      replay.recorder?.pause()
      if (!isPlayerControlledByApp(state)) state.isPlayRequested = false
    },
    waiting() {
      replay.recorder?.waiting()
    },
    seeked(event: PlayerEvent) {
      replay.recorder?.seekComplete(event)
      const position = getSeekPosition(event)
      if (position !== undefined) errorHandling.onSeeked(position)
    },
    ended() {
      if (isPlayerControlledByApp(state)) return
      state.isPlayRequested = false
      replay.recorder?.ended()
      onEnd()
    },
    error(event: PlayerEvent) {
      if (!state.playbackUrl || state.isPageClosed) return
      replay.recorder?.playerError(event, state.videoCurrent)
      const canContinue = errorHandling.continueAfterError()
      if (!canContinue) toast('视频播放失败，请稍后重试')
    },
  }

  return {
    playerListeners,
    mobileDataWarning,
    /** Moves the video for the user, who can't do that during a recovery. */
    seek(seconds: number) {
      const wasPausedByCheck = errorHandling.expectSeek(seconds)
      changePhase(state, 'userSeeked')
      // The player only reports the new position once it has loaded the video there. If that fails, the video has to
      // continue at the position that the user has chosen.
      state.videoCurrent = seconds
      getPlayer()?.seek(seconds)
      if (wasPausedByCheck) getPlayer()?.play()
    },
    /** Call this when the user retries after a recovery has failed. */
    async retry() {
      await replay.refreshUrls?.()
      errorHandling.retryRecovery()
    },
    onPageShow() {
      state.isPageHidden = false
      replay.recorder?.show()
      errorHandling.finishRecoveryIfReady()
    },
    onPageHide() {
      state.isPageHidden = true
      replay.recorder?.hide()
      // During a recovery, the new player has to continue without sound until it has reached the old position.
      if (!state.androidRecovery) getPlayer()?.pause()
    },
    onPageClose() {
      state.isPageClosed = true
      errorHandling.stop()
      replay.recorder?.close()
      replay.recorder = undefined
      getPlayer()?.pause()
    },
  }
}
