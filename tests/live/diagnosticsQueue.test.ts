/** The queue that stores the diagnostics of replays on the phone, and sends them to the server in batches. */

import { expect, test, vi } from 'vitest'
import type { EventName } from '@/features/live/diagnostics/events'
import { advanceTime } from '../support/clock'
import { fakeFetch, type FakeResponse } from '../support/fakeFetch'
import { readStoredRecords, setUpDiagnostics, storeRecords } from './replayDiagnostics'

const MAX_STORED_RECORDS = 256

/** A request contains at most this many records. */
const MAX_BATCH_SIZE = 12
const RECORD_COUNT = MAX_BATCH_SIZE + 2

/** The time between two batches. The first one is sent as soon as the app starts. */
const BATCH_INTERVAL_MS = 1000
const FIRST_RETRY_DELAY_MS = 15_000
const SECOND_RETRY_DELAY_MS = 30_000

/** After this time, no retry is pending. */
const AFTER_ALL_RETRIES_MS = 600_000
const THREE_DAYS_MS = 72 * 3600_000

const { reconnectNetwork } = setUpDiagnostics()

const createRecord = (seq: number, event: EventName = 'play') => ({ session: 's', seq, at: Date.now(), event })

/** Creates records with the numbers 0, 1, 2 … as `seq`. */
const createRecords = (count: number, event?: EventName) =>
  Array.from({ length: count }, (_, seq) => createRecord(seq, event))

/**
 * Starts to send records that are stored on the phone, as the app does when it starts. All requests get the same
 * response. `getBatchSizes` lists how many records each request has contained so far.
 */
async function resumeWithStoredRecords(records: unknown[], response: FakeResponse) {
  // Records are only sent while a user is logged in.
  localStorage.setItem('token', JSON.stringify('login token'))
  storeRecords(records)
  const requests = fakeFetch({ replayDiagnostics: response })
  const { resumeDiagnostics } = await import('@/features/live/diagnostics')
  await resumeDiagnostics()
  return { getBatchSizes: () => requests.map(({ body }) => JSON.parse(body).events.length) }
}

test.each([
  {
    title: 'accepted records are removed',
    response: 204,
    waitMs: AFTER_ALL_RETRIES_MS,
    batchSizes: [MAX_BATCH_SIZE, RECORD_COUNT - MAX_BATCH_SIZE],
    remainingRecords: 0,
  },
  {
    title: 'after a rejection the batches become smaller, until a single rejected record is removed',
    response: 413,
    waitMs: 4 * BATCH_INTERVAL_MS,
    // The last batch has the full size again, because the rejected record has been removed.
    batchSizes: [MAX_BATCH_SIZE, 6, 3, 1, MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT - 1,
  },
  {
    title: 'a success with another status than 204 leads to a retry',
    response: 200,
    // This ends just before the second retry.
    waitMs: FIRST_RETRY_DELAY_MS + SECOND_RETRY_DELAY_MS - 1,
    batchSizes: [MAX_BATCH_SIZE, MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT,
  },
  {
    title: 'the upload gives up after two retries',
    response: 'offline' as const,
    waitMs: AFTER_ALL_RETRIES_MS,
    batchSizes: [MAX_BATCH_SIZE, MAX_BATCH_SIZE, MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT,
  },
  {
    title: 'there is no retry after the server has rejected the login',
    response: 401,
    waitMs: AFTER_ALL_RETRIES_MS,
    batchSizes: [MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT,
  },
])('$title', async ({ response, waitMs, batchSizes, remainingRecords }) => {
  const { getBatchSizes } = await resumeWithStoredRecords(createRecords(RECORD_COUNT), response)
  await advanceTime(waitMs)
  expect(getBatchSizes()).toEqual(batchSizes)
  expect(readStoredRecords()).toHaveLength(remainingRecords)
})

test('invalid records and those that are three days old are not sent', async () => {
  const [oldRecord, ...newRecords] = createRecords(3)
  oldRecord.at -= THREE_DAYS_MS
  const { getBatchSizes } = await resumeWithStoredRecords([null, oldRecord, ...newRecords], 204)
  await advanceTime(BATCH_INTERVAL_MS)
  expect(getBatchSizes()).toEqual([newRecords.length])
})

test('the records are sent again when the network is back', async () => {
  // After a 401 there are no retries, so only the network can cause the second request.
  const { getBatchSizes } = await resumeWithStoredRecords(createRecords(2), 401)
  await advanceTime(BATCH_INTERVAL_MS)
  reconnectNetwork()
  await advanceTime(0)
  expect(getBatchSizes()).toEqual([2, 2])
})

test('nothing is sent or recorded in versions of the app without diagnostics', async () => {
  vi.stubEnv('VITE_UNIFIED_VERSION', '')
  const { getBatchSizes } = await resumeWithStoredRecords(createRecords(1), 204)
  await advanceTime(5 * BATCH_INTERVAL_MS)
  expect(getBatchSizes()).toEqual([])
  const { loadRecorder } = await import('@/features/live/diagnostics')
  expect(await loadRecorder()).toBeUndefined()
})

test('if there are too many records, an unimportant one is removed, and otherwise the oldest', async () => {
  // `stalled` is an important event, and `play` an unimportant one.
  const importantRecords = createRecords(MAX_STORED_RECORDS, 'stalled')
  const [oldestRecord, ...otherRecords] = importantRecords
  storeRecords([oldestRecord, createRecord(300, 'play'), ...otherRecords.slice(0, -1)])
  const { enqueueRecord } = await import('@/features/live/diagnostics/queue')
  enqueueRecord(otherRecords.at(-1)!)
  expect(readStoredRecords()).toEqual(importantRecords)

  // The new record is the only unimportant one, so it is removed itself.
  enqueueRecord(createRecord(301, 'play'))
  expect(readStoredRecords()).toEqual(importantRecords)

  const newRecord = createRecord(302, 'stalled')
  enqueueRecord(newRecord)
  expect(readStoredRecords()).toEqual([...otherRecords, newRecord])
})
