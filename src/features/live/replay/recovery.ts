import { nextTick } from 'vue'
import { FIRST_VIDEO_ID, getFallbackUrl, isNear, type Recovery, type Replay } from './state'

/** Gives the new player time to load before the preroll. */
const PREROLL_DELAY_MS = 1200
const CONFIRM_TIMEOUT_MS = 12_000
const MAX_RECENT_MS = 15_000

/** `same`: the new player gets the current URL. `oss`: it gets the copy in the object store. */
export type RecoverySource = 'oss' | 'same'
type ResumePoint = Pick<Recovery, 'target' | 'resume'>

/**
 * Recovers from an error of Android's player. That player is unreliable after an error, so a new one replaces it.
 *
 * 1. `start` creates the new player. The page covers it until the recovery has finished.
 * 2. The preroll: the new player is sent to the position of the error and plays there without sound.
 * 3. Progress or "seeked" events near that position confirm that it has arrived. Without them, the recovery fails.
 * 4. `finish` removes the cover. If the page is hidden, that waits until the page calls `finish` again.
 */
export function createRecovery(replay: Replay) {
  const { state, getPlayer } = replay
  let recoveryCount = 0
  let latestRecovery: { url: string; target: number; startedAt: number } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopTimer = () => clearTimeout(timer)

  function start({ target, resume }: ResumePoint, source: RecoverySource) {
    if (state.unloaded) return
    const url = source === 'oss' ? getFallbackUrl(state)! : state.playbackUrl
    stopTimer()
    getPlayer()?.pause()
    latestRecovery = { url, target, startedAt: Date.now() }
    state.androidRecovery = { target, resume }
    state.fallbackStartTime = target
    state.isFullscreen = false
    state.videoId = `${FIRST_VIDEO_ID}-${++recoveryCount}`
    state.playbackUrl = url
    replay.recorder?.startRecovery(target, url, source)

    const recovery = state.androidRecovery
    void nextTick(() => {
      if (state.unloaded || state.androidRecovery !== recovery || recovery.failed || recovery.ready) return
      if (target > 0) {
        timer = setTimeout(startPreroll, PREROLL_DELAY_MS, recovery)
      } else {
        recovery.ready = true
        finish()
      }
    })
  }

  function startPreroll(recovery: Recovery) {
    timer = setTimeout(fail, CONFIRM_TIMEOUT_MS)
    getPlayer()?.seek(recovery.target)
    if (recovery.ready) return
    recovery.preroll = true
    replay.recorder?.recoveryPreroll()
    getPlayer()?.play()
  }

  /** Returns the running recovery if this position can confirm it. */
  function findConfirmable(position: number): Recovery | undefined {
    const recovery = state.androidRecovery
    if (!recovery || recovery.ready || recovery.failed) return undefined
    return position > 0 && isNear(position, recovery.target) ? recovery : undefined
  }

  function confirm(recovery: Recovery, position: number, method: 'native_seek' | 'position') {
    recovery.ready = true
    replay.recorder?.recoverySeekAccepted(position, method)
    finish()
  }

  function finish() {
    const recovery = state.androidRecovery
    const player = getPlayer()
    if (!recovery?.ready || recovery.failed) return
    stopTimer()
    if (!player) return
    const isPlaying = recovery.preroll
    const shouldPlay = recovery.resume && !state.networkModal
    if (isPlaying && (state.hidden || !shouldPlay)) player.pause()
    recovery.preroll = false
    if (state.hidden) return

    state.playRequested = shouldPlay
    state.androidRecovery = undefined
    player.setRate(state.currentSpeed)
    if (!shouldPlay) return
    if (isPlaying) replay.recorder?.play()
    else player.play()
  }

  /**
   * Gives up on the current URL, and continues with the copy in the object store if there is one. Without a running
   * recovery, pass the point at which an earlier one didn't help.
   */
  function fail(resumePoint: ResumePoint | undefined = state.androidRecovery) {
    if (!resumePoint) return
    stopTimer()
    getPlayer()?.pause()
    replay.recorder?.recoveryFailed()
    if (getFallbackUrl(state)) start(resumePoint, 'oss')
    else state.androidRecovery = { target: resumePoint.target, resume: resumePoint.resume, failed: true }
  }

  return {
    start,
    finish,
    fail,
    stopTimer,
    /** Call this with the position of every progress event during a recovery. */
    checkPosition(position: number) {
      const recovery = findConfirmable(position)
      if (!recovery?.preroll) return
      const { seekPosition, lastPosition } = recovery
      if (seekPosition !== undefined) confirm(recovery, seekPosition, 'native_seek')
      else if (lastPosition !== undefined && position > lastPosition) confirm(recovery, position, 'position')
      else recovery.lastPosition = position
    },
    /** Call this with the position of every "seeked" event during a recovery. */
    checkSeek(position: number) {
      const recovery = findConfirmable(position)
      if (!recovery) return
      if (recovery.preroll) recovery.seekPosition = position
      else confirm(recovery, position, 'native_seek')
    },
    /** Whether the current URL has just been recovered at this position. Then another attempt would fail like that one. */
    hasJustRecoveredAt(position: number): boolean {
      if (latestRecovery?.url !== state.playbackUrl) return false
      return Date.now() - latestRecovery.startedAt < MAX_RECENT_MS && isNear(latestRecovery.target, position)
    },
    forgetLatest() {
      latestRecovery = undefined
    },
  }
}
