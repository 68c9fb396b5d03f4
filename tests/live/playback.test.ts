import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { createPlayback } from '@/features/live/replay/playback'
import { createReplayState } from '@/features/live/replay/state'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'

/** How a replay reacts when its player fails, or jumps back to the start by itself. */

const FIRST_URL = 'first'
const COPY_URL = 'copy'
/** Where the player is when something goes wrong, in seconds. */
const POSITION = 100

/** How long the app waits after a jump to the start, in case the old position comes back. */
const CONFIRM_RESET_MS = 750
/** How long a new player may load before it is sent to the old position. */
const PREROLL_DELAY_MS = 1200
/** How long the new player may take to reach the old position. */
const CONFIRM_TIMEOUT_MS = 12_000
/** Longer than all of these. */
const LONG_MS = 20_000

beforeEach(() => {
  vi.useFakeTimers()
  window.phone!.setNetworkType!('wifi')
  feedback.toast = undefined
})
afterEach(() => vi.useRealTimers())

/** Starts a replay and plays it up to `POSITION`. `playerCalls` lists what the app then tells the player to do. */
function startReplay({ isAndroid = true, ossUrl = '' } = {}) {
  const state = Object.assign(createReplayState(), { playbackUrl: FIRST_URL, ossUrl })
  const playerCalls: string[] = []
  const player = {
    play: () => void playerCalls.push('play'),
    pause: () => void playerCalls.push('pause'),
    seek: (seconds: number) => void playerCalls.push(`seek ${seconds}`),
    setRate() {},
  }
  const onEnd = vi.fn()
  const playback = createPlayback({ state, isAndroid, getPlayer: () => player }, onEnd)
  const { progress, seeked, error } = playback.playerListeners
  const emitProgress = (seconds: number) => progress({ currentTime: seconds, duration: 600.7 })
  const emitSeeked = (seconds: number) => seeked({ detail: { position: seconds * 1000 } })
  emitProgress(POSITION)
  return { ...playback, state, playerCalls, onEnd, emitProgress, emitSeeked, emitError: () => error({}) }
}
type TestReplay = ReturnType<typeof startReplay>

describe('when the player of Android jumps to the start', () => {
  test('the video is paused until the old position comes back', async () => {
    const { state, playerCalls, emitProgress } = startReplay()
    emitProgress(0.4)
    expect(playerCalls).toEqual(['pause'])
    expect(state.videoCurrent).toBe(POSITION)

    emitProgress(98.6)
    await advanceTime(CONFIRM_RESET_MS)
    expect(playerCalls).toEqual(['pause', 'play'])
    expect(state.videoCurrent).toBe(98.6)
    expect(state.phase).toBe('normal')
  })

  test("the player's own events don't count while the app checks the jump", async () => {
    const { state, playerCalls, playerListeners, onEnd, emitProgress } = startReplay()
    emitProgress(0.4)
    playerListeners.pause()
    playerListeners.play()
    playerListeners.ended()
    expect(playerCalls).toEqual(['pause', 'pause'])
    expect(onEnd).not.toHaveBeenCalled()

    emitProgress(98.6)
    await advanceTime(CONFIRM_RESET_MS)
    expect(playerCalls).toEqual(['pause', 'pause', 'play'])
    expect(state.androidRecovery).toBeUndefined()
  })

  test('the jump counts if the user has sought the start', async () => {
    const { state, seek, emitProgress } = startReplay()
    seek(0)
    emitProgress(0)
    await advanceTime(CONFIRM_RESET_MS)
    expect(state.videoCurrent).toBe(0)
    expect(state.phase).toBe('normal')
  })

  test('the jump counts if the player then reports a seek to the start', async () => {
    const { state, emitProgress, emitSeeked } = startReplay()
    emitProgress(0)
    emitSeeked(0)
    await advanceTime(CONFIRM_RESET_MS)
    expect(state.videoCurrent).toBe(0)
    expect(state.phase).toBe('normal')
  })

  async function jumpToStart({ emitProgress }: TestReplay) {
    emitProgress(0.4)
    await advanceTime(CONFIRM_RESET_MS)
  }
  async function reachOldPosition({ emitProgress }: TestReplay) {
    await advanceTime(PREROLL_DELAY_MS)
    emitProgress(POSITION)
    emitProgress(POSITION + 0.3)
  }

  test('a new player continues at the old position', async () => {
    const replay = startReplay()
    const { state, playerCalls, emitProgress } = replay
    await jumpToStart(replay)
    expect(state).toMatchObject({ videoId: 'replayVideo-1', fallbackStartTime: POSITION, playbackUrl: FIRST_URL })
    await advanceTime(PREROLL_DELAY_MS)
    expect(playerCalls.slice(-2)).toEqual([`seek ${POSITION}`, 'play'])

    // A single position could be left over from the seek. Only progress proves that the player plays there.
    emitProgress(POSITION)
    expect(state.androidRecovery).toBeDefined()
    emitProgress(POSITION + 0.3)
    expect(state.androidRecovery).toBeUndefined()
  })

  test('the recovery fails if the new player jumps to the start, too', async () => {
    const replay = startReplay()
    await jumpToStart(replay)
    await reachOldPosition(replay)
    await jumpToStart(replay)
    expect(replay.state).toMatchObject({ phase: 'failed', videoId: 'replayVideo-1' })
  })

  test('the user can retry after the recovery has failed', async () => {
    const replay = startReplay()
    await jumpToStart(replay)
    await reachOldPosition(replay)
    await jumpToStart(replay)
    await replay.retry()
    expect(replay.state).toMatchObject({ phase: 'loadingPlayer', videoId: 'replayVideo-2' })
    expect(replay.state.androidRecovery).toEqual({ target: POSITION, resume: true })
  })
})

describe('after an error on Android', () => {
  test('a new player gets the URL of the copy, and fails if it never reaches the old position', async () => {
    const { state, emitError } = startReplay({ ossUrl: COPY_URL })
    emitError()
    await advanceTime(PREROLL_DELAY_MS + CONFIRM_TIMEOUT_MS - 1)
    expect(state).toMatchObject({ phase: 'preroll', playbackUrl: COPY_URL })
    await advanceTime(1)
    expect(state.phase).toBe('failed')
  })

  test('a recovery behind a hidden page only plays once the page is visible', async () => {
    const { state, playerCalls, emitError, emitSeeked, onPageHide, onPageShow } = startReplay()
    emitError()
    onPageHide()
    emitSeeked(99)
    await advanceTime(LONG_MS)
    expect(playerCalls).not.toContain('play')

    onPageShow()
    expect(playerCalls.at(-1)).toBe('play')
    expect(state.androidRecovery).toBeUndefined()
  })

  test('nothing happens any more once the page has closed', async () => {
    const { playerCalls, emitError, onPageClose } = startReplay()
    emitError()
    onPageClose()
    await advanceTime(LONG_MS)
    expect(playerCalls).toEqual(['pause', 'pause'])
  })
})

describe('after an error on iOS', () => {
  test('the same player continues with the copy at the old position', () => {
    const { state, emitError, emitProgress } = startReplay({ isAndroid: false, ossUrl: COPY_URL })
    emitError()
    emitProgress(0)
    expect(state).toMatchObject({
      videoId: 'replayVideo',
      playbackUrl: COPY_URL,
      fallbackStartTime: POSITION,
      videoCurrent: POSITION,
    })
    emitProgress(POSITION + 1)
    expect(state.videoCurrent).toBe(POSITION + 1)
    expect(feedback.toast).toBeUndefined()
  })

  test('a message appears if the copy fails as well', () => {
    const { emitError, emitProgress } = startReplay({ isAndroid: false, ossUrl: COPY_URL })
    emitError()
    emitProgress(POSITION + 1)
    emitError()
    expect(feedback.toast?.text).toBe('视频播放失败，请稍后重试')
  })
})

test('the duration is rounded down to whole seconds', () => {
  expect(startReplay().state.duration).toBe(600)
})

test('the warning about mobile data comes back until the user agrees', async () => {
  const { state, emitProgress, mobileDataWarning } = startReplay()
  async function isWarningShownDuringPlayback() {
    emitProgress(POSITION + 1)
    await advanceTime(0)
    return state.networkModal
  }
  // Any network other than Wi-Fi counts as mobile data.
  window.phone!.setNetworkType!('ethernet')
  expect(await isWarningShownDuringPlayback()).toBe(true)
  mobileDataWarning.decline()
  expect(await isWarningShownDuringPlayback()).toBe(true)
  mobileDataWarning.accept()
  expect(await isWarningShownDuringPlayback()).toBe(false)
})
