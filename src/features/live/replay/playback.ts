import { toast } from '@/platform/feedback'
import { createErrorHandling } from './errorHandling'
import { createMobileDataWarning } from './mobileDataWarning'
import { changePhase, isControlledByApp } from './playbackPhases'
import { isPlayingOssCopy } from './playbackUrls'
import { nativeReplayNumber, nativeReplaySeekSeconds, type PlayerEvent } from './playerEvents'
import type { Replay } from './state'

/**
 * Handles the events of a replay's player, and keeps the video playing after errors, as `playbackPhases.ts` explains.
 * `onEnd` runs at the end of the video. It doesn't run if a player reports an end while the app is replacing it.
 */
export function createPlayback(replay: Replay, onEnd: () => void) {
  const { state, getPlayer } = replay
  const mobileDataWarning = createMobileDataWarning(replay)
  const { recovery, resetDetection, acceptPosition, continueAfterError } = createErrorHandling(replay)

  const playerListeners = {
    progress(event: { currentTime: unknown; duration: unknown }) {
      const position = nativeReplayNumber(event.currentTime)
      const duration = nativeReplayNumber(event.duration)
      replay.recorder?.progress(position, duration)
      const isValid = position !== undefined && position >= 0 && duration !== undefined && duration > 0
      if (!isValid || state.isPageClosed || !acceptPosition(position)) return
      state.videoCurrent = position
      state.duration = Math.floor(duration)
      void mobileDataWarning.showIfNeeded()
    },
    play() {
      // During the preroll, the app has started the player itself.
      if (state.phase === 'preroll') return
      if (isControlledByApp(state)) {
        // The player or the system has started the video too early. The app starts it when the player is ready.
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
      if (!isControlledByApp(state)) state.isPlayRequested = false
    },
    waiting() {
      replay.recorder?.waiting()
    },
    seeked(event: PlayerEvent) {
      replay.recorder?.seekComplete(event)
      const position = nativeReplaySeekSeconds(event)
      if (!replay.isAndroid || position === undefined) return
      if (state.androidRecovery) recovery.checkSeek(position)
      else resetDetection.checkSeek(position)
    },
    ended() {
      if (isControlledByApp(state)) return
      state.isPlayRequested = false
      replay.recorder?.ended()
      onEnd()
    },
    error(event: PlayerEvent) {
      if (!state.playbackUrl || state.isPageClosed) return
      replay.recorder?.playerError(event, state.videoCurrent)
      const canContinue = continueAfterError()
      if (!canContinue) toast('视频播放失败，请稍后重试')
    },
  }

  return {
    playerListeners,
    mobileDataWarning,
    /**
     * The user seeks, which is only possible outside a recovery. Where earlier errors have happened no longer matters.
     */
    seek(seconds: number) {
      const wasPausedByCheck = resetDetection.expectSeek(seconds)
      recovery.forgetLatest()
      changePhase(state, 'fallbackResumed')
      getPlayer()?.seek(seconds)
      if (wasPausedByCheck) getPlayer()?.play()
    },
    /** The user retries after a recovery has failed. */
    async retry() {
      await replay.refreshUrls?.()
      // A second tap may have started the recovery meanwhile.
      if (state.phase === 'failed') recovery.start(state.androidRecovery!, 'same')
    },
    onPageShow() {
      state.isPageHidden = false
      replay.recorder?.show()
      // A new player may have become ready while the page was hidden. It takes over now.
      recovery.finishIfReady()
    },
    onPageHide() {
      state.isPageHidden = true
      replay.recorder?.hide()
      // During a recovery, the new player has to play on without sound until it has reached the old position.
      if (!state.androidRecovery) getPlayer()?.pause()
    },
    onPageClose() {
      state.isPageClosed = true
      resetDetection.stop()
      recovery.stopTimer()
      replay.recorder?.close()
      replay.recorder = undefined
      getPlayer()?.pause()
    },
  }
}
