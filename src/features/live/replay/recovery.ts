import { nextTick } from 'vue'
import { fallbackOf, FIRST_PLAYER, isNear, type Recovery, type Replay } from './state'

const PREROLL_AFTER_MS = 1200
const PATIENCE_MS = 12_000
const RECENT_MS = 15_000

export type RecoveryKind = 'oss' | 'same'
type Place = Pick<Recovery, 'target' | 'resume'>

/** Android's player can't be trusted after a fault: a new one takes over, and is unveiled once it stands at the place. */
export function createRecovery(replay: Replay) {
  const { state, player } = replay
  let generation = 0
  let timer: ReturnType<typeof setTimeout> | undefined
  let last: { url: string; target: number; at: number } | undefined
  const stopTimer = () => clearTimeout(timer)

  /** On the present address, or on the copy in the object store. */
  function start({ target, resume }: Place, kind: RecoveryKind) {
    if (state.unloaded) return
    const url = kind === 'oss' ? fallbackOf(state)! : state.playbackUrl
    stopTimer()
    player()?.pause()
    last = { url, target, at: Date.now() }
    state.androidRecovery = { target, resume }
    state.fallbackStartTime = target
    state.isFullscreen = false
    state.videoId = `${FIRST_PLAYER}-${++generation}`
    state.playbackUrl = url
    replay.recorder?.startRecovery(target, url, kind)

    const mine = state.androidRecovery
    void nextTick(() => {
      if (state.unloaded || state.androidRecovery !== mine || mine.failed || mine.ready) return
      if (target > 0) timer = setTimeout(preroll, PREROLL_AFTER_MS, mine)
      else {
        mine.ready = true
        finish()
      }
    })
  }

  function preroll(recovery: Recovery) {
    timer = setTimeout(fail, PATIENCE_MS)
    player()?.seek(recovery.target)
    if (recovery.ready) return
    recovery.preroll = true
    replay.recorder?.recoveryPreroll()
    player()?.play()
  }

  function confirm(recovery: Recovery, position: number, method: 'native_seek' | 'position') {
    recovery.ready = true
    replay.recorder?.recoverySeekAccepted(position, method)
    finish()
  }

  /** Unveils a player that is ready. On a hidden page it waits, and this is called again. */
  function finish() {
    const recovery = state.androidRecovery
    const handle = player()
    if (!recovery?.ready || recovery.failed) return
    stopTimer()
    if (!handle) return
    const rolling = recovery.preroll
    const wanted = recovery.resume && !state.networkModal
    if (rolling && (state.hidden || !wanted)) handle.pause()
    recovery.preroll = false
    if (state.hidden) return
    state.playRequested = wanted
    state.androidRecovery = undefined
    handle.setRate(state.currentSpeed)
    if (wanted && rolling) replay.recorder?.play()
    else if (wanted) handle.play()
  }

  /** Gives up on this address, for the running recovery or at a place where one has just been in vain. */
  function fail(place: Place | undefined = state.androidRecovery) {
    if (!place) return
    stopTimer()
    player()?.pause()
    replay.recorder?.recoveryFailed()
    if (fallbackOf(state)) start(place, 'oss')
    else state.androidRecovery = { target: place.target, resume: place.resume, failed: true }
  }

  /** The running recovery, if it still waits for a sign and this position is one. */
  function waitingFor(position: number) {
    const recovery = state.androidRecovery
    const waits = recovery && !recovery.ready && !recovery.failed
    return waits && position > 0 && isNear(position, recovery.target) ? recovery : undefined
  }

  return {
    start,
    finish,
    fail,
    stopTimer,
    heardProgress(time: number) {
      const recovery = waitingFor(time)
      if (!recovery?.preroll) return
      if (recovery.seekPosition !== undefined) confirm(recovery, recovery.seekPosition, 'native_seek')
      else if (time > (recovery.lastPosition ?? Infinity)) confirm(recovery, time, 'position')
      else recovery.lastPosition = time
    },
    heardSeek(position: number) {
      const recovery = waitingFor(position)
      if (recovery?.preroll) recovery.seekPosition = position
      else if (recovery) confirm(recovery, position, 'native_seek')
    },
    /** Another try at the same place would only go round in a circle. */
    isRecent: (position: number) =>
      last?.url === state.playbackUrl && Date.now() - last.at < RECENT_MS && isNear(last.target, position),
    forgetLast() {
      last = undefined
    },
  }
}
