import { sendUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { getNetworkType, onNetworkTypeChange } from '@/platform/network'
import { randomCharacters } from '../randomCharacters'
import { getExpiresAt, msSince, type Device } from './eventFields'
import type { EventName } from './events'
import { enqueueRecord } from './queue'

/**
 * Where the recording is loaded from: the meeting service (`tencent`), or the copy in the object store (`oss`). `none`
 * until its URLs are loaded.
 */
export type SourceName = 'none' | 'tencent' | 'oss'
interface LiveReplaySource {
  name: SourceName
  url: string
  openedAt: number
  /** Numbers the sources from 1. Each recovery starts a new source, even if its URL is the same. */
  attempt: number
  /** Whether `probe` has already tested the URL. */
  isProbed: boolean
}

/** What the player has reported last. */
export interface PlayerState {
  positionMs?: number
  durationMs?: number
  /** The playback rate times 100. */
  rateX100?: number
}
export type EventFields = Record<string, string | number | boolean | undefined>

/** The types that the server knows. */
const NETWORK_TYPES = ['wifi', '2g', '3g', '4g', '5g', 'ethernet', 'none', 'unknown']
const PROBE_TIMEOUT_MS = 3500

export type Journal = ReturnType<typeof createJournal>

/**
 * Writes the records of one replay. Each record also describes the phone and the player at that moment, so the caller
 * has to keep `playerState` up to date. Also watches the type of the network, until `stopWatchingNetwork` is called.
 */
export function createJournal(recordingId: string, device: Device, playerState: PlayerState) {
  const sessionId = `${Date.now().toString(36)}-${randomCharacters(10)}`
  // Ids come from links. One with other characters isn't a real id, and could contain private data.
  const safeRecordingId = /^[\w.-]{1,128}$/.test(recordingId) ? recordingId : undefined
  let currentSource: LiveReplaySource | undefined
  let networkType: string | undefined
  let recordCount = 0

  /** Writes a record. Pass `source` if the event may belong to an earlier source. */
  function write(event: EventName, fields: EventFields = {}, source = currentSource) {
    recordCount++
    const isCurrentSource = source === currentSource
    // The field names are the server's.
    enqueueRecord({
      session: sessionId,
      seq: recordCount,
      at: Date.now(),
      version: config.unifiedVersion,
      record: safeRecordingId,
      ...device,
      source: source?.name ?? 'none',
      event,
      sourceAttempt: source?.attempt,
      sourceAgeMs: msSince(source?.openedAt),
      expiresAtMs: source && getExpiresAt(source.url),
      // The position of the player says nothing about an earlier source.
      positionMs: isCurrentSource ? playerState.positionMs : undefined,
      durationMs: isCurrentSource ? playerState.durationMs : undefined,
      network: networkType,
      rateX100: playerState.rateX100,
      ...fields,
    })
  }

  function updateNetworkType(newType: string) {
    if (!NETWORK_TYPES.includes(newType)) return
    const previousNetwork = networkType
    networkType = newType
    const hasChanged = previousNetwork !== undefined && previousNetwork !== newType
    if (hasChanged && currentSource) write('network_changed', { previousNetwork })
  }
  // If the phone can't tell the type, the records lack it.
  getNetworkType().then(updateNetworkType, () => undefined)
  const stopWatchingNetwork = onNetworkTypeChange(updateNetworkType)

  return {
    write,
    stopWatchingNetwork,
    getSourceName: (): SourceName => currentSource?.name ?? 'none',
    setSource(name: SourceName, url: string) {
      const attempt = (currentSource?.attempt ?? 0) + 1
      currentSource = { name, url, openedAt: Date.now(), attempt, isProbed: false }
    },
    /** Records whether the current URL responds to a request at all. Runs only once for each source. */
    async probe(trigger: EventName) {
      const source = currentSource
      if (!source || source.isProbed) return
      const canProbe = networkType !== 'none' && /^https:/i.test(source.url)
      if (!canProbe) return
      source.isProbed = true
      const startedAt = Date.now()
      const request = sendUnsigned(source.url, {
        method: 'HEAD',
        headers: { 'cache-control': 'no-cache' },
        timeoutMs: PROBE_TIMEOUT_MS,
      })
      const response = await request.catch(() => undefined)
      write('media_probe', { trigger, httpStatus: response?.status, elapsedMs: msSince(startedAt) }, source)
    },
  }
}
