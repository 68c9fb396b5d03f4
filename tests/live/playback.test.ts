/**
 * How a replay reacts to the events of its player, above all when the player fails or jumps back to the start by
 * itself. Positions are in seconds.
 */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { createPlayback } from '@/features/live/replay/playback'
import { createReplayState } from '@/features/live/replay/state'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'

const FIRST_URL = 'first'
const COPY_URL = 'copy'
const DURATION = 600.7

/** Where the player is when something goes wrong. */
const OLD_POSITION = 100

/** Players don't seek to the exact position. This is close enough to count as `OLD_POSITION`. */
const NEAR_OLD_POSITION = 98.6

// These repeat the delays in `resetDetection.ts` and `recovery.ts`.

/** How long the app waits after a jump to the start, in case the old position comes back. */
const CONFIRM_RESET_MS = 750

/** How long a new player may load before it is sent to the old position. */
const SEEK_DELAY_MS = 1200

/** How long the new player may then take to reach the old position. */
const RECOVERY_TIMEOUT_MS = 12_000

/** After this time, none of these delays is still running. */
const AFTER_ALL_DELAYS_MS = 20_000

beforeEach(() => {
  vi.useFakeTimers()
  window.phone!.setNetworkType!('wifi')
  feedback.toast = undefined
})
afterEach(() => vi.useRealTimers())

/** Starts a replay and plays it up to `OLD_POSITION`. `playerCalls` lists what the app then tells the player to do. */
function startReplay({ isAndroid = true, ossUrl = '' } = {}) {
  const state = Object.assign(createReplayState(), { playbackUrl: FIRST_URL, ossUrl })
  const playerCalls: string[] = []
  const player = {
    play() {
      playerCalls.push('play')
    },
    pause() {
      playerCalls.push('pause')
    },
    seek(seconds: number) {
      playerCalls.push(`seek ${seconds}`)
    },
    setRate() {},
  }
  const onEnd = vi.fn()
  const playback = createPlayback({ state, isAndroid, getPlayer: () => player }, onEnd)
  const { progress, seeked, error } = playback.playerListeners
  const emitProgress = (seconds: number) => progress({ currentTime: seconds, duration: DURATION })
  // Only this event contains milliseconds.
  const emitSeeked = (seconds: number) => seeked({ detail: { position: seconds * 1000 } })
  emitProgress(OLD_POSITION)
  return { ...playback, state, playerCalls, onEnd, emitProgress, emitSeeked, emitError: () => error({}) }
}
type TestReplay = ReturnType<typeof startReplay>

/** Makes the player jump to the start, and stay there until the app starts a recovery. */
async function jumpToStart({ emitProgress }: TestReplay) {
  emitProgress(0.4)
  await advanceTime(CONFIRM_RESET_MS)
}

/**
 * Starts a replay whose player jumps to the start. The new player reaches the old position, but then jumps as well, so
 * the app gives up.
 */
async function startReplayThatJumpsTwice() {
  const replay = startReplay()
  await jumpToStart(replay)
  await advanceTime(SEEK_DELAY_MS)
  replay.emitProgress(OLD_POSITION)
  replay.emitProgress(OLD_POSITION + 0.3)
  await jumpToStart(replay)
  return replay
}

describe('during normal playback', () => {
  test('the duration is rounded down to whole seconds', () => {
    expect(startReplay().state.duration).toBe(Math.floor(DURATION))
  })

  test('the warning about mobile data comes back until the user agrees', async () => {
    const { state, emitProgress, mobileDataWarning } = startReplay()
    async function isWarningOpenAfterProgress() {
      emitProgress(OLD_POSITION + 1)
      await advanceTime(0)
      return state.networkModal
    }
    // Any network other than Wi-Fi counts as mobile data.
    window.phone!.setNetworkType!('ethernet')
    expect(await isWarningOpenAfterProgress()).toBe(true)
    mobileDataWarning.decline()
    expect(await isWarningOpenAfterProgress()).toBe(true)
    mobileDataWarning.accept()
    expect(await isWarningOpenAfterProgress()).toBe(false)
  })
})

describe("when Android's player jumps to the start", () => {
  test('after a jump to the start, the video is paused until the old position comes back', async () => {
    const { state, playerCalls, emitProgress } = startReplay()
    emitProgress(0.4)
    expect(playerCalls).toEqual(['pause'])
    expect(state.videoCurrent).toBe(OLD_POSITION)

    emitProgress(NEAR_OLD_POSITION)
    await advanceTime(CONFIRM_RESET_MS)
    expect(playerCalls).toEqual(['pause', 'play'])
    expect(state.videoCurrent).toBe(NEAR_OLD_POSITION)
    expect(state.phase).toBe('normal')
  })

  test('the video stays paused while the app checks the jump, whatever the player reports', async () => {
    const { state, playerCalls, playerListeners, onEnd, emitProgress } = startReplay()
    emitProgress(0.4)
    playerListeners.pause()
    playerListeners.play()
    playerListeners.ended()
    // The app pauses the player after the jump, and again after the player has started to play.
    expect(playerCalls).toEqual(['pause', 'pause'])
    expect(onEnd).not.toHaveBeenCalled()

    emitProgress(NEAR_OLD_POSITION)
    await advanceTime(CONFIRM_RESET_MS)
    expect(playerCalls).toEqual(['pause', 'pause', 'play'])
    expect(state.androidRecovery).toBeUndefined()
  })

  test('the video continues at the start if the user has moved the slider of the app there', async () => {
    const { state, seek, emitProgress } = startReplay()
    seek(0)
    emitProgress(0)
    await advanceTime(CONFIRM_RESET_MS)
    expect(state.videoCurrent).toBe(0)
    expect(state.phase).toBe('normal')
  })

  test('the video continues at the start if the player reports that the jump was a seek', async () => {
    const { state, emitProgress, emitSeeked } = startReplay()
    emitProgress(0)
    emitSeeked(0)
    await advanceTime(CONFIRM_RESET_MS)
    expect(state.videoCurrent).toBe(0)
    expect(state.phase).toBe('normal')
  })

  test('after a jump to the start, a new player continues at the old position', async () => {
    const replay = startReplay()
    const { state, playerCalls, emitProgress } = replay
    await jumpToStart(replay)
    // Each new player has another `videoId`.
    expect(state).toMatchObject({ videoId: 'replayVideo-1', fallbackStartTime: OLD_POSITION, playbackUrl: FIRST_URL })
    await advanceTime(SEEK_DELAY_MS)
    expect(playerCalls.slice(-2)).toEqual([`seek ${OLD_POSITION}`, 'play'])

    // A single position could be left over from the seek. Only progress proves that the player plays there.
    emitProgress(OLD_POSITION)
    expect(state.androidRecovery).toBeDefined()
    emitProgress(OLD_POSITION + 0.3)
    expect(state.androidRecovery).toBeUndefined()
  })

  test('the app gives up if the new player also jumps to the start', async () => {
    const { state } = await startReplayThatJumpsTwice()
    expect(state).toMatchObject({ phase: 'failed', videoId: 'replayVideo-1' })
  })

  test('the user can retry after the app has given up', async () => {
    const { state, retry } = await startReplayThatJumpsTwice()
    await retry()
    expect(state).toMatchObject({ phase: 'loadingPlayer', videoId: 'replayVideo-2' })
    expect(state.androidRecovery).toEqual({ target: OLD_POSITION, resume: true })
  })
})

describe('after an error on Android', () => {
  test('after an error, a new player gets the URL of the copy', () => {
    const { state, emitError } = startReplay({ ossUrl: COPY_URL })
    emitError()
    expect(state).toMatchObject({ videoId: 'replayVideo-1', playbackUrl: COPY_URL })
  })

  test('the app gives up if the new player never reaches the old position', async () => {
    const { state, emitError } = startReplay()
    emitError()
    await advanceTime(SEEK_DELAY_MS + RECOVERY_TIMEOUT_MS - 1)
    expect(state.phase).toBe('preroll') // The new player plays without sound until it reaches the old position.
    await advanceTime(1)
    expect(state.phase).toBe('failed')
  })

  test('a new player that is ready while the page is hidden only takes over when the page is shown', async () => {
    const { state, playerCalls, emitError, emitSeeked, onPageHide, onPageShow } = startReplay()
    emitError()
    onPageHide()
    emitSeeked(NEAR_OLD_POSITION) // Shows that the new player is at the old position.
    await advanceTime(AFTER_ALL_DELAYS_MS)
    expect(playerCalls).not.toContain('play')
    expect(state.androidRecovery).toBeDefined()

    onPageShow()
    expect(playerCalls.at(-1)).toBe('play')
    expect(state.androidRecovery).toBeUndefined()
  })

  test('the player gets no more commands after the page has closed', async () => {
    const { playerCalls, emitError, onPageClose } = startReplay()
    emitError()
    onPageClose()
    await advanceTime(AFTER_ALL_DELAYS_MS)
    // Once after the error, and once when the page closes.
    expect(playerCalls).toEqual(['pause', 'pause'])
  })
})

test('if a seek fails, the video continues at the position that the user has chosen', () => {
  const { state, seek, emitError } = startReplay({ ossUrl: COPY_URL })
  const chosenPosition = 300
  seek(chosenPosition)
  emitError()
  expect(state).toMatchObject({ videoCurrent: chosenPosition, fallbackStartTime: chosenPosition })
})

describe('after an error on iOS', () => {
  test('after an error on iOS, the same player continues with the copy at the old position', () => {
    const { state, emitError, emitProgress } = startReplay({ isAndroid: false, ossUrl: COPY_URL })
    emitError()
    // The copy starts at 0 before it jumps to the old position.
    emitProgress(0)
    expect(state).toMatchObject({
      videoId: 'replayVideo',
      playbackUrl: COPY_URL,
      fallbackStartTime: OLD_POSITION,
      videoCurrent: OLD_POSITION,
    })
    emitProgress(OLD_POSITION + 1)
    expect(state.videoCurrent).toBe(OLD_POSITION + 1)
    expect(feedback.toast).toBeUndefined()
  })

  test('a message appears if the copy fails as well', () => {
    const { emitError, emitProgress } = startReplay({ isAndroid: false, ossUrl: COPY_URL })
    emitError()
    emitProgress(OLD_POSITION + 1)
    emitError()
    expect(feedback.toast?.text).toBe('视频播放失败，请稍后重试')
  })
})
