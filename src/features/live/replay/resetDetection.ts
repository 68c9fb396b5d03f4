import { applyEvent } from './playbackPhases'
import { isNear, SEEK_TOLERANCE, type Replay } from './state'

const CONFIRM_RESET_MS = 750
const MAX_SEEK_AGE_MS = 2000
/** If the video was before this position, in seconds, a jump to the start is not worth correcting. */
const MIN_POSITION = 5

/**
 * Detects when Android's player jumps back to the start by itself.
 *
 * After a jump to the start, the video is paused for a moment (phase `checkingReset`). If the old position comes back, or a
 * "seeked" event shows that the jump was a seek, the video plays on. Otherwise `onReset` runs, which has to start a recovery.
 */
export function createResetDetection({ state, getPlayer }: Replay, onReset: () => void) {
  /** The jump that is being checked. */
  let jump: { position: number; wasPlaying: boolean } | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let latestSeek: { position: number; at: number } | undefined

  /** Whether the video should play after an interruption. */
  const shouldResume = () => !state.networkModal && (jump?.wasPlaying ?? state.playRequested)

  function startCheck(position: number) {
    jump = { position, wasPlaying: shouldResume() }
    applyEvent(state, 'jumpedToStart')
    if (jump.wasPlaying) getPlayer()?.pause()
    timer = setTimeout(onReset, CONFIRM_RESET_MS)
  }

  function forgetJump() {
    clearTimeout(timer)
    jump = undefined
  }

  function playOn() {
    const shouldPlay = shouldResume() && !state.hidden
    forgetJump()
    applyEvent(state, 'jumpExplained')
    if (shouldPlay) getPlayer()?.play()
  }

  function isRecentSeek(position: number): boolean {
    if (!latestSeek) return false
    return Date.now() - latestSeek.at < MAX_SEEK_AGE_MS && isNear(latestSeek.position, position)
  }

  return {
    shouldResume,
    /** Call this with the position of every progress event. If it returns false, ignore that position. */
    acceptPosition(position: number): boolean {
      if (!jump) {
        const isJumpToStart = state.videoCurrent >= MIN_POSITION && position <= SEEK_TOLERANCE
        if (!isJumpToStart || isRecentSeek(position)) return true
        startCheck(position)
        return false
      }
      const hasReturned = position >= state.videoCurrent - SEEK_TOLERANCE
      if (hasReturned) playOn()
      else jump.position = position
      return hasReturned
    },
    /** Call this with the position of every "seeked" event. */
    checkSeek(position: number) {
      latestSeek = { position, at: Date.now() }
      if (!jump || !isNear(position, jump.position)) return
      state.videoCurrent = position
      playOn()
    },
    /** Call this before the user's seek, so that it doesn't count as a reset. */
    expectSeek(position: number) {
      forgetJump()
      applyEvent(state, 'jumpExplained')
      latestSeek = { position, at: Date.now() }
    },
    /** Stops a running check, because a recovery follows or the page closes. */
    stop() {
      forgetJump()
      latestSeek = undefined
    },
  }
}
