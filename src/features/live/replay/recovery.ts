import { nextTick } from 'vue'
import { changePhase } from './playbackPhases'
import { resolveFallbackPlaybackUrl } from './playbackUrls'
import { FIRST_VIDEO_ID, isNear, type Replay, type ResumePoint } from './state'

/** Gives the new player time to load before the preroll. */
const PREROLL_DELAY_MS = 1200
/** How long the new player may take to reach the old position. */
const CONFIRM_TIMEOUT_MS = 12_000
/** If the same error comes back within this time, the recovery hasn't helped. */
const REPEATED_ERROR_WINDOW_MS = 15_000

/** `same`: the new player gets the current URL. `oss`: it gets the URL of the copy in the object store. */
type RecoverySource = 'oss' | 'same'

/**
 * Replaces Android's player with a new one after an error, because the old player is unreliable from then on. The page
 * covers and mutes the new player until the recovery has finished.
 *
 * 1. `start` creates the new player, which loads (phase `loadingPlayer`). If it reports that it is at the old position
 *    already, step 2 is skipped.
 * 2. The new player is sent to the old position, and plays there without sound (phase `preroll`). Progress near that
 *    position confirms that the player has arrived. If there is none, the recovery fails.
 * 3. The new player is `ready`. `finishIfReady` removes the cover. If the page is hidden, that waits until the page is
 *    shown and calls `finishIfReady` again.
 */
export function createRecovery(replay: Replay) {
  const { state, getPlayer } = replay
  let recoveryCount = 0
  let latestRecovery: { url: string; target: number; startedAt: number } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const stopTimer = () => clearTimeout(timer)

  function start({ target, resume }: ResumePoint, source: RecoverySource) {
    const url = source === 'oss' ? resolveFallbackPlaybackUrl(state) : state.playbackUrl
    if (!url || state.isPageClosed) return
    stopTimer()
    getPlayer()?.pause()
    latestRecovery = { url, target, startedAt: Date.now() }
    changePhase(state, 'recoveryStarted')
    state.androidRecovery = { target, resume }
    state.fallbackStartTime = target
    state.isFullscreen = false
    recoveryCount++
    state.videoId = `${FIRST_VIDEO_ID}-${recoveryCount}`
    state.playbackUrl = url
    replay.recorder?.startRecovery(target, url, source)

    if (target > 0) timer = setTimeout(startPreroll, PREROLL_DELAY_MS)
    // A new player is at the start anyway. It can take over as soon as it is rendered.
    else void nextTick(() => takeOver())
  }

  function startPreroll() {
    const recovery = state.androidRecovery!
    timer = setTimeout(() => tryOssCopyOrFail(recovery), CONFIRM_TIMEOUT_MS)
    changePhase(state, 'prerollStarted')
    getPlayer()?.seek(recovery.target)
    replay.recorder?.recoveryPreroll()
    getPlayer()?.play()
  }

  /** `method` says which event has shown that the new player is at the old position. */
  function confirmPosition(position: number, method: 'native_seek' | 'position') {
    replay.recorder?.recoverySeekAccepted(position, method)
    takeOver()
  }

  /** The new player is at the old position, and replaces the old player as soon as the page is visible. */
  function takeOver() {
    const isPlaying = state.phase === 'preroll'
    stopTimer()
    changePhase(state, 'positionReached')
    finishIfReady({ isPlaying })
  }

  /** `isPlaying`: the new player is still playing from the preroll. Otherwise it is paused. */
  function finishIfReady({ isPlaying = false } = {}) {
    const recovery = state.androidRecovery
    const player = getPlayer()
    if (state.phase !== 'ready' || state.isPageClosed || !recovery || !player) return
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
   * The current URL doesn't work. Starts another recovery with the copy in the object store. Without a copy, gives up.
   */
  function tryOssCopyOrFail({ target, resume }: ResumePoint) {
    stopTimer()
    getPlayer()?.pause()
    replay.recorder?.recoveryFailed()
    if (resolveFallbackPlaybackUrl(state)) {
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
    checkPosition(position: number) {
      const recovery = state.androidRecovery
      if (state.phase !== 'preroll' || !recovery || !isAtTarget(position, recovery)) return
      const { seekPosition, lastPosition } = recovery
      const hasAdvanced = lastPosition !== undefined && position > lastPosition
      if (seekPosition !== undefined) confirmPosition(seekPosition, 'native_seek')
      else if (hasAdvanced) confirmPosition(position, 'position')
      else recovery.lastPosition = position
    },

    /** Call this with the position of every "seeked" event during a recovery. */
    checkSeek(position: number) {
      const recovery = state.androidRecovery
      if (!recovery || !isAtTarget(position, recovery)) return
      // During the preroll, the next progress event has to confirm that the player really plays there.
      if (state.phase === 'preroll') recovery.seekPosition = position
      // A new player is given its start position when it is created. This one has reached it without a preroll.
      if (state.phase === 'loadingPlayer') confirmPosition(position, 'native_seek')
    },

    /** Whether a recovery has just started at this position with the current URL. Another one would not help either. */
    hasJustRecoveredAt(position: number): boolean {
      if (latestRecovery?.url !== state.playbackUrl) return false
      const isRecent = Date.now() - latestRecovery.startedAt < REPEATED_ERROR_WINDOW_MS
      return isRecent && isNear(latestRecovery.target, position)
    },

    /** Call this when the user seeks. An error at the new position is a new one. */
    forgetLatest() {
      latestRecovery = undefined
    },
  }
}

/** Position 0 doesn't count, because a player also reports it before it has loaded. */
const isAtTarget = (position: number, { target }: ResumePoint) => position > 0 && isNear(position, target)
