import { sendUnsigned, isSuccess, type UnsignedRequest } from '@/apis/unsigned'
import { config } from '@/config'
import { storage } from '@/platform/storage'
import { toList } from '@/utils/lists'
import { normalizeBaseUrl } from '@/utils/origins'
import type { SourceType } from './options'

/**
 * Chooses the web domain on which a live room opens. These are tried in turn:
 * 1. the domain that the live service assigns to this entry
 * 2. the domain that it publishes for everybody
 * 3. the last known domain, from the cache
 * 4. the configured domain
 */

const LIVE_DOMAIN_CONFIG_CACHE_KEY = 'liveDomainConfigCache'
const DEFAULT_CACHE_SECONDS = 300
const MIN_CACHE_SECONDS = 60

interface CachedDomain {
  domain?: string
  version?: string
  expireAt?: number
}

/** What the live service needs to know to assign a domain. */
interface DispatchRequest {
  liveId: number
  traceId: string
  sourceType: SourceType
  scene: string
  shareUserId: string
  /** The room opens in WeChat's own browser. */
  wechatH5: boolean
}

/** The response to a request for an assigned or a published domain. */
interface DomainResponse {
  selectedDomain?: string
  traceId?: string
  publishedDomain?: string
  fallbackDomains?: string[]
  /** In seconds. */
  assignmentTtl?: number
  /** In seconds. */
  ttl?: number
  version?: string
}

export const liveApiBase = () => normalizeBaseUrl(config.liveApi || config.API)

/**
 * Returns the domain, and the trace id to use from now on, because the live service may replace the trace id. Throws if an
 * entry from WeChat gets no domain assigned, because WeChat only opens assigned domains.
 */
export async function resolveLiveDomainAssignment(
  entry: DispatchRequest,
): Promise<{ domain: string; traceId: string }> {
  const { traceId } = entry
  const wechatH5 = entry.wechatH5 || entry.sourceType === 'W'
  const assignment = await requestDomain('domain-dispatch', ['selectedDomain'], { json: { ...entry, wechatH5 } })
  const assignedDomain = selectDispatchedLiveDomain(assignment)
  if (assignment && assignedDomain) {
    cacheDomain(assignedDomain, assignment.assignmentTtl || assignment.ttl, assignment.version)
    return { domain: assignedDomain, traceId: assignment.traceId || traceId }
  }
  if (wechatH5) throw new Error('微信安全域名未配置或不可用')

  const publication = await requestDomain('domain-config', ['publishedDomain', 'fallbackDomains'])
  const publishedDomain = publication && selectLiveDomain(publication)
  if (!publishedDomain) return { domain: readCachedDomain() || pickLiveDomain(), traceId }
  cacheDomain(publishedDomain, publication.ttl, publication.version)
  return { domain: publishedDomain, traceId }
}

/**
 * Resolves with `undefined` after any error. The live service sends its response with or without an envelope. A response
 * without one only counts if it has one of the `expectedFields` or is empty.
 */
async function requestDomain(
  endpoint: string,
  expectedFields: Array<keyof DomainResponse>,
  request?: UnsignedRequest,
): Promise<DomainResponse | undefined> {
  const url = `${liveApiBase()}/api/v1/app/live/${endpoint}`
  const response = await sendUnsigned<DomainResponse>(url, request).catch(() => undefined)
  if (response?.status !== 200) return undefined
  const { body } = response
  if (isSuccess(body)) return body.data ?? {}
  const isEmpty = !Object.keys(body).length
  return isEmpty || expectedFields.some((field) => body[field]) ? body : undefined
}

const selectDispatchedLiveDomain = (assignment?: DomainResponse) => normalizeBaseUrl(assignment?.selectedDomain)

function selectLiveDomain({ publishedDomain, fallbackDomains }: DomainResponse): string {
  const domains = [publishedDomain, ...toList(fallbackDomains)]
  return domains.map(normalizeBaseUrl).find(Boolean) ?? pickLiveDomain()
}

const pickLiveDomain = () => normalizeBaseUrl(config.liveDomain || config.url)

function cacheDomain(domain: string, ttlSeconds: number | undefined, version: string | undefined) {
  const expireAt = Date.now() + 1000 * Math.max(MIN_CACHE_SECONDS, Number(ttlSeconds || DEFAULT_CACHE_SECONDS))
  storage.set(LIVE_DOMAIN_CONFIG_CACHE_KEY, { domain, version: version ?? '', expireAt })
}

/** Returns an empty string if there is no domain in the cache or if it has expired. */
function readCachedDomain(): string {
  const { domain, expireAt } = storage.get<CachedDomain>(LIVE_DOMAIN_CONFIG_CACHE_KEY) ?? {}
  if (Number(expireAt) > Date.now()) return normalizeBaseUrl(domain)
  storage.remove(LIVE_DOMAIN_CONFIG_CACHE_KEY)
  return ''
}
