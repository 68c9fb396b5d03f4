import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { createPlayback } from '@/features/live/replay/playback'
import { createReplayState } from '@/features/live/replay/state'
import { buildStudyRecord } from '@/features/live/replay/studyTime'
import { decodeReplayRouteValue, nativeReplaySeekSeconds } from '@/features/live/replay/values'
import { feedback } from '@/platform/feedback'
import { pass } from '../support/clock'

beforeEach(() => {
  vi.useFakeTimers()
  window.phone!.networkType!('wifi')
  feedback.toast = undefined
})
afterEach(() => vi.useRealTimers())

/** A replay that has played up to 100 s. */
function playing({ isAndroid = true, ossUrl = '' } = {}) {
  const state = Object.assign(createReplayState(), { playbackUrl: 'first', ossUrl })
  const done: string[] = []
  const player = {
    play: () => void done.push('play'),
    pause: () => void done.push('pause'),
    seek: (seconds: number) => void done.push(`seek ${seconds}`),
    setRate() {},
  }
  const playback = createPlayback({ state, isAndroid, getPlayer: () => player }, () => done.push('report'))
  const at = (currentTime: number) => playback.playerListeners.progress({ currentTime, duration: 600.7 })
  const sought = (seconds: number) => playback.playerListeners.seeked({ detail: { position: seconds * 1000 } })
  at(100)
  return { ...playback, state, done, at, sought }
}

describe('a jump to the start on Android', () => {
  test('is held, and forgotten when the position comes back', async () => {
    const { state, done, at, playerListeners } = playing()
    at(0.4)
    playerListeners.pause()
    playerListeners.play()
    playerListeners.ended()
    expect(state.videoCurrent).toBe(100)
    at(98.6)
    await pass(750)
    expect([state.videoCurrent, state.androidRecovery, done]).toEqual([98.6, undefined, ['pause', 'pause', 'play']])
  })

  test.each(['before', 'after'])('is believed when a seek %s it explains it', async (when) => {
    const { state, at, seek, sought } = playing()
    if (when === 'before') seek(0)
    at(0)
    if (when === 'after') sought(0)
    await pass(750)
    expect([state.videoCurrent, state.androidRecovery]).toEqual([0, undefined])
  })

  test('is undone by a new player; a second one at that place gives up, until the member retries', async () => {
    const { state, done, at, retry } = playing()
    at(0.4)
    await pass(750)
    expect(state).toMatchObject({ videoId: 'replayVideo-1', fallbackStartTime: 100, playbackUrl: 'first' })
    await pass(1200)
    expect(done.slice(-2)).toEqual(['seek 100', 'play'])
    at(100)
    expect(state.androidRecovery).toBeDefined()
    at(100.3)
    expect(state.androidRecovery).toBeUndefined()

    at(0.2)
    await pass(750)
    expect(state).toMatchObject({ videoId: 'replayVideo-1', androidRecovery: { failed: true } })
    retry()
    expect([state.videoId, state.androidRecovery]).toEqual(['replayVideo-2', { target: 100, resume: true }])
  })
})

describe('an error', () => {
  test('on Android goes to the copy, and to the cover when that never gets there', async () => {
    const { state, playerListeners } = playing({ ossUrl: 'copy' })
    playerListeners.error({})
    await pass(13_199)
    expect([state.playbackUrl, state.androidRecovery?.failed]).toEqual(['copy', undefined])
    await pass(1)
    expect(state.androidRecovery?.failed).toBe(true)
  })

  test('that is mended behind a hidden page plays on only when the page shows', async () => {
    const { state, done, playerListeners, hide, show, sought } = playing()
    playerListeners.error({})
    hide()
    sought(99)
    await pass(20_000)
    expect(done).not.toContain('play')
    show()
    expect([state.androidRecovery, done.at(-1)]).toEqual([undefined, 'play'])
  })

  test('leaves nothing running after the page has gone', async () => {
    const { done, playerListeners, unload } = playing()
    playerListeners.error({})
    unload()
    await pass(20_000)
    expect(done).toEqual(['pause', 'pause'])
  })

  test('on iOS switches the same player, whose progress counts again from the old place', () => {
    const { state, playerListeners, at } = playing({ isAndroid: false, ossUrl: 'copy' })
    playerListeners.error({})
    at(0)
    expect(state).toMatchObject({
      videoId: 'replayVideo',
      playbackUrl: 'copy',
      fallbackStartTime: 100,
      videoCurrent: 100,
    })
    at(101)
    expect([state.videoCurrent, feedback.toast]).toEqual([101, undefined])
    playerListeners.error({})
    expect(feedback.toast?.text).toBe('视频播放失败，请稍后重试')
  })
})

test('mobile data is asked about until the member agrees', async () => {
  const { state, at, closeNetworkModal } = playing()
  window.phone!.networkType!('ethernet')
  const asked = []
  for (const agreed of [false, true, true]) {
    at(101)
    await pass(0)
    asked.push(state.networkModal)
    closeNetworkModal(agreed)
  }
  expect(asked).toEqual([true, true, false])
})

test.each([
  [59.9, undefined],
  [60.9, { fullStudy: 0, studyTime: 60, studentId: 0, strategyId: 4, playType: 1 }],
  [599.2, { fullStudy: 1, studyTime: 600 }],
])('the position %d is reported as %o', (position, expected) => {
  const { state, at } = playing()
  at(position)
  expect(buildStudyRecord({ studentId: 'x', strategyId: '4a' }, state)).toEqual(
    expected && expect.objectContaining(expected),
  )
})

test('values from outside', () => {
  expect(['%25E7%259D%25A1', '100%25', '%E7', null].map(decodeReplayRouteValue)).toEqual(['睡', '100%', '%E7', ''])
  const details = ["{'position': 500}", '{"position":123456789}', { position: -1 }, { position: ' 1500 ' }]
  expect(details.map((detail) => nativeReplaySeekSeconds({ detail }))).toEqual([0.5, undefined, undefined, 1.5])
})
