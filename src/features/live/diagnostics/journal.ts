import { sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { getNetworkType, onNetworkTypeChange } from '@/platform/network'
import { randomDigits } from '../randomDigits'
import { getExpiresAt, type Device } from './eventFields'
import { enqueue } from './queue'

/** Where the recording is loaded from: the meeting service (`tencent`), or the copy in the object store (`oss`). */
export type SourceName = 'none' | 'tencent' | 'oss'
interface LiveReplaySource {
  name: SourceName
  url: string
  /** When the player got this source. */
  at: number
  /** 1 for the first source, and one more after each recovery. */
  attempt: number
  /** A request has already tested whether the URL responds. */
  probed?: boolean
  /** The player has reported a position without a duration, and that has been recorded. */
  sawUnreadyProgress?: boolean
}
export type EventFields = Record<string, string | number | boolean | undefined>

const NETWORK_TYPES = ['wifi', '2g', '3g', '4g', '5g', 'ethernet', 'none', 'unknown']
const PROBE_TIMEOUT_MS = 3500

/** Returns how many milliseconds have passed since a timestamp. `undefined` stands for something that hasn't happened. */
export const msSince = (timestamp: number | undefined) => (timestamp === undefined ? undefined : Date.now() - timestamp)

export type Journal = ReturnType<typeof createJournal>

/** Writes the records of one replay. Each record also describes the state of the player and the phone at that moment. */
export function createJournal(recordId: string | number, device: Device) {
  const session = `${Date.now().toString(36)}-${randomDigits(10)}`
  // An id with other characters could contain private data.
  const record = /^[\w.-]{1,128}$/.test(String(recordId)) ? String(recordId) : undefined
  const playerState: { source?: LiveReplaySource; positionMs?: number; durationMs?: number; rateX100?: number } = {}
  const getSourceName = () => playerState.source?.name ?? 'none'
  let network: string | undefined
  let seq = 0

  /** Pass `source` if the event may belong to an earlier source. Then the record contains no position. */
  function write(event: string, fields: EventFields = {}, source = playerState.source) {
    const isCurrentSource = source === playerState.source
    // The field names are the server's.
    enqueue({
      session,
      seq: ++seq,
      at: Date.now(),
      version: config.unifiedVersion,
      record,
      ...device,
      source: source?.name ?? 'none',
      event,
      sourceAttempt: source?.attempt,
      sourceAgeMs: msSince(source?.at),
      expiresAtMs: source && getExpiresAt(source.url),
      ...(isCurrentSource && { positionMs: playerState.positionMs, durationMs: playerState.durationMs }),
      network,
      rateX100: playerState.rateX100,
      ...fields,
    })
  }

  function updateNetwork(type: string) {
    if (!NETWORK_TYPES.includes(type)) return
    const previousNetwork = network
    network = type
    const hasChanged = previousNetwork && previousNetwork !== type
    if (hasChanged && playerState.source) write('network_changed', { previousNetwork })
  }
  getNetworkType().then(updateNetwork, () => undefined)

  return {
    playerState,
    write,
    getSourceName,
    close: onNetworkTypeChange(updateNetwork),
    setSource(name: SourceName, url: string) {
      const attempt = (playerState.source?.attempt ?? 0) + 1
      playerState.source = { name, url, at: Date.now(), attempt }
    },
    /** Records whether the current URL responds to a request at all. Runs only once for each source. */
    async probe(trigger: string) {
      const { source } = playerState
      if (!source || source.probed || network === 'none' || !/^https:/i.test(source.url)) return
      source.probed = true
      const startedAt = Date.now()
      const request = sendUnsigned(source.url, {
        method: 'HEAD',
        headers: { 'cache-control': 'no-cache' },
        timeoutMs: PROBE_TIMEOUT_MS,
      })
      const response = await request.catch(() => undefined)
      const httpStatus = response?.status || undefined
      write('media_probe', { trigger, httpStatus, elapsedMs: msSince(startedAt) }, source)
    },
  }
}
