import { toast } from '@/platform/feedback'
import { getNetworkType } from '@/platform/network'
import { createRecovery, type RecoverySource } from './recovery'
import { createResetDetection } from './resetDetection'
import { getFallbackUrl, isPlayingOssCopy, type Replay } from './state'
import { nativeReplayNumber, nativeReplaySeekSeconds, type PlayerEvent } from './values'

/**
 * Handles the events of a replay's player, and keeps it playing after errors. `onEnd` runs at the end of the video, but not
 * when a player reports an end because of an error.
 *
 * After an error on Android, a new player continues (see `createRecovery`). On other systems, the same player continues
 * with the copy in the object store.
 */
export function createPlayback(replay: Replay, onEnd: () => void) {
  const { state, getPlayer, isAndroid } = replay
  const recovery = createRecovery(replay)
  const resetDetection = createResetDetection(replay, (reset) => {
    resetDetection.clear()
    if (recovery.hasJustRecoveredAt(reset.target)) recovery.fail(reset)
    else recovery.start(reset, 'same')
  })
  /** The player plays or pauses because of an error, and not because the user wants it. */
  const isInterrupted = () => Boolean(state.androidRecovery || resetDetection.getPendingReset())
  /** Not on Android: the player has switched to the copy, and hasn't reached the position of the error yet. */
  let resumingFallback = false
  let warnsAboutMobileData = true

  async function checkNetwork() {
    const type = await getNetworkType().catch(() => 'wifi')
    if (type === 'wifi' || !warnsAboutMobileData || state.androidRecovery || state.unloaded) return
    if (!state.networkModal) replay.recorder?.appPlaybackIntent('shown')
    state.networkModal = true
    getPlayer()?.pause()
  }

  function startRecovery(
    source: RecoverySource,
    resumePoint = { target: state.videoCurrent, resume: resetDetection.shouldResume() },
  ) {
    resetDetection.clear()
    recovery.start(resumePoint, source)
  }

  /** Returns false if there is nothing left to try. */
  function recoverOnAndroid(): boolean {
    const { androidRecovery, videoCurrent } = state
    if (androidRecovery) {
      if (!androidRecovery.failed) recovery.fail()
      return true
    }
    if (getFallbackUrl(state)) {
      startRecovery('oss')
      return true
    }
    const pendingReset = resetDetection.getPendingReset()
    if (pendingReset) {
      startRecovery('same', pendingReset)
      return true
    }
    const canRetry = videoCurrent > 0 && !isPlayingOssCopy(state) && !recovery.hasJustRecoveredAt(videoCurrent)
    if (canRetry) startRecovery('same')
    return canRetry
  }

  /** Returns false if there is no copy, or if it is already playing. */
  function switchToOssCopy(): boolean {
    const fallbackUrl = getFallbackUrl(state)
    if (!fallbackUrl) return false
    resumingFallback = true
    state.fallbackStartTime = state.videoCurrent
    state.playbackUrl = fallbackUrl
    return true
  }

  const playerListeners = {
    progress(event: { currentTime: unknown; duration: unknown }) {
      const position = nativeReplayNumber(event.currentTime)
      const duration = nativeReplayNumber(event.duration)
      replay.recorder?.progress(position, duration)
      if (position === undefined || position < 0 || !duration || duration < 0 || state.unloaded) return
      if (state.androidRecovery) {
        recovery.checkPosition(position)
        return
      }
      if (isAndroid && resetDetection.checkPosition(position)) return
      if (resumingFallback && position < state.fallbackStartTime!) return
      resumingFallback = false
      state.videoCurrent = position
      state.duration = Math.floor(duration)
      if (warnsAboutMobileData) void checkNetwork()
    },
    play() {
      if (state.androidRecovery?.preroll) return
      if (isInterrupted()) {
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
      if (!isInterrupted()) state.playRequested = false
    },
    waiting() {
      replay.recorder?.waiting()
    },
    seeked(event: PlayerEvent) {
      replay.recorder?.seekComplete(event)
      const position = nativeReplaySeekSeconds(event)
      if (!isAndroid || position === undefined) return
      if (state.androidRecovery) recovery.checkSeek(position)
      else resetDetection.checkSeek(position)
    },
    ended() {
      if (isInterrupted()) return
      state.playRequested = false
      replay.recorder?.ended()
      onEnd()
    },
    error(event: PlayerEvent) {
      if (!state.playbackUrl || state.unloaded) return
      replay.recorder?.playerError(event, state.videoCurrent)
      const canContinue = isAndroid ? recoverOnAndroid() : switchToOssCopy()
      if (!canContinue) toast('视频播放失败，请稍后重试')
    },
  }

  return {
    playerListeners,
    /** The user seeks. From now on, older errors don't matter. */
    seek(seconds: number) {
      const shouldResume = resetDetection.getPendingReset()?.resume
      resetDetection.clear(seconds)
      recovery.forgetLatest()
      resumingFallback = false
      getPlayer()?.seek(seconds)
      if (shouldResume) getPlayer()?.play()
    },
    /** The user retries after a recovery has failed. */
    async retry() {
      if (replay.refreshUrls) await replay.refreshUrls()
      if (state.androidRecovery?.failed) startRecovery('same', state.androidRecovery)
    },
    /** Closes the warning about mobile data. If the user cancels, it appears again as soon as the video plays. */
    closeNetworkModal(shouldPlay: boolean) {
      state.networkModal = false
      replay.recorder?.appPlaybackIntent(shouldPlay ? 'confirmed' : 'cancelled')
      if (state.androidRecovery) state.androidRecovery.resume = shouldPlay
      if (shouldPlay) {
        warnsAboutMobileData = false
        if (!state.androidRecovery) getPlayer()?.play()
      } else {
        state.playRequested = false
        getPlayer()?.pause()
      }
    },
    show() {
      state.hidden = false
      replay.recorder?.show()
      recovery.finish()
    },
    hide() {
      state.hidden = true
      replay.recorder?.hide()
      if (!state.androidRecovery) getPlayer()?.pause()
    },
    unload() {
      state.unloaded = true
      resetDetection.clear()
      recovery.stopTimer()
      replay.recorder?.close()
      replay.recorder = undefined
      getPlayer()?.pause()
    },
  }
}
