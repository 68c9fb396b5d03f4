import { sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { onConnectionChange } from '@/platform/network'
import { storage } from '@/platform/storage'
import { onLoginEnd, session } from '@/store/session'

/** Stores the records of all replays on the phone until they have been sent to the server, in small batches. */

export interface LiveReplayDiagnosticEvent {
  session: string
  seq: number
  at: number
  event: string
  [field: string]: string | number | boolean | undefined
}

const STORAGE_KEY = 'android_live_replay_diagnostics'
const MAX_RECORDS = 256
const MAX_AGE_MS = 72 * 3600_000
const MAX_BATCH_SIZE = 12
const UPLOAD_DELAY_MS = 1000
const MAX_RETRIES = 2
const RETRY_DELAY_MS = 15_000
const REQUEST_TIMEOUT_MS = 5000

const ACCEPTED_STATUS = 204
/** The server rejects the batch, possibly because it is too large. */
const REJECTED_STATUSES = [400, 413]
const NOT_LOGGED_IN_STATUSES = [401, 403]

/** These events explain an error best. When there are too many records, those of other events are removed first. */
const IMPORTANT_EVENTS = new Set([
  'source_opened',
  'source_load_error',
  'network_changed',
  'player_error',
  'stalled',
  'position_reset',
  'position_rewound',
  'fallback_switch',
  'native_seek_complete',
  'fallback_confirmation_timeout',
  'fallback_progress_near_start',
  'fallback_reached_checkpoint',
  'fallback_resumed',
  'media_probe',
  'same_source_recovery',
  'same_source_resumed',
  'recovery_seek_accepted',
  'recovery_failed',
])

/** A copy of the records in storage. `undefined` until they are first read. */
let storedRecords: LiveReplayDiagnosticEvent[] | undefined
let batchSize = MAX_BATCH_SIZE
let retryCount = 0
let isUploading = false
let timer: ReturnType<typeof setTimeout> | undefined
let isListeningForConnection = false

// Storage is emptied when a login ends. The records must not be sent with the token of the next user.
onLoginEnd(() => {
  storedRecords = undefined
})

export function enqueue(record: LiveReplayDiagnosticEvent) {
  const records = [...readRecords(), record]
  if (records.length > MAX_RECORDS) {
    const unimportantIndex = records.findIndex(({ event }) => !IMPORTANT_EVENTS.has(event))
    records.splice(Math.max(0, unimportantIndex), 1)
  }
  storeRecords(records)
  scheduleUpload()
}

export function resumeLiveReplayDiagnosticUploads() {
  if (!isListeningForConnection) {
    onConnectionChange((isConnected) => {
      if (isConnected) uploadStoredRecords()
    })
  }
  isListeningForConnection = true
  uploadStoredRecords()
}

function uploadStoredRecords() {
  if (readRecords().length) flushLiveReplayUploads()
}

/** Uploads the records without delay, also if earlier attempts have failed. */
export function flushLiveReplayUploads() {
  clearTimeout(timer)
  timer = undefined
  retryCount = 0
  scheduleUpload(0)
}

function readRecords(): LiveReplayDiagnosticEvent[] {
  const records = storedRecords ?? storage.get<LiveReplayDiagnosticEvent[]>(STORAGE_KEY)
  const isRecent = (record: LiveReplayDiagnosticEvent) => record && Date.now() - record.at < MAX_AGE_MS
  storedRecords = Array.isArray(records) ? records.filter(isRecent) : []
  return storedRecords
}

function storeRecords(records: LiveReplayDiagnosticEvent[]) {
  storedRecords = records
  storage.set(STORAGE_KEY, records)
}

/** Does nothing if an upload is running or scheduled. */
function scheduleUpload(delay = UPLOAD_DELAY_MS) {
  if (timer || isUploading) return
  timer = setTimeout(() => {
    timer = undefined
    void uploadBatch()
  }, delay)
}

async function uploadBatch() {
  const events = readRecords().slice(0, batchSize)
  if (!events.length || !session.token) return
  isUploading = true
  const request = sendUnsigned(`${config.API}/web/meeting/tencent/replayDiagnostics`, {
    json: { events },
    bearerToken: session.token,
    timeoutMs: REQUEST_TIMEOUT_MS,
  })
  const { status } = await request.catch(() => ({ status: 0 }))
  isUploading = false

  const isRejected = REJECTED_STATUSES.includes(status)
  if (isRejected && events.length > 1) {
    batchSize = Math.floor(events.length / 2)
    scheduleUpload()
    return
  }
  // A single record that the server rejects is removed as well. Otherwise it would block all others.
  if (status === ACCEPTED_STATUS || isRejected) {
    storeRecords(readRecords().filter((record) => !events.includes(record)))
    batchSize = MAX_BATCH_SIZE
    retryCount = 0
    if (readRecords().length) scheduleUpload()
    return
  }
  if (!NOT_LOGGED_IN_STATUSES.includes(status) && retryCount < MAX_RETRIES) {
    retryCount++
    scheduleUpload(RETRY_DELAY_MS * retryCount)
  }
}
