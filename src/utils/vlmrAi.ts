/**
 * Vlmr AI is a companion product with its own website and mini program. Links to it carry query parameters that name
 * the app the user came from.
 */

import { isHttpUrl } from './origins'

/**
 * An entry of a menu or a pop-up, as the server sends it. Some fields have several names, depending on the endpoint.
 */
export interface QuickLink {
  type?: number | string
  url?: string
  jumpUrl?: string
  linkUrl?: string
  miniProgramAppId?: string
  appId?: string
  miniProgramOriginalId?: string
  originalId?: string
  miniProgramPagePath?: string
  miniProgramEnvVersion?: string
  targetProduct?: string
  target_product?: string
}

/** Identifies links to Vlmr AI. An empty value matches nothing. */
export interface VlmrAiSettings {
  /** The two ids that WeChat has given to the mini program. */
  appId: string
  originalId: string
  /** The host of the website. */
  host: string
}

const PRODUCT_NAMES = ['vlmr_ai', 'velmora_ai']

/** The values of `source_type` that Vlmr AI knows. */
const KNOWN_SOURCE_TYPES = ['app', 'h5', 'official_account', 'mini_program']

/** Whether a quick link, or a URL alone, leads to Vlmr AI. */
export function isVlmrAiLink(link: QuickLink | string, settings: VlmrAiSettings): boolean {
  const { productName, url, appId, originalId } = readLink(typeof link === 'string' ? { url: link } : link)
  if (PRODUCT_NAMES.includes(productName)) return true
  return (
    matchesSetting(appId, settings.appId) ||
    matchesSetting(originalId, settings.originalId) ||
    matchesSetting(getHost(url), settings.host.toLowerCase())
  )
}

/**
 * Adds query parameters to a URL or to a mini program's page path, which say from which app the user comes. If `link`,
 * from which `urlOrPagePath` was taken, doesn't lead to Vlmr AI, `urlOrPagePath` is only trimmed.
 */
export function addTrafficSource(
  urlOrPagePath: string,
  sourceType: string,
  link: QuickLink | string,
  settings: VlmrAiSettings,
): string {
  const trimmedUrl = toTrimmedText(urlOrPagePath)
  if (!trimmedUrl || !isVlmrAiLink(link, settings)) return trimmedUrl

  const sourceParameters: Record<string, string> = {
    source_platform: 'vlmr',
    source_type: KNOWN_SOURCE_TYPES.includes(sourceType) ? sourceType : 'unknown',
  }
  // Everything after the first "?" counts as the query, even another "?" or a "#". So the new parameters are at the
  // very end of the URL.
  const [address, ...queryParts] = trimmedUrl.split('?')
  const parameters = queryParts.join('?').split('&').filter(Boolean)
  const sourceNames = Object.keys(sourceParameters)
  const otherParameters = parameters.filter((parameter) => !sourceNames.includes(getParameterName(parameter)))
  const newParameters = Object.entries(sourceParameters).map(([name, value]) => `${name}=${value}`)
  return `${address}?${[...otherParameters, ...newParameters].join('&')}`
}

/** Reads the fields that have several names. */
const readLink = (link: QuickLink) => ({
  productName: toTrimmedText(link.targetProduct || link.target_product).toLowerCase(),
  url: toTrimmedText(link.url || link.jumpUrl || link.linkUrl),
  appId: toTrimmedText(link.miniProgramAppId || link.appId),
  originalId: toTrimmedText(link.miniProgramOriginalId || link.originalId),
})

const toTrimmedText = (value?: string) => String(value ?? '').trim()

const matchesSetting = (value: string, setting: string) => setting !== '' && value === setting

/** Returns the host of a URL, or an empty string for everything that isn't a valid URL of a website. */
function getHost(url: string): string {
  if (!isHttpUrl(url)) return ''
  try {
    return new URL(url).host
  } catch {
    return ''
  }
}

/** Returns the decoded name of a query parameter, so that `source%5Ftype=h5` counts as `source_type`. */
function getParameterName(parameter: string): string {
  const name = parameter.split('=')[0]
  try {
    return decodeURIComponent(name.replace(/\+/g, ' '))
  } catch {
    return name
  }
}

// The platform's names for these functions.
export { addTrafficSource as appendVlmrSourceAttribution, isVlmrAiLink as isVlmrAITarget }
