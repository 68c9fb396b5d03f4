import { isNear, NEAR, type Replay } from './state'

const HOLD_MS = 750
const SEEK_EXPLAINS_MS = 2000
/** Before this position a jump to the start is none worth undoing. */
const LEAST_POSITION = 5

interface Reset {
  /** The last good position. */
  target: number
  /** Where the player says that it is. */
  position: number
  resume: boolean
}

/**
 * Android's player sometimes falls back to the start by itself. Such a jump is held for a moment: the position may come
 * back, or a seek may turn out to have caused it. Otherwise it `stays`.
 */
export function createResetHold({ state, player }: Replay, stays: (reset: Reset) => void) {
  let held: Reset | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let recentSeek: { position: number; at: number } | undefined

  function release() {
    clearTimeout(timer)
    held = undefined
  }

  function goOn({ resume }: Reset) {
    release()
    if (resume && !state.hidden && !state.networkModal) player()?.play()
  }

  const wantsPlayback = () => !state.networkModal && (held?.resume ?? state.playRequested)
  const isSought = (time: number) =>
    recentSeek !== undefined && Date.now() - recentSeek.at < SEEK_EXPLAINS_MS && isNear(recentSeek.position, time)

  function hold(position: number) {
    const reset = { target: state.videoCurrent, position, resume: wantsPlayback() }
    held = reset
    if (reset.resume) player()?.pause()
    timer = setTimeout(() => stays(reset), HOLD_MS)
  }

  return {
    held: () => held,
    wantsPlayback,
    /** Whether this progress is not to be believed. */
    holdsBack(time: number): boolean {
      if (held && time >= held.target - NEAR) goOn(held)
      else if (held) held.position = time
      else if (state.videoCurrent >= LEAST_POSITION && time <= NEAR && !isSought(time)) hold(time)
      return held !== undefined
    },
    heardSeek(position: number) {
      recentSeek = { position, at: Date.now() }
      if (!held || !isNear(position, held.position)) return
      state.videoCurrent = position
      goOn(held)
    },
    /** Lets go of everything; with a position, the member is on their way there. */
    clear(sought?: number) {
      release()
      recentSeek = sought === undefined ? undefined : { position: sought, at: Date.now() }
    },
  }
}
