import { toast } from '@/platform/feedback'
import { networkType } from '@/platform/network'
import { createRecovery, type RecoveryKind } from './recovery'
import { createResetHold } from './resetHold'
import { fallbackOf, playsCopy, type Replay } from './state'
import { nativeReplayNumber, nativeReplaySeekSeconds, type PlayerEvent } from './values'

/** Makes sense of what the player reports, and keeps it playing through faults. `ended` hears of a real end only. */
export function createPlayback(replay: Replay, ended: () => void) {
  const { state, player, android } = replay
  const recovery = createRecovery(replay)
  const reset = createResetHold(replay, (held) => {
    reset.clear()
    if (recovery.isRecent(held.target)) recovery.fail(held)
    else recovery.start(held, 'same')
  })
  const isInterrupted = () => Boolean(state.androidRecovery || reset.held())
  /** Off Android the same player switches to the copy; its progress counts again from where the first address broke. */
  let resumingFallback = false
  let asksAboutData = true

  async function checkNetwork() {
    const type = await networkType().catch(() => 'wifi')
    if (type === 'wifi' || !asksAboutData || state.androidRecovery || state.unloaded) return
    if (!state.networkModal) replay.recorder?.appPlaybackIntent('shown')
    state.networkModal = true
    player()?.pause()
  }

  function recover(kind: RecoveryKind, place = { target: state.videoCurrent, resume: reset.wantsPlayback() }) {
    reset.clear()
    recovery.start(place, kind)
  }

  /** Both answer whether there was something left to try. */
  function recoverFromError(): boolean {
    const { androidRecovery, videoCurrent } = state
    if (androidRecovery?.failed) return true
    if (androidRecovery) recovery.fail()
    else if (fallbackOf(state)) recover('oss')
    else if (reset.held()) recover('same', reset.held())
    else if (videoCurrent > 0 && !playsCopy(state) && !recovery.isRecent(videoCurrent)) recover('same')
    else return false
    return true
  }
  function switchToCopy(): boolean {
    const copy = fallbackOf(state)
    if (!copy) return false
    resumingFallback = true
    state.fallbackStartTime = state.videoCurrent
    state.playbackUrl = copy
    return true
  }

  /** For the player's events. */
  const heard = {
    progress(at: { currentTime: unknown; duration: unknown }) {
      const time = nativeReplayNumber(at.currentTime)
      const duration = nativeReplayNumber(at.duration)
      replay.recorder?.progress(time, duration)
      if (time === undefined || time < 0 || !duration || duration < 0 || state.unloaded) return
      if (state.androidRecovery) return recovery.heardProgress(time)
      if (android && reset.holdsBack(time)) return
      if (resumingFallback && time < state.fallbackStartTime!) return
      resumingFallback = false
      state.videoCurrent = time
      state.duration = Math.floor(duration)
      if (asksAboutData) void checkNetwork()
    },
    play() {
      if (state.androidRecovery?.preroll) return
      if (isInterrupted()) return player()?.pause()
      replay.recorder?.play()
      state.playRequested = true
      if (state.fallbackStartTime !== undefined && playsCopy(state)) player()?.setRate(state.currentSpeed)
    },
    pause() {
      replay.recorder?.pause()
      if (!isInterrupted()) state.playRequested = false
    },
    waiting: () => replay.recorder?.waiting(),
    seeked(event: PlayerEvent) {
      replay.recorder?.seekComplete(event)
      const position = nativeReplaySeekSeconds(event)
      if (!android || position === undefined) return
      if (state.androidRecovery) recovery.heardSeek(position)
      else reset.heardSeek(position)
    },
    ended() {
      if (isInterrupted()) return
      state.playRequested = false
      replay.recorder?.ended()
      ended()
    },
    error(event: PlayerEvent) {
      if (!state.playbackUrl || state.unloaded) return
      replay.recorder?.playerError(event, state.videoCurrent)
      if (!(android ? recoverFromError() : switchToCopy())) toast('视频播放失败，请稍后重试')
    },
  }

  return {
    heard,
    /** The member's own wish, which no rule about faults may undo. */
    seek(seconds: number) {
      const resume = reset.held()?.resume
      reset.clear(seconds)
      recovery.forgetLast()
      resumingFallback = false
      player()?.seek(seconds)
      if (resume) player()?.play()
    },
    async retry() {
      if (replay.renew) await replay.renew()
      if (state.androidRecovery?.failed) recover('same', state.androidRecovery)
    },
    /** After a "no" the question comes again with the next playing. */
    answerAboutData(agreed: boolean) {
      state.networkModal = false
      replay.recorder?.appPlaybackIntent(agreed ? 'confirmed' : 'cancelled')
      if (state.androidRecovery) state.androidRecovery.resume = agreed
      if (agreed) {
        asksAboutData = false
        if (!state.androidRecovery) player()?.play()
      } else {
        state.playRequested = false
        player()?.pause()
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
      if (!state.androidRecovery) player()?.pause()
    },
    unload() {
      state.unloaded = true
      reset.clear()
      recovery.stopTimer()
      replay.recorder?.close()
      replay.recorder = undefined
      player()?.pause()
    },
  }
}
