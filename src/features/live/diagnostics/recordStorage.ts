/** Stores the records of all replays on the phone until they have been sent to the server. */

import { storage } from '@/platform/storage'
import { onSessionEnd } from '@/store/session'
import { IMPORTANT_EVENTS, type EventName } from './events'

/** The record of one event. Its fields are the server's. */
export interface LiveReplayDiagnosticEvent {
  /** Identifies the replay that has created the record. */
  session: string
  /** Numbers the records of a session. */
  seq: number
  /** When the event happened, in ms. */
  at: number
  event: EventName
  [field: string]: string | number | boolean | undefined
}

const STORAGE_KEY = 'android_live_replay_diagnostics'
const MAX_RECORDS = 256
const MAX_AGE_MS = 72 * 3600_000

/** A copy of the records in storage. `undefined` until they are first read. */
let cachedRecords: LiveReplayDiagnosticEvent[] | undefined

// Storage is emptied when a login ends. The records must not be sent with the token of the next user.
onSessionEnd(() => {
  cachedRecords = undefined
})

/** Returns the stored records, without those that are older than `MAX_AGE_MS`. */
export function readRecords(): LiveReplayDiagnosticEvent[] {
  const records = cachedRecords ?? storage.get<LiveReplayDiagnosticEvent[]>(STORAGE_KEY)
  const isRecent = (record: LiveReplayDiagnosticEvent) => record && Date.now() - record.at < MAX_AGE_MS
  cachedRecords = Array.isArray(records) ? records.filter(isRecent) : []
  return cachedRecords
}

/** Stores a record. If there are too many, removes the oldest unimportant one. */
export function addRecord(record: LiveReplayDiagnosticEvent) {
  const records = [...readRecords(), record]
  if (records.length > MAX_RECORDS) {
    const isImportant = ({ event }: LiveReplayDiagnosticEvent) => IMPORTANT_EVENTS.includes(event)
    const unimportantIndex = records.findIndex((oldRecord) => !isImportant(oldRecord))
    // If all records are important, the oldest one is removed.
    records.splice(unimportantIndex === -1 ? 0 : unimportantIndex, 1)
  }
  storeRecords(records)
}

export function removeRecords(batch: LiveReplayDiagnosticEvent[]) {
  const isInBatch = ({ session, seq }: LiveReplayDiagnosticEvent) =>
    batch.some((record) => record.session === session && record.seq === seq)
  storeRecords(readRecords().filter((record) => !isInBatch(record)))
}

function storeRecords(records: LiveReplayDiagnosticEvent[]) {
  cachedRecords = records
  storage.set(STORAGE_KEY, records)
}
