import { toast } from '@/platform/feedback'
import { createMobileDataWarning } from './mobileDataWarning'
import { applyEvent, isControlledByApp } from './playbackPhases'
import { createErrorHandling } from './errorHandling'
import { isPlayingOssCopy, type Replay } from './state'
import { nativeReplayNumber, nativeReplaySeekSeconds, type PlayerEvent } from './values'

/**
 * Handles the events of a replay's player, and keeps it playing after errors. `playbackPhases.ts` explains how. `onEnd` runs
 * at the end of the video, but not when a player reports an end because of an error.
 */
export function createPlayback(replay: Replay, onEnd: () => void) {
  const { state, getPlayer } = replay
  const mobileDataWarning = createMobileDataWarning(replay)
  const errorHandling = createErrorHandling(replay)
  const { recovery, resetDetection } = errorHandling

  const playerListeners = {
    progress(event: { currentTime: unknown; duration: unknown }) {
      const position = nativeReplayNumber(event.currentTime)
      const duration = nativeReplayNumber(event.duration)
      replay.recorder?.progress(position, duration)
      const isValid = position !== undefined && position >= 0 && duration !== undefined && duration > 0
      if (!isValid || state.unloaded || !errorHandling.acceptPosition(position)) return
      state.videoCurrent = position
      state.duration = Math.floor(duration)
      void mobileDataWarning.check()
    },
    play() {
      // During the preroll, the app has started the player itself.
      if (state.phase === 'preroll') return
      if (isControlledByApp(state)) {
        getPlayer()?.pause()
        return
      }
      replay.recorder?.play()
      state.playRequested = true
      // The new source has reset the speed.
      if (state.fallbackStartTime !== undefined && isPlayingOssCopy(state)) getPlayer()?.setRate(state.currentSpeed)
    },
    pause() {
      replay.recorder?.pause()
      if (!isControlledByApp(state)) state.playRequested = false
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
      state.playRequested = false
      replay.recorder?.ended()
      onEnd()
    },
    error(event: PlayerEvent) {
      if (!state.playbackUrl || state.unloaded) return
      replay.recorder?.playerError(event, state.videoCurrent)
      const canContinue = errorHandling.continueAfterError()
      if (!canContinue) toast('视频播放失败，请稍后重试')
    },
  }

  return {
    playerListeners,
    mobileDataWarning,
    /** The user seeks. Then it doesn't matter any more where earlier errors have happened. */
    seek(seconds: number) {
      const wasPausedByApp = state.phase === 'checkingReset' && resetDetection.shouldResume()
      resetDetection.expectSeek(seconds)
      recovery.forgetLatest()
      applyEvent(state, 'fallbackResumed')
      getPlayer()?.seek(seconds)
      if (wasPausedByApp) getPlayer()?.play()
    },
    /** The user retries after a recovery has failed. */
    async retry() {
      if (replay.refreshUrls) await replay.refreshUrls()
      if (state.phase === 'failed') recovery.start(state.androidRecovery!, 'same')
    },
    show() {
      state.hidden = false
      replay.recorder?.show()
      // A new player may have become ready while the page was hidden. It takes over now.
      recovery.finish()
    },
    hide() {
      state.hidden = true
      replay.recorder?.hide()
      if (!state.androidRecovery) getPlayer()?.pause()
    },
    unload() {
      state.unloaded = true
      resetDetection.stop()
      recovery.stopTimer()
      replay.recorder?.close()
      replay.recorder = undefined
      getPlayer()?.pause()
    },
  }
}
