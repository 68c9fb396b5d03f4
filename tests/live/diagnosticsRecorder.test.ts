import { expect, test, vi } from 'vitest'
import type { Journal } from '@/features/live/diagnostics/journal'
import { advanceTime } from '../support/clock'
import { fakeFetch } from './fakeFetch'
import { enableDiagnostics, readStoredRecords, readStoredText } from './replayDiagnostics'

const SIGNED_URL = 'https://films.example/a.mp4?q-sign-time=1700000000%3B1700003600&sign=secret'
const DURATION = 600
const STALL_TIMEOUT_MS = 4000

enableDiagnostics()

/** Starts a replay of the recording at the meeting service. There is a copy in the object store. */
async function startRecorder() {
  fakeFetch({ 'films.example': 403 })
  const { loadRecorder } = await import('@/features/live/diagnostics')
  const createRecorder = await loadRecorder()
  const recorder = createRecorder!('rec 1')
  await advanceTime(0)
  recorder.open({ url: SIGNED_URL, isOss: false, hasOss: true })
  return recorder
}
const getRecordedEvents = () => readStoredRecords().map(({ event }) => event)
/** Without `source_opened`, which `startRecorder` causes. */
const getLaterEvents = () => getRecordedEvents().slice(1)

test('records a stall, an error and the recovery from it', async () => {
  const recorder = await startRecorder()
  recorder.progress(100, DURATION)
  await advanceTime(STALL_TIMEOUT_MS)
  recorder.playerError({ detail: { errMsg: 'timed out' } }, 100)
  recorder.playerError({ detail: { errMsg: 'timed out' } }, 100)
  recorder.startRecovery(100, 'http://copy.example/a.mp4', 'oss')
  recorder.progress(0, 0)
  recorder.progress(0, 0)
  recorder.progress(0.5, DURATION)
  recorder.recoverySeekAccepted(100, 'native_seek')
  recorder.play()
  recorder.progress(100.2, DURATION)
  recorder.close()
  expect(getRecordedEvents()).toEqual([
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

  const records = readStoredRecords()
  expect(records.find(({ event }) => event === 'media_probe')).toMatchObject({
    seq: 3,
    brand: 'samsung',
    androidMajor: 13,
    network: '4g',
    httpStatus: 403,
  })
  expect(records.find(({ event }) => event === 'fallback_switch')).toMatchObject({
    source: 'oss',
    sourceAttempt: 2,
    previousSource: 'tencent',
    targetMs: 100_000,
  })
  const containsPrivateData = /example|secret|rec 1/
  expect(readStoredText()).not.toMatch(containsPrivateData)
})

test('records once that a recovery takes too long, and that the user has left during it', async () => {
  const recorder = await startRecorder()
  recorder.startRecovery(50, 'http://a.example', 'same')
  await advanceTime(20_000)
  recorder.close()
  expect(getLaterEvents()).toEqual([
    'same_source_recovery',
    'stalled',
    'fallback_confirmation_timeout',
    'left_during_interruption',
  ])
})

test('the URL is tested once when a recovery takes too long, and not again every second', async () => {
  const { createCheckpoint } = await import('@/features/live/diagnostics/checkpoint')
  const journal = { write: vi.fn(), probe: vi.fn() } as unknown as Journal
  const checkpoint = createCheckpoint(journal, 50_000, true)
  await advanceTime(10_000)
  checkpoint.checkTimeout()
  checkpoint.checkTimeout()
  expect(journal.probe).toHaveBeenCalledTimes(1)
})

test.each([
  { from: 12, to: 1, events: ['position_reset'] },
  { from: 40, to: 25, events: ['position_rewound'] },
  { from: 6, to: 3, events: [] },
])('a jump from $from s to $to s is recorded as $events', async ({ from, to, events }) => {
  const recorder = await startRecorder()
  recorder.progress(from, DURATION)
  recorder.progress(to, DURATION)
  expect(getLaterEvents()).toEqual(events)
  await advanceTime(0)
})
