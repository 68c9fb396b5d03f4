import { nextTick } from 'vue'
import { changePhase } from './playbackPhases'
import { getUnusedOssUrl } from './playbackUrls'
import { isNear } from './positions'
import { FIRST_VIDEO_ID, type RecoverySource, type Replay, type ResumePoint } from './state'

/** Gives the new player time to load before the preroll. */
const PREROLL_DELAY_MS = 1200

/** How long the preroll may take to show that the new player is at the old position. */
const CONFIRM_TIMEOUT_MS = 12_000

/**
 * If the same error occurs again within this time after the start of a recovery, the recovery hasn't helped. The
 * recovery itself takes up to 13.2 of these 15 seconds.
 */
const REPEATED_ERROR_WINDOW_MS = 15_000

/**
 * Replaces Android's player with a new one after an error, because the old player is unreliable from then on. The page
 * covers and mutes the new player until the recovery has finished.
 *
 * 1. `start` creates the new player, which loads (phase `loadingPlayer`). If it reports that it is at the old position
 *    already, step 2 is skipped.
 * 2. The preroll: the new player is sent to the old position, and plays there without sound (phase `preroll`). Progress
 *    near that position confirms that the player has arrived. If there is none, the recovery fails.
 * 3. The new player is `ready`. `finishIfReady` ends the recovery, and the page removes the cover. If the page is
 *    hidden, that waits until the page is shown and `finishIfReady` is called again.
 */
export function createRecovery(replay: Replay) {
  const { state, getPlayer } = replay
  let attemptCount = 0
  let latestAttempt: { url: string; target: number; startedAt: number } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopTimer = () => clearTimeout(timer)

  function start({ target, resume }: ResumePoint, source: RecoverySource) {
    const url = source === 'oss' ? getUnusedOssUrl(state) : state.playbackUrl
    if (!url || state.isPageClosed) return
    stopTimer()
    getPlayer()?.pause()
    latestAttempt = { url, target, startedAt: Date.now() }
    changePhase(state, 'recoveryStarted')
    state.androidRecovery = { target, resume }
    state.fallbackStartTime = target
    state.playbackUrl = url
    // During a recovery, the button that leaves the full screen is hidden.
    state.isFullscreen = false
    // The page creates a new player for each new id.
    attemptCount++
    state.videoId = `${FIRST_VIDEO_ID}-${attemptCount}`
    replay.recorder?.startRecovery(target, url, source)

    if (target > 0) timer = setTimeout(startPreroll, PREROLL_DELAY_MS)
    // A new player is at the start anyway. It is ready as soon as it is rendered.
    else void nextTick(onPositionReached)
  }

  function startPreroll() {
    const recovery = state.androidRecovery!
    changePhase(state, 'prerollStarted')
    timer = setTimeout(() => tryOssCopyOrFail(recovery), CONFIRM_TIMEOUT_MS)
    getPlayer()?.seek(recovery.target)
    replay.recorder?.recoveryPreroll()
    getPlayer()?.play()
  }

  /** Handles that the new player is at the old position. `method` says which event has shown this. */
  function confirmPosition(position: number, method: 'native_seek' | 'position') {
    replay.recorder?.recoverySeekAccepted(position, method)
    onPositionReached()
  }

  function onPositionReached() {
    const isPlaying = state.phase === 'preroll'
    stopTimer()
    changePhase(state, 'positionReached')
    finishIfReady({ isPlaying })
  }

  /**
   * Ends the recovery if the new player is ready. `isPlaying` says whether it is still playing from the preroll, or
   * paused.
   */
  function finishIfReady({ isPlaying = false } = {}) {
    if (state.phase !== 'ready' || state.isPageClosed) return
    const recovery = state.androidRecovery
    const player = getPlayer()
    if (!recovery || !player) return
    if (state.isPageHidden) {
      if (isPlaying) player.pause()
      return
    }

    const shouldPlay = recovery.resume && !state.networkModal
    if (isPlaying && !shouldPlay) player.pause()
    changePhase(state, 'recoveryFinished')
    state.androidRecovery = undefined
    state.isPlayRequested = shouldPlay
    player.setRate(state.currentSpeed)
    if (!shouldPlay) return
    // A player that is already playing sends no "play" event, so the start is recorded here.
    if (isPlaying) replay.recorder?.play()
    else player.play()
  }

  /**
   * Starts another recovery with the copy in the object store, because the current URL doesn't work. Without a copy,
   * gives up.
   */
  function tryOssCopyOrFail({ target, resume }: ResumePoint) {
    stopTimer()
    getPlayer()?.pause()
    replay.recorder?.recoveryFailed()
    if (getUnusedOssUrl(state)) {
      start({ target, resume }, 'oss')
      return
    }
    changePhase(state, 'recoveryFailed')
    state.androidRecovery = { target, resume }
  }

  return {
    start,
    finishIfReady,
    tryOssCopyOrFail,
    stopTimer,

    /** Call this with the position of every progress event during a recovery. */
    onProgress(position: number) {
      const recovery = state.androidRecovery
      if (state.phase !== 'preroll' || !recovery || !isAtTarget(position, recovery)) return
      const { seekPosition, lastPosition } = recovery
      // After a "seeked" event, one progress event is enough. Without it, the position has to advance.
      if (seekPosition !== undefined) return confirmPosition(seekPosition, 'native_seek')
      const hasAdvanced = lastPosition !== undefined && position > lastPosition
      if (hasAdvanced) return confirmPosition(position, 'position')
      recovery.lastPosition = position
    },

    /** Call this with the position of every "seeked" event during a recovery. */
    onSeeked(position: number) {
      const recovery = state.androidRecovery
      if (!recovery || !isAtTarget(position, recovery)) return
      // During the preroll, the next progress event has to confirm that the player really plays there.
      if (state.phase === 'preroll') recovery.seekPosition = position
      // A new player is given its start position when it is created. This one has reached it without a preroll.
      if (state.phase === 'loadingPlayer') confirmPosition(position, 'native_seek')
    },

    /** Whether a recovery has just started at this position with the current URL. Another one would not help either. */
    hasJustRecoveredAt(position: number): boolean {
      if (latestAttempt?.url !== state.playbackUrl) return false
      const isRecent = Date.now() - latestAttempt.startedAt < REPEATED_ERROR_WINDOW_MS
      return isRecent && isNear(latestAttempt.target, position)
    },

    /** Call this when the user seeks. An error at the new position is a new one. */
    forgetLatestAttempt() {
      latestAttempt = undefined
    },
  }
}

/**
 * Whether a player is at the target. Position 0 doesn't count, because a player also reports it before it has loaded.
 */
const isAtTarget = (position: number, { target }: ResumePoint) => position > 0 && isNear(position, target)
