/**
 * Chooses the web domain on which a live room opens. These are tried in turn:
 * 1. the domain that the live service assigns to this entry
 * 2. the domain that the live service publishes for everybody. If it responds without one, the domain in the app's
 *    settings counts as published
 * 3. if the live service doesn't respond: the domain that was chosen last, if it hasn't expired
 * 4. the domain in the app's settings
 */

import { sendUnsigned, isSuccess, type UnsignedRequest } from '@/apis/unsigned'
import { config } from '@/config'
import { storage } from '@/platform/storage'
import { toList } from '@/utils/lists'
import { normalizeBaseUrl } from '@/utils/origins'
import type { SourceType } from './options'
import { getLiveServiceUrl } from './serviceUrl'

const LIVE_DOMAIN_CONFIG_CACHE_KEY = 'liveDomainConfigCache'
const DEFAULT_CACHE_SECONDS = 300
const MIN_CACHE_SECONDS = 60

interface CachedDomain {
  domain?: string
  /** The live service's version of its list of domains. It is only stored, and not read. */
  version?: string
  expireAt?: number
}

/** What the live service needs to know to assign a domain. */
interface AssignmentRequest {
  liveId: number
  traceId: string
  sourceType: SourceType
  /** What has led the user to the room, such as "share" for a shared link. */
  scene: string
  shareUserId: string
  /** Whether the room opens in WeChat. */
  wechatH5: boolean
}

/** The response to a request for an assigned or a published domain. */
interface DomainResponse {
  selectedDomain?: string
  traceId?: string
  publishedDomain?: string
  fallbackDomains?: string[]
  /** For how many seconds an assigned domain is valid. If this is missing, `ttl` counts. */
  assignmentTtl?: number
  /** For how many seconds a published domain is valid. */
  ttl?: number
  version?: string
}

/**
 * Returns the domain and the trace id to use from now on, because the live service may replace the trace id. WeChat
 * only opens assigned domains, so this throws if the room opens in WeChat and there is none.
 */
export async function resolveLiveDomainAssignment(
  request: AssignmentRequest,
): Promise<{ domain: string; traceId: string }> {
  const { traceId } = request
  // The link can also say that the user comes from WeChat.
  const wechatH5 = request.wechatH5 || request.sourceType === 'W'
  const assignment = await requestDomain('domain-dispatch', { json: { ...request, wechatH5 } })
  const assignedDomain = normalizeBaseUrl(assignment?.selectedDomain)
  if (assignment && assignedDomain) {
    cacheDomain(assignedDomain, assignment.assignmentTtl || assignment.ttl, assignment.version)
    return { domain: assignedDomain, traceId: assignment.traceId || traceId }
  }
  if (wechatH5) throw new Error('微信安全域名未配置或不可用')

  const configuredDomain = normalizeBaseUrl(config.liveDomain || config.url)
  const publishedConfig = await requestDomain('domain-config')
  const publishedDomain = publishedConfig && (getPublishedDomain(publishedConfig) ?? configuredDomain)
  if (publishedDomain) {
    cacheDomain(publishedDomain, publishedConfig.ttl, publishedConfig.version)
    return { domain: publishedDomain, traceId }
  }
  return { domain: readCachedDomain() || configuredDomain, traceId }
}

/** Asks the live service for a domain. Resolves with `undefined` after any error. */
async function requestDomain(endpoint: string, request?: UnsignedRequest): Promise<DomainResponse | undefined> {
  const url = `${getLiveServiceUrl()}/api/v1/app/live/${endpoint}`
  const response = await sendUnsigned<DomainResponse>(url, request).catch(() => undefined)
  if (response?.status !== 200) return undefined
  const { body } = response
  if (isSuccess(body)) return body.data ?? {}
  // The live service may send its response without an envelope. An error has none of these fields.
  const hasDomain = body.selectedDomain || body.publishedDomain || body.fallbackDomains
  return hasDomain ? body : undefined
}

/** Returns the first published domain that isn't blank. */
function getPublishedDomain({ publishedDomain, fallbackDomains }: DomainResponse): string | undefined {
  const domains = [publishedDomain, ...toList(fallbackDomains)]
  return domains.map(normalizeBaseUrl).find(Boolean)
}

function cacheDomain(domain: string, ttlSeconds: number | undefined, version: string | undefined) {
  const cacheSeconds = Math.max(MIN_CACHE_SECONDS, ttlSeconds || DEFAULT_CACHE_SECONDS)
  const expireAt = Date.now() + 1000 * cacheSeconds
  storage.set(LIVE_DOMAIN_CONFIG_CACHE_KEY, { domain, version: version ?? '', expireAt })
}

/** Returns the domain in the cache, or an empty string if there is none or it has expired. */
function readCachedDomain(): string {
  const { domain, expireAt = 0 } = storage.get<CachedDomain>(LIVE_DOMAIN_CONFIG_CACHE_KEY) ?? {}
  if (expireAt > Date.now()) return normalizeBaseUrl(domain)
  storage.remove(LIVE_DOMAIN_CONFIG_CACHE_KEY)
  return ''
}
