/** Sends the records of all replays to the server, in small batches. */

import { sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { onConnectionChange } from '@/platform/network'
import { session } from '@/store/session'
import { addRecord, readRecords, removeRecords, type LiveReplayDiagnosticEvent } from './recordStorage'

const MAX_BATCH_SIZE = 12
const UPLOAD_DELAY_MS = 1000

/**
 * After these retries, the upload only starts again when there is a new record, when the phone is back online, or when
 * the user returns to the app.
 */
const MAX_RETRIES = 2
const RETRY_DELAY_MS = 15_000
const REQUEST_TIMEOUT_MS = 5000

/** Stands for the HTTP status if the server hasn't responded. */
const NO_RESPONSE = 0
const ACCEPTED_STATUS = 204

/** The server rejects the batch, possibly because it is too large. */
const REJECTED_STATUSES = [400, 413]
const NOT_LOGGED_IN_STATUSES = [401, 403]

let batchSize = MAX_BATCH_SIZE
let retryCount = 0
let isUploading = false
let timer: ReturnType<typeof setTimeout> | undefined
let isListeningForConnection = false

/** Stores a record, and uploads it soon. */
export function enqueueRecord(record: LiveReplayDiagnosticEvent) {
  addRecord(record)
  scheduleUpload()
}

/** Uploads the stored records now, and again whenever the phone is back online. */
export function resumeLiveReplayDiagnosticUploads() {
  flushLiveReplayUploads()
  if (isListeningForConnection) return
  isListeningForConnection = true
  onConnectionChange((isConnected) => {
    if (isConnected) flushLiveReplayUploads()
  })
}

/** Uploads the stored records now, and allows all retries again. */
export function flushLiveReplayUploads() {
  clearTimeout(timer)
  timer = undefined
  retryCount = 0
  scheduleUpload(0)
}

/**
 * Uploads a batch after `delay`. Does nothing if an upload is running or already scheduled, even if that is a later
 * retry.
 */
function scheduleUpload(delay = UPLOAD_DELAY_MS) {
  if (timer || isUploading) return
  timer = setTimeout(() => {
    timer = undefined
    void uploadBatch()
  }, delay)
}

async function uploadBatch() {
  const batch = readRecords().slice(0, batchSize)
  // Without a login, the records wait until the next upload is scheduled.
  if (!batch.length || !session.token) return
  isUploading = true
  const request = sendUnsigned(`${config.API}/web/meeting/tencent/replayDiagnostics`, {
    json: { events: batch },
    bearerToken: session.token,
    timeoutMs: REQUEST_TIMEOUT_MS,
  })
  const { status } = await request.catch(() => ({ status: NO_RESPONSE }))
  isUploading = false
  handleResponse(batch, status)
}

function handleResponse(batch: LiveReplayDiagnosticEvent[], status: number) {
  const isRejected = REJECTED_STATUSES.includes(status)
  if (isRejected && batch.length > 1) {
    batchSize = Math.floor(batch.length / 2)
    scheduleUpload()
    return
  }
  // A single record that the server rejects is removed as well, because it would block all others.
  if (status === ACCEPTED_STATUS || isRejected) {
    removeRecords(batch)
    batchSize = MAX_BATCH_SIZE
    retryCount = 0
    if (readRecords().length) scheduleUpload()
    return
  }
  const canRetry = !NOT_LOGGED_IN_STATUSES.includes(status) && retryCount < MAX_RETRIES
  if (!canRetry) return
  retryCount++
  scheduleUpload(RETRY_DELAY_MS * retryCount)
}
