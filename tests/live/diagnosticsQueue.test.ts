/** The queue that stores the records of the diagnostics and sends them to the server. */

import { expect, test, vi } from 'vitest'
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
const TEN_MINUTES_MS = 600_000
const THREE_DAYS_MS = 72 * 3600_000

const { reconnectNetwork } = setUpDiagnostics()

/** Creates records with the numbers 0, 1, 2 … as `seq`. */
const createRecords = (count: number, event = 'play') =>
  Array.from({ length: count }, (_, seq) => ({ session: 's', seq, at: Date.now(), event }))

/**
 * Starts the app with records that an earlier start has left on the phone. All requests get the same response. Returns
 * a function that lists how many records each request has contained so far.
 */
async function startAppWithRecords(records: unknown[], response: FakeResponse) {
  // Records are only sent while a user is logged in.
  localStorage.setItem('token', JSON.stringify('login token'))
  storeRecords(records)
  const requests = fakeFetch({ replayDiagnostics: response })
  const { resumeDiagnostics } = await import('@/features/live/diagnostics')
  await resumeDiagnostics()
  return () => requests.map(({ body }) => JSON.parse(body).events.length)
}

test.each([
  {
    title: 'accepted records are removed',
    response: 204,
    waitMs: TEN_MINUTES_MS,
    batchSizes: [MAX_BATCH_SIZE, 2],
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
    title: 'any other status than 204 leads to a retry, even 200',
    response: 200,
    // This ends just before the second retry.
    waitMs: FIRST_RETRY_DELAY_MS + SECOND_RETRY_DELAY_MS - 1,
    batchSizes: [MAX_BATCH_SIZE, MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT,
  },
  {
    title: 'the upload gives up after two retries',
    response: 'offline' as const,
    waitMs: TEN_MINUTES_MS,
    batchSizes: [MAX_BATCH_SIZE, MAX_BATCH_SIZE, MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT,
  },
  {
    title: 'there is no retry after the server has rejected the login',
    response: 401,
    waitMs: TEN_MINUTES_MS,
    batchSizes: [MAX_BATCH_SIZE],
    remainingRecords: RECORD_COUNT,
  },
])('$title', async ({ response, waitMs, batchSizes, remainingRecords }) => {
  const getBatchSizes = await startAppWithRecords(createRecords(RECORD_COUNT), response)
  await advanceTime(waitMs)
  expect(getBatchSizes()).toEqual(batchSizes)
  expect(readStoredRecords()).toHaveLength(remainingRecords)
})

test('invalid records and those that are three days old are not sent', async () => {
  const [oldRecord, ...newRecords] = createRecords(3)
  oldRecord.at -= THREE_DAYS_MS
  const getBatchSizes = await startAppWithRecords([null, oldRecord, ...newRecords], 204)
  await advanceTime(BATCH_INTERVAL_MS)
  expect(getBatchSizes()).toEqual([newRecords.length])
})

test('the records are sent again when the network is back', async () => {
  const getBatchSizes = await startAppWithRecords(createRecords(2), 401)
  await advanceTime(BATCH_INTERVAL_MS)
  reconnectNetwork()
  await advanceTime(0)
  expect(getBatchSizes()).toEqual([2, 2])
})

test('nothing is sent or recorded in versions of the app without diagnostics', async () => {
  vi.stubEnv('VITE_UNIFIED_VERSION', '')
  const getBatchSizes = await startAppWithRecords(createRecords(1), 204)
  await advanceTime(5 * BATCH_INTERVAL_MS)
  expect(getBatchSizes()).toEqual([])
  const { loadRecorder } = await import('@/features/live/diagnostics')
  expect(await loadRecorder()).toBeUndefined()
})

test('when there are too many records, an unimportant one is removed first, and otherwise the oldest', async () => {
  // `stalled` is an important event, and `play` an unimportant one.
  const importantRecords = createRecords(MAX_STORED_RECORDS, 'stalled')
  storeRecords(importantRecords)
  const { enqueueRecord } = await import('@/features/live/diagnostics/queue')
  enqueueRecord({ session: 's', seq: 300, at: Date.now(), event: 'play' })
  expect(readStoredRecords()).toEqual(importantRecords)

  const newRecord = { session: 's', seq: 301, at: Date.now(), event: 'stalled' } as const
  enqueueRecord(newRecord)
  expect(readStoredRecords()).toEqual([...importantRecords.slice(1), newRecord])
})
