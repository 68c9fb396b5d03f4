/*
 * Checks the replay diagnostics from the outside: what they store under one localStorage key, and
 * what they send to a fake service. The modules with state are imported inside the tests, after
 * the fake timers, the version and the bridge are in place, so that each test gets fresh
 * instances. The queue tests seed the storage first and then watch batches leave. The recorder
 * tests drive one recorder and read the stored event names in order. Only the two pure functions
 * of the last test are imported statically.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { LiveReplayDiagnosticEvent } from '@/features/live/diagnostics/queue'
import { classifyLiveReplayError, getExpiresAt } from '@/features/live/diagnostics/eventFields'
import { advanceTime } from '../support/clock'
import { fakeService, type Said } from './service'

const KEY = 'android_live_replay_diagnostics'
const SIGNED = 'https://films.example/a.mp4?q-sign-time=1700000000%3B1700003600&sign=secret'
const stored = (): LiveReplayDiagnosticEvent[] => JSON.parse(localStorage.getItem(KEY) ?? '[]')
/**
 * Set when the diagnostics subscribe to `network` on the bridge, so a test can call it only after
 * they have done so.
 */
let tellNetwork: (connected: boolean) => void

beforeEach(() => {
  // Without this, the dynamic imports would return the modules of the previous test, together with
  // their state.
  vi.resetModules()
  vi.useFakeTimers()
  vi.stubEnv('VITE_UNIFIED_VERSION', '4.4.425')
  vi.stubGlobal('velmoraBridge', {
    os: 'android',
    call: async (name: string) => (name === 'systemInfo' ? { brand: 'Samsung', system: 'Android 13' } : '4g'),
    on(name: string, heard: typeof tellNetwork) {
      if (name === 'network') tellNetwork = heard
      return () => {}
    },
  })
  localStorage.clear()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

/**
 * Within one test, repeated calls return the same module instance.
 */
const switchBoard = () => import('@/features/live/diagnostics')

describe('the queue', () => {
  const rows = (count: number, event = 'play') =>
    Array.from({ length: count }, (_, seq) => ({ session: 's', seq, at: Date.now(), event }))

  async function resume(waiting: unknown, said: Said) {
    // The token and the records have to be stored before the diagnostics start, because
    // `resumeDiagnostics` works on what it finds.
    localStorage.setItem('token', '"t"')
    localStorage.setItem(KEY, JSON.stringify(waiting))
    const asked = fakeService({ replayDiagnostics: said })
    await (await switchBoard()).resumeDiagnostics()
    return () => asked.map(({ body }) => JSON.parse(body).events.length)
  }

  // The columns are the answer, the waiting time, the batch sizes and the records left of 14. With
  // 413 the batch is halved from 12 to 1, then that single record is dropped, which leaves 13 and
  // a full batch again. 44,999 ms ends 1 ms before a second retry, due after 15 + 30 seconds.
  test.each<[Said, number, number[], number]>([
    [204, 60_000, [12, 2], 0],
    [413, 4000, [12, 6, 3, 1, 12], 13],
    [200, 44_999, [12, 12], 14],
    ['offline', 600_000, [12, 12, 12], 14],
    [401, 600_000, [12], 14],
  ])('answered with %s, sends within %i ms %o', async (said, ms, batches, left) => {
    const sent = await resume(rows(14), said)
    await advanceTime(ms)
    expect([sent(), stored().length]).toEqual([batches, left])
  })

  test('drops what is three days old, and sends the rest when the network is back', async () => {
    // The 401 rules out a retry by timer, so the second batch of two can only come from the
    // network event.
    const sent = await resume([null, { at: Date.now() - 72 * 3600_000 }, ...rows(2)], 401)
    await advanceTime(1000)
    tellNetwork(true)
    await advanceTime(0)
    expect(sent()).toEqual([2, 2])
  })

  test('is left alone in any other version', async () => {
    vi.stubEnv('VITE_UNIFIED_VERSION', '')
    const sent = await resume(rows(1), 204)
    await advanceTime(5000)
    expect([sent(), await (await switchBoard()).loadRecorder()]).toEqual([[], undefined])
  })

  test('when full, gives up the small talk first', async () => {
    localStorage.setItem(KEY, JSON.stringify(rows(256, 'stalled')))
    const { enqueue } = await import('@/features/live/diagnostics/queue')
    // The new `play` is the only minor event among 257, so it is dropped itself. The `stalled`
    // after it pushes out the oldest record, number 0, which leaves 1 to 255 and 301.
    enqueue({ session: 's', seq: 300, at: Date.now(), event: 'play' })
    enqueue({ session: 's', seq: 301, at: Date.now(), event: 'stalled' })
    const seqs = stored().map(({ seq }) => seq)
    expect([seqs.length, seqs[0], ...seqs.slice(-2)]).toEqual([256, 1, 255, 301])
  })
})

describe('a recorder', () => {
  async function opened() {
    // The probe of the signed URL gets this status, which the first recorder test finds as
    // `httpStatus`.
    fakeService({ 'films.example': 403 })
    const recorder = (await (await switchBoard()).loadRecorder())!('rec 1')
    await advanceTime(0)
    recorder.open(false, true, SIGNED)
    return recorder
  }
  const events = () => stored().map(({ event }) => event)

  test('tells of a stall, a fault and the recovery, without the address', async () => {
    const recorder = await opened()
    recorder.progress(100, 600)
    await advanceTime(4000)
    recorder.playerError({ detail: { errMsg: 'timed out' } }, 100)
    // An identical error leaves no second record, and neither does the repeated progress without a
    // duration below.
    recorder.playerError({ detail: { errMsg: 'timed out' } }, 100)
    recorder.startRecovery(100, 'http://copy.example/a.mp4', 'oss')
    recorder.progress(0, 0)
    recorder.progress(0, 0)
    recorder.progress(0.5, 600)
    recorder.recoverySeekAccepted(100, 'native_seek')
    // Playing alone doesn't end the recovery. It counts as resumed once the position reaches the
    // target of 100 seconds, here at 100.2, so closing adds nothing.
    recorder.play()
    recorder.progress(100.2, 600)
    recorder.close()
    expect(events()).toEqual([
      'source_opened',
      'stalled',
      'media_probe',
      'player_error',
      'fallback_switch',
      'native_progress_unready',
      'fallback_first_progress',
      'fallback_progress_near_start',
      'recovery_seek_accepted',
      'play',
      'fallback_reached_checkpoint',
      'fallback_resumed',
    ])
    expect(stored()[2]).toMatchObject({ seq: 3, brand: 'samsung', androidMajor: 13, network: '4g', httpStatus: 403 })
    expect(stored()[4]).toMatchObject({ source: 'oss', sourceAttempt: 2, previousSource: 'tencent', targetMs: 100_000 })
    expect(localStorage.getItem(KEY)).not.toMatch(/example|secret|rec 1/)
  })

  test('notes once that a recovery is not confirmed, and that the member left during it', async () => {
    const recorder = await opened()
    recorder.startRecovery(50, 'http://a.example', 'same')
    await advanceTime(20_000)
    recorder.close()
    // The first event is `source_opened`. Closing adds the last one because no progress has
    // confirmed the recovery.
    expect(events().slice(1)).toEqual([
      'same_source_recovery',
      'stalled',
      'fallback_confirmation_timeout',
      'left_during_interruption',
    ])
  })

  test.each([
    [12, 1, ['position_reset']],
    [40, 25, ['position_rewound']],
    [6, 3, []],
  ])('a jump from %i to %i is %o', async (from, to, expected) => {
    const recorder = await opened()
    recorder.progress(from, 600)
    recorder.progress(to, 600)
    expect(events().slice(1)).toEqual(expected)
    await advanceTime(0)
  })
})

test('expiries and errors are cut down to numbers and known words', () => {
  // The second number of the signed period counts, in seconds, so 1700003600 becomes
  // 1,700,003,600,000 ms. The last address shows that a name merely ending in `expires` doesn't
  // match.
  const addresses = [SIGNED, 'a?Expires=1700000000', 'a?x-oss-expires=0900000000', 'a?myexpires=1700000000']
  expect(addresses.map(getExpiresAt)).toEqual([1_700_003_600_000, 1_700_000_000_000, undefined, undefined])
  const errors = [
    new Error('empty playback url'),
    { code: 7, detail: { message: '解码失败', errCode: 2 ** 31, what: '-38', extra: 1 } },
  ]
  // `errCode` is above the largest signed 32-bit integer, so the text `-38` is used as a number,
  // ahead of the outer code 7.
  expect(errors.map(classifyLiveReplayError)).toEqual([
    { reason: 'missing_url' },
    { reason: 'decoder', code: -38, extra: 1 },
  ])
})
