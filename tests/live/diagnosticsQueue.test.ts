import { expect, test, vi } from 'vitest'
import { advanceTime } from '../support/clock'
import { fakeFetch, type FakeResponse } from './fakeFetch'
import { enableDiagnostics, readStoredRecords, storeRecords } from './replayDiagnostics'

const MAX_RECORDS = 256
const FIRST_RETRY_DELAY_MS = 15_000
const SECOND_RETRY_DELAY_MS = 30_000
const TEN_MINUTES_MS = 600_000
const THREE_DAYS_MS = 72 * 3600_000

const { reconnectNetwork } = enableDiagnostics()

/** A request contains at most this many records. */
const MAX_BATCH_SIZE = 12
const RECORD_COUNT = MAX_BATCH_SIZE + 2

/** Creates records with the numbers 0, 1, 2 … as `seq`. */
const createRecords = (count: number, event = 'play') =>
  Array.from({ length: count }, (_, seq) => ({ session: 's', seq, at: Date.now(), event }))

/** Starts the app with records from an earlier start. Returns a function that lists how many records each request has contained. */
async function startAppWithRecords(records: unknown[], response: FakeResponse) {
  localStorage.setItem('token', '"t"')
  storeRecords(records)
  const requests = fakeFetch({ replayDiagnostics: response })
  const { resumeDiagnostics } = await import('@/features/live/diagnostics')
  await resumeDiagnostics()
  return () => requests.map(({ body }) => JSON.parse(body).events.length)
}

test.each([
  { title: 'accepted records are removed', response: 204, ms: 60_000, batchSizes: [MAX_BATCH_SIZE, 2], remaining: 0 },
  {
    title: 'after a rejection the batches become smaller, until a single rejected record is removed',
    response: 413,
    ms: 4000,
    batchSizes: [MAX_BATCH_SIZE, 6, 3, 1, MAX_BATCH_SIZE],
    remaining: RECORD_COUNT - 1,
  },
  {
    title: 'any other status leads to a retry',
    response: 200,
    ms: FIRST_RETRY_DELAY_MS + SECOND_RETRY_DELAY_MS - 1,
    batchSizes: [MAX_BATCH_SIZE, MAX_BATCH_SIZE],
    remaining: RECORD_COUNT,
  },
  {
    title: 'the upload gives up after two retries',
    response: 'offline' as const,
    ms: TEN_MINUTES_MS,
    batchSizes: [MAX_BATCH_SIZE, MAX_BATCH_SIZE, MAX_BATCH_SIZE],
    remaining: RECORD_COUNT,
  },
  {
    title: 'there is no retry after the server has rejected the login',
    response: 401,
    ms: TEN_MINUTES_MS,
    batchSizes: [MAX_BATCH_SIZE],
    remaining: RECORD_COUNT,
  },
])('$title', async ({ response, ms, batchSizes, remaining }) => {
  const getBatchSizes = await startAppWithRecords(createRecords(RECORD_COUNT), response)
  await advanceTime(ms)
  expect(getBatchSizes()).toEqual(batchSizes)
  expect(readStoredRecords()).toHaveLength(remaining)
})

test('invalid records and those that are three days old are not sent', async () => {
  const oldRecord = { at: Date.now() - THREE_DAYS_MS }
  const getBatchSizes = await startAppWithRecords([null, oldRecord, ...createRecords(2)], 204)
  await advanceTime(1000)
  expect(getBatchSizes()).toEqual([2])
})

test('the records are sent again when the network is back', async () => {
  const getBatchSizes = await startAppWithRecords(createRecords(2), 401)
  await advanceTime(1000)
  reconnectNetwork()
  await advanceTime(0)
  expect(getBatchSizes()).toEqual([2, 2])
})

test('in all other versions of the app, nothing is sent or recorded', async () => {
  vi.stubEnv('VITE_UNIFIED_VERSION', '')
  const getBatchSizes = await startAppWithRecords(createRecords(1), 204)
  await advanceTime(5000)
  expect(getBatchSizes()).toEqual([])
  const { loadRecorder } = await import('@/features/live/diagnostics')
  expect(await loadRecorder()).toBeUndefined()
})

test('when there are too many records, an unimportant one is removed first, and otherwise the oldest', async () => {
  // `stalled` is an important event, and `play` an unimportant one.
  storeRecords(createRecords(MAX_RECORDS, 'stalled'))
  const { enqueue } = await import('@/features/live/diagnostics/queue')
  enqueue({ session: 's', seq: 300, at: Date.now(), event: 'play' })
  enqueue({ session: 's', seq: 301, at: Date.now(), event: 'stalled' })
  const numbers = readStoredRecords().map(({ seq }) => seq)
  expect(numbers).toHaveLength(MAX_RECORDS)
  expect(numbers[0]).toBe(1)
  expect(numbers.slice(-2)).toEqual([255, 301])
})
