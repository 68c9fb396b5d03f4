/**
 * What the diagnostics record during a replay. The replay reports each event by a call of the recorder: `play()` means
 * that the video has started to play.
 *
 * After an error, a new player continues at the position of the old one. The code calls this a recovery, the server's
 * events call it a fallback, and the position is the checkpoint.
 */

import { expect, test } from 'vitest'
import { advanceTime } from '../support/clock'
import { fakeFetch } from '../support/fakeFetch'
import { PHONE, readStoredRecords, readStoredJson, setUpDiagnostics } from './replayDiagnostics'

/** Real ids contain no spaces. This one comes from a wrong link, so it must not be recorded. */
const RECORDING_ID = 'private text'
const SIGNED_URL = 'https://films.example/a.mp4?q-sign-time=1700000000%3B1700003600&sign=secret'

/** The copy of the recording in the object store. The recorder never probes this URL, because it has no https. */
const COPY_URL = 'http://copy.example/a.mp4'
const DURATION_SECONDS = 600

/** A video that makes no progress for this long has stalled. */
const STALL_TIMEOUT_MS = 4000

/** A recovery that isn't confirmed by then takes too long. */
const RECOVERY_TIMEOUT_MS = 8000

setUpDiagnostics()

/**
 * Starts the recorder for a replay that plays the recording at the meeting service, which the records call `tencent`.
 * `takeNewEvents` returns the events that were recorded since its last call.
 */
async function startRecorder() {
  // After a problem, the recorder probes the URL: it sends a request, to find out whether the URL responds.
  fakeFetch({ [SIGNED_URL]: 403 })
  const { loadRecorder } = await import('@/features/live/diagnostics')
  const createRecorder = await loadRecorder()
  const recorder = createRecorder!(RECORDING_ID) // Only `undefined` if the diagnostics are off.
  await advanceTime(0) // The recorder reads the type of the network, which each record contains.

  let takenCount = 0
  function takeNewEvents() {
    const newRecords = readStoredRecords().slice(takenCount)
    takenCount += newRecords.length
    return newRecords.map(({ event }) => event)
  }
  // OSS is the object store: the recording doesn't come from there, but there is a copy.
  recorder.open({ url: SIGNED_URL, isOss: false, hasOss: true })
  takeNewEvents() // Skips "source_opened".
  return { recorder, takeNewEvents }
}

test('the recorder records a stall, an error and the recovery from it', async () => {
  const { recorder, takeNewEvents } = await startRecorder()
  recorder.progress(100, DURATION_SECONDS)
  await advanceTime(STALL_TIMEOUT_MS)
  expect(takeNewEvents()).toEqual(['stalled', 'media_probe'])

  // An error that is repeated immediately is recorded once.
  recorder.playerError({ detail: { errMsg: 'timed out' } }, 100)
  recorder.playerError({ detail: { errMsg: 'timed out' } }, 100)
  expect(takeNewEvents()).toEqual(['player_error'])

  recorder.startRecovery(100, COPY_URL, 'oss')
  expect(takeNewEvents()).toEqual(['fallback_switch'])

  // At first, the new player doesn't know the duration. It reports that repeatedly, which is recorded once.
  recorder.progress(0, 0)
  recorder.progress(0, 0)
  expect(takeNewEvents()).toEqual(['native_progress_unready'])

  // The new player starts from the beginning.
  recorder.progress(0.5, DURATION_SECONDS)
  expect(takeNewEvents()).toEqual(['fallback_first_progress', 'fallback_progress_near_start'])

  // The replay then jumps to the position of the error.
  recorder.recoverySeekAccepted(100, 'native_seek')
  recorder.play()
  expect(takeNewEvents()).toEqual(['recovery_seek_accepted', 'play'])

  // The video continues from there.
  recorder.progress(100.2, DURATION_SECONDS)
  expect(takeNewEvents()).toEqual(['fallback_reached_checkpoint', 'fallback_resumed'])

  recorder.close()
  expect(takeNewEvents()).toEqual([])
})

test('the records describe the phone and the source of the video, but contain no private data', async () => {
  const { recorder } = await startRecorder()
  recorder.progress(100, DURATION_SECONDS)
  await advanceTime(STALL_TIMEOUT_MS)
  recorder.startRecovery(100, COPY_URL, 'oss')

  const records = readStoredRecords()
  expect(records.map(({ seq, event }) => `${seq} ${event}`)).toEqual([
    '1 source_opened',
    '2 stalled',
    '3 media_probe',
    '4 fallback_switch',
  ])
  expect(records[2]).toMatchObject({ ...PHONE, httpStatus: 403 })
  expect(records[3]).toMatchObject({
    source: 'oss',
    sourceAttempt: 2,
    previousSource: 'tencent',
    targetMs: 100_000,
  })
  for (const privateText of ['example', 'secret', 'private']) {
    expect(readStoredJson()).not.toContain(privateText)
  }
})

test('the recorder records that a recovery takes too long, and that the user leaves before it has ended', async () => {
  const { recorder, takeNewEvents } = await startRecorder()
  recorder.startRecovery(50, 'http://films.example/a.mp4', 'same')
  expect(takeNewEvents()).toEqual(['same_source_recovery'])

  // Each problem is recorded once, however long it lasts. There is no `media_probe`, because the URL has no https.
  await advanceTime(2 * RECOVERY_TIMEOUT_MS)
  expect(takeNewEvents()).toEqual(['stalled', 'fallback_confirmation_timeout'])

  recorder.close()
  expect(takeNewEvents()).toEqual(['left_during_interruption'])
})

test.each([
  { jump: 'to the start', from: 12, to: 1, events: ['position_reset'] },
  { jump: 'back by more than ten seconds', from: 40, to: 25, events: ['position_rewound'] },
  { jump: 'back by a few seconds', from: 6, to: 3, events: [] },
])('a jump $jump is recorded as $events', async ({ from, to, events }) => {
  const { recorder, takeNewEvents } = await startRecorder()
  recorder.progress(from, DURATION_SECONDS)
  recorder.progress(to, DURATION_SECONDS)
  expect(takeNewEvents()).toEqual(events)
})
