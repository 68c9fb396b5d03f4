import { askUnsigned } from '@/apis/unsigned'
import { config } from '@/config'
import { networkType, onNetworkType } from '@/platform/network'
import { randomDigits } from '../randomDigits'
import { enqueue } from './queue'
import { expiryOf, type Device } from './readings'

export type SourceName = 'none' | 'tencent' | 'oss'
interface LiveReplaySource {
  name: SourceName
  url: string
  at: number
  attempt: number
  probed?: boolean
  sawUnreadyProgress?: boolean
}
export type EventFields = Record<string, string | number | boolean | undefined>

const NETWORKS = ['wifi', '2g', '3g', '4g', '5g', 'ethernet', 'none', 'unknown']
const PROBE_MS = 3500

export const since = (at: number | undefined) => (at === undefined ? undefined : Date.now() - at)

/** Writes the records of one replay, each with the circumstances of its moment. */
export function createJournal(recordId: string | number, device: Device) {
  const session = `${Date.now().toString(36)}-${randomDigits(10)}`
  const record = /^[\w.-]{1,128}$/.test(String(recordId)) ? String(recordId) : undefined
  const now: { source?: LiveReplaySource; positionMs?: number; durationMs?: number; rateX100?: number } = {}
  const sourceName = () => now.source?.name ?? 'none'
  let network: string | undefined
  let seq = 0

  function write(event: string, fields: EventFields = {}, about = now.source) {
    enqueue({
      session,
      seq: ++seq,
      at: Date.now(),
      version: config.unifiedVersion,
      record,
      ...device,
      source: about?.name ?? 'none',
      event,
      sourceAttempt: about?.attempt,
      sourceAgeMs: since(about?.at),
      expiresAtMs: about && expiryOf(about.url),
      ...(about === now.source && { positionMs: now.positionMs, durationMs: now.durationMs }),
      network,
      rateX100: now.rateX100,
      ...fields,
    })
  }

  function hearNetwork(type: string) {
    if (!NETWORKS.includes(type)) return
    const previousNetwork = network
    network = type
    if (previousNetwork && previousNetwork !== type && now.source) write('network_changed', { previousNetwork })
  }
  networkType().then(hearNetwork, () => undefined)

  return {
    now,
    write,
    sourceName,
    close: onNetworkType(hearNetwork),
    setSource(name: SourceName, url: string) {
      now.source = { name, url, at: Date.now(), attempt: (now.source?.attempt ?? 0) + 1 }
    },
    /** Asks whether the present address answers at all, once for each source. */
    async probe(trigger: string) {
      const { source } = now
      if (!source || source.probed || network === 'none' || !/^https:/i.test(source.url)) return
      source.probed = true
      const began = Date.now()
      const question = { method: 'HEAD', headers: { 'cache-control': 'no-cache' }, patience: PROBE_MS } as const
      const answer = await askUnsigned(source.url, question).catch(() => undefined)
      write('media_probe', { trigger, httpStatus: answer?.status || undefined, elapsedMs: since(began) }, source)
    },
  }
}
export type Journal = ReturnType<typeof createJournal>
