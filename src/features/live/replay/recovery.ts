import { nextTick } from 'vue'
import { applyEvent } from './playbackPhases'
import { FIRST_VIDEO_ID, getFallbackUrl, isNear, type Replay, type ResumePoint } from './state'

/** Gives the new player time to load before the preroll. */
const PREROLL_DELAY_MS = 1200
/** How long the new player may take to reach the old position. */
const CONFIRM_TIMEOUT_MS = 12_000
/** If the same error comes back within this time, the recovery hasn't helped. */
const MAX_RECENT_MS = 15_000

/** `same`: the new player gets the current URL. `oss`: it gets the URL of the copy in the object store. */
type RecoverySource = 'oss' | 'same'

/**
 * Replaces Android's player by a new one after an error, because the old player is unreliable from then on. The page covers and
 * mutes the new player until the recovery has finished.
 *
 * 1. `start` creates the new player, which loads (phase `loadingPlayer`).
 * 2. The new player is sent to the position of the error, and plays there without sound (phase `preroll`).
 * 3. Progress or "seeked" events near that position confirm that the player has arrived (phase `ready`). Without them, the
 *    recovery fails.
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
    applyEvent(state, 'recoveryStarted')
    state.androidRecovery = { target, resume }
    state.fallbackStartTime = target
    state.isFullscreen = false
    state.videoId = `${FIRST_VIDEO_ID}-${++recoveryCount}`
    state.playbackUrl = url
    replay.recorder?.startRecovery(target, url, source)

    if (target > 0) timer = setTimeout(startPreroll, PREROLL_DELAY_MS)
    // A new player is at the start anyway. It can take over as soon as it is rendered.
    else void nextTick(takeOver)
  }

  function startPreroll() {
    const recovery = state.androidRecovery!
    timer = setTimeout(() => fail(recovery), CONFIRM_TIMEOUT_MS)
    applyEvent(state, 'prerollStarted')
    getPlayer()?.seek(recovery.target)
    replay.recorder?.recoveryPreroll()
    getPlayer()?.play()
  }

  function confirm(position: number, method: 'native_seek' | 'position') {
    replay.recorder?.recoverySeekAccepted(position, method)
    takeOver()
  }

  /** Ends the recovery, because the new player is at the old position. */
  function takeOver() {
    const isPlaying = state.phase === 'preroll'
    stopTimer()
    applyEvent(state, 'positionReached')
    finish({ isPlaying })
  }

  /**
   * Does nothing unless the new player is ready. With `isPlaying`, the new player is still playing from the preroll. Otherwise it is
   * paused.
   */
  function finish({ isPlaying = false } = {}) {
    const recovery = state.androidRecovery
    const player = getPlayer()
    if (state.phase !== 'ready' || state.unloaded || !recovery || !player) return
    const shouldPlay = recovery.resume && !state.networkModal
    if (isPlaying && (state.hidden || !shouldPlay)) player.pause()
    if (state.hidden) return

    applyEvent(state, 'recoveryFinished')
    state.androidRecovery = undefined
    state.playRequested = shouldPlay
    player.setRate(state.currentSpeed)
    if (!shouldPlay) return
    if (isPlaying) replay.recorder?.play()
    else player.play()
  }

  /** Gives up on the current URL, and continues with the copy in the object store if there is one. */
  function fail({ target, resume }: ResumePoint) {
    stopTimer()
    getPlayer()?.pause()
    replay.recorder?.recoveryFailed()
    if (getFallbackUrl(state)) {
      start({ target, resume }, 'oss')
      return
    }
    applyEvent(state, 'recoveryFailed')
    state.androidRecovery = { target, resume }
  }

  return {
    start,
    finish,
    fail,
    stopTimer,
    /** Call this with the position of every progress event during a recovery. */
    checkPosition(position: number) {
      const recovery = state.androidRecovery
      if (state.phase !== 'preroll' || !recovery || !isAtTarget(position, recovery)) return
      const { seekPosition, lastPosition } = recovery
      const hasAdvanced = lastPosition !== undefined && position > lastPosition
      if (seekPosition !== undefined) confirm(seekPosition, 'native_seek')
      else if (hasAdvanced) confirm(position, 'position')
      else recovery.lastPosition = position
    },
    /** Call this with the position of every "seeked" event during a recovery. */
    checkSeek(position: number) {
      const recovery = state.androidRecovery
      if (!recovery || !isAtTarget(position, recovery)) return
      // During the preroll, the next progress event has to confirm that the player really plays there.
      if (state.phase === 'preroll') recovery.seekPosition = position
      if (state.phase === 'loadingPlayer') confirm(position, 'native_seek')
    },
    /** Whether a recovery has just started at this position with the current URL. Another one would not help either. */
    hasJustRecoveredAt(position: number): boolean {
      if (latestRecovery?.url !== state.playbackUrl) return false
      return Date.now() - latestRecovery.startedAt < MAX_RECENT_MS && isNear(latestRecovery.target, position)
    },
    forgetLatest() {
      latestRecovery = undefined
    },
  }
}

const isAtTarget = (position: number, { target }: ResumePoint) => position > 0 && isNear(position, target)
