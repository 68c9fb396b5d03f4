import { askUnsigned, isSuccess, type Question } from '@/apis/unsigned'
import { config } from '@/config'
import { storage } from '@/platform/storage'
import { listOf } from '@/utils/lists'
import { baseOf } from '@/utils/origins'
import type { SourceType } from './options'

/** Which web domain serves an entry: the one assigned to it, else the published one, else the last known, else ours. */

export const liveApiBase = () => baseOf(config.liveApi || config.API)
const pickLiveDomain = () => baseOf(config.liveDomain || config.url)

interface DomainAnswer {
  selectedDomain?: string
  traceId?: string
  publishedDomain?: string
  fallbackDomains?: string[]
  /** Both in seconds. */
  assignmentTtl?: number
  ttl?: number
  version?: string
}

/** Nothing when it fails, in whichever way. An answer without an envelope counts if it has one of the `fields`. */
async function askForDomain(name: string, fields: Array<keyof DomainAnswer>, question?: Question) {
  const address = `${liveApiBase()}/api/v1/app/live/${name}`
  const answer = await askUnsigned<DomainAnswer>(address, question).catch(() => undefined)
  if (answer?.status !== 200) return undefined
  const { body } = answer
  if (isSuccess(body)) return body.data ?? {}
  return !Object.keys(body).length || fields.some((field) => body[field]) ? body : undefined
}

const selectDispatchedLiveDomain = (answer?: DomainAnswer) => baseOf(answer?.selectedDomain)

function selectLiveDomain({ publishedDomain, fallbackDomains }: DomainAnswer): string {
  const others = listOf(fallbackDomains)
  return [publishedDomain, ...others].map(baseOf).find(Boolean) ?? pickLiveDomain()
}

const LIVE_DOMAIN_CONFIG_CACHE_KEY = 'liveDomainConfigCache'
const USUAL_SECONDS = 300
const LEAST_SECONDS = 60

function remember(domain: string, seconds: number | undefined, version: string | undefined) {
  const expireAt = Date.now() + 1000 * Math.max(LEAST_SECONDS, Number(seconds || USUAL_SECONDS))
  storage.set(LIVE_DOMAIN_CONFIG_CACHE_KEY, { domain, version: version ?? '', expireAt })
}

function remembered(): string {
  const { domain, expireAt } = storage.get<{ domain?: string; expireAt?: number }>(LIVE_DOMAIN_CONFIG_CACHE_KEY) ?? {}
  if (Number(expireAt) > Date.now()) return baseOf(domain)
  storage.remove(LIVE_DOMAIN_CONFIG_CACHE_KEY)
  return ''
}

interface Dispatch {
  liveId: number
  traceId: string
  sourceType: SourceType
  scene: string
  shareUserId: string
  wechatH5: boolean
}

/** The live service may also replace the trace id. Fails only for WeChat, which opens no domain but an assigned one. */
export async function resolveLiveDomainAssignment(entry: Dispatch): Promise<{ domain: string; traceId: string }> {
  const { traceId } = entry
  const wechatH5 = entry.wechatH5 || entry.sourceType === 'W'
  const dispatched = await askForDomain('domain-dispatch', ['selectedDomain'], { json: { ...entry, wechatH5 } })
  const assigned = selectDispatchedLiveDomain(dispatched)
  if (dispatched && assigned) {
    remember(assigned, dispatched.assignmentTtl || dispatched.ttl, dispatched.version)
    return { domain: assigned, traceId: dispatched.traceId || traceId }
  }
  if (wechatH5) throw new Error('微信安全域名未配置或不可用')

  const published = await askForDomain('domain-config', ['publishedDomain', 'fallbackDomains'])
  const domain = published && selectLiveDomain(published)
  if (!domain) return { domain: remembered() || pickLiveDomain(), traceId }
  remember(domain, published.ttl, published.version)
  return { domain, traceId }
}
