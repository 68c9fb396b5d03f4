import { askUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { onNetwork } from '@/platform/network'
import { storage } from '@/platform/storage'
import { onLoginEnd, session } from '@/store/session'

/** The records of all replays wait here, also over a restart, and go to the server in small batches. */

export interface LiveReplayDiagnosticEvent {
  session: string
  seq: number
  at: number
  event: string
  [field: string]: string | number | boolean | undefined
}

const KEY = 'android_live_replay_diagnostics'
const MOST = 256
const LASTS_MS = 72 * 3600_000
const BATCH = 12
const SOON_MS = 1000
const RETRIES = 2
const RETRY_MS = 15_000
const PATIENCE_MS = 5000

const ACCEPTED = 204
const TOO_MUCH = [400, 413]
const NOT_LOGGED_IN = [401, 403]

/** These tell most about a fault, so they are the last to make room. */
const KEPT = new Set([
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

let records: LiveReplayDiagnosticEvent[] | undefined
let batchSize = BATCH
let retries = 0
let inFlight = false
let timer: ReturnType<typeof setTimeout> | undefined
let hearsNetwork = false
// They would go out under the next member's login.
onLoginEnd(() => (records = undefined))

function waiting(): LiveReplayDiagnosticEvent[] {
  const known = records ?? storage.get<LiveReplayDiagnosticEvent[]>(KEY)
  records = Array.isArray(known) ? known.filter((one) => one && Date.now() - one.at < LASTS_MS) : []
  return records
}

function keep(all: LiveReplayDiagnosticEvent[]) {
  records = all
  storage.set(KEY, all)
}

export function enqueue(record: LiveReplayDiagnosticEvent) {
  const all = [...waiting(), record]
  if (all.length > MOST) {
    const spare = all.findIndex(({ event }) => !KEPT.has(event))
    all.splice(Math.max(0, spare), 1)
  }
  keep(all)
  schedule()
}

function schedule(delay = SOON_MS) {
  if (timer || inFlight) return
  timer = setTimeout(() => {
    timer = undefined
    void upload()
  }, delay)
}

export function flushLiveReplayUploads() {
  clearTimeout(timer)
  timer = undefined
  retries = 0
  schedule(0)
}

async function upload() {
  const events = waiting().slice(0, batchSize)
  if (!events.length || !session.token) return
  inFlight = true
  const { status } = await askUnsigned(`${config.API}/web/meeting/tencent/replayDiagnostics`, {
    json: { events },
    bearer: session.token,
    patience: PATIENCE_MS,
  }).catch(() => ({ status: 0 }))
  inFlight = false

  if (TOO_MUCH.includes(status) && events.length > 1) {
    batchSize = Math.floor(events.length / 2)
    schedule()
  } else if (status === ACCEPTED || TOO_MUCH.includes(status)) {
    // A single record that the server won't take would block all behind it.
    keep(waiting().filter((one) => !events.includes(one)))
    batchSize = BATCH
    retries = 0
    if (waiting().length) schedule()
  } else if (!NOT_LOGGED_IN.includes(status) && retries < RETRIES) schedule(RETRY_MS * ++retries)
}

function flushIfAny() {
  if (waiting().length) flushLiveReplayUploads()
}

export function resumeLiveReplayDiagnosticUploads() {
  if (!hearsNetwork) onNetwork((connected) => connected && flushIfAny())
  hearsNetwork = true
  flushIfAny()
}
