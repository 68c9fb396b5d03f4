/**
 * Chooses the web domain on which a live room opens. These are tried in turn:
 * 1. the domain that the live service assigns to this entry
 * 2. the domain that the live service publishes for everybody
 * 3. the domain that was chosen last, if it hasn't expired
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
  /** The version that the live service has sent with the domain. The app doesn't read it. */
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
  /** The room opens in WeChat. */
  wechatH5: boolean
}

/** The response to a request for an assigned or a published domain. */
interface DomainResponse {
  selectedDomain?: string
  traceId?: string
  publishedDomain?: string
  fallbackDomains?: string[]
  /** For how many seconds an assigned domain is valid. */
  assignmentTtl?: number
  /** For how many seconds any domain is valid. */
  ttl?: number
  version?: string
}

/**
 * Returns the domain, and the trace id to use from now on, because the live service may replace the trace id. Throws if
 * a room that opens in WeChat gets no domain assigned, because WeChat opens no others.
 */
export async function resolveLiveDomainAssignment(
  request: AssignmentRequest,
): Promise<{ domain: string; traceId: string }> {
  const { traceId } = request
  const wechatH5 = request.wechatH5 || request.sourceType === 'W'
  const assignment = await requestDomain('domain-dispatch', ['selectedDomain'], { json: { ...request, wechatH5 } })
  const assignedDomain = selectDispatchedLiveDomain(assignment)
  if (assignment && assignedDomain) {
    cacheDomain(assignedDomain, assignment.assignmentTtl || assignment.ttl, assignment.version)
    return { domain: assignedDomain, traceId: assignment.traceId || traceId }
  }
  if (wechatH5) throw new Error('微信安全域名未配置或不可用')

  const publication = await requestDomain('domain-config', ['publishedDomain', 'fallbackDomains'])
  const publishedDomain = publication && selectLiveDomain(publication)
  if (publishedDomain) {
    cacheDomain(publishedDomain, publication.ttl, publication.version)
    return { domain: publishedDomain, traceId }
  }
  return { domain: readCachedDomain() || pickLiveDomain(), traceId }
}

/**
 * Resolves with `undefined` after any error. The live service sends its response with or without an envelope. A
 * response without one only counts if it has one of the `expectedFields` or is empty.
 */
async function requestDomain(
  endpoint: string,
  expectedFields: Array<keyof DomainResponse>,
  request?: UnsignedRequest,
): Promise<DomainResponse | undefined> {
  const url = `${getLiveServiceUrl()}/api/v1/app/live/${endpoint}`
  const response = await sendUnsigned<DomainResponse>(url, request).catch(() => undefined)
  if (response?.status !== 200) return undefined
  const { body } = response
  if (isSuccess(body)) return body.data ?? {}
  const isEmpty = response.isJson && Object.keys(body).length === 0
  const hasExpectedField = expectedFields.some((field) => body[field])
  return isEmpty || hasExpectedField ? body : undefined
}

const selectDispatchedLiveDomain = (assignment?: DomainResponse) => normalizeBaseUrl(assignment?.selectedDomain)

/**
 * Returns the first published domain. If the live service publishes none, the one in the app's settings counts as
 * published.
 */
function selectLiveDomain({ publishedDomain, fallbackDomains }: DomainResponse): string {
  const domains = [publishedDomain, ...toList(fallbackDomains)]
  return domains.map(normalizeBaseUrl).find(Boolean) ?? pickLiveDomain()
}

/** Returns the domain in the app's settings. */
const pickLiveDomain = () => normalizeBaseUrl(config.liveDomain || config.url)

function cacheDomain(domain: string, ttlSeconds: number | undefined, version: string | undefined) {
  const cacheSeconds = Math.max(MIN_CACHE_SECONDS, Number(ttlSeconds || DEFAULT_CACHE_SECONDS))
  const expireAt = Date.now() + 1000 * cacheSeconds
  storage.set(LIVE_DOMAIN_CONFIG_CACHE_KEY, { domain, version: version ?? '', expireAt })
}

/** Returns an empty string if there is no domain in the cache or if it has expired. */
function readCachedDomain(): string {
  const { domain, expireAt } = storage.get<CachedDomain>(LIVE_DOMAIN_CONFIG_CACHE_KEY) ?? {}
  if (Number(expireAt) > Date.now()) return normalizeBaseUrl(domain)
  storage.remove(LIVE_DOMAIN_CONFIG_CACHE_KEY)
  return ''
}
