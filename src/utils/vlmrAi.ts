import { isHttpUrl } from './origins'

/**
 * Vlmr AI is a companion product with a website and a mini program of its own. Links that lead there tell it from which
 * of the platform's apps the user comes.
 */

/** An entry of a menu or a pop-up, as the server sends it. Some fields come under either of two names. */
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

/** By these values, links to Vlmr AI are recognized. An empty value matches no link. */
export interface VlmrAiSettings {
  /** The two ids that WeChat has given to the mini program. */
  appId: string
  originalId: string
  /** The host of the website. */
  host: string
}

/** The apps that can link to Vlmr AI. */
const SOURCE_TYPES = ['app', 'h5', 'official_account', 'mini_program']
const PRODUCT_NAMES = ['vlmr_ai', 'velmora_ai']
const SOURCE_PARAMETERS = ['source_platform', 'source_type']

/** Whether a quick link, or a URL alone, leads to Vlmr AI. */
export function isVlmrAITarget(target: QuickLink | string, vlmrAi: VlmrAiSettings): boolean {
  const quickLink: QuickLink = typeof target === 'string' ? { url: target } : target
  const productName = trim(quickLink.targetProduct || quickLink.target_product).toLowerCase()
  if (PRODUCT_NAMES.includes(productName)) return true
  const url = trim(quickLink.url || quickLink.jumpUrl || quickLink.linkUrl)
  return (
    matchesSetting(quickLink.miniProgramAppId || quickLink.appId, vlmrAi.appId) ||
    matchesSetting(quickLink.miniProgramOriginalId || quickLink.originalId, vlmrAi.originalId) ||
    matchesSetting(getHost(url), vlmrAi.host.toLowerCase())
  )
}

/** Adds the source to a URL or to the path of a mini program, if `target` leads to Vlmr AI. Others are only trimmed. */
export function appendVlmrSourceAttribution(
  url: string,
  sourceType: string,
  target: QuickLink | string,
  vlmrAi: VlmrAiSettings,
): string {
  const trimmedUrl = trim(url)
  if (!trimmedUrl || !isVlmrAITarget(target, vlmrAi)) return trimmedUrl
  const [address, ...queryParts] = trimmedUrl.split('?')
  const otherParameters = queryParts
    .join('?')
    .split('&')
    .filter((parameter) => parameter && !SOURCE_PARAMETERS.includes(getParameterName(parameter)))
  const source = SOURCE_TYPES.includes(sourceType) ? sourceType : 'unknown'
  return `${address}?${[...otherParameters, 'source_platform=vlmr', `source_type=${source}`].join('&')}`
}

const trim = (value?: string) => String(value ?? '').trim()

const matchesSetting = (value: string | undefined, setting: string) => setting !== '' && trim(value) === setting

/** Returns an empty string for everything that isn't a valid web address. */
function getHost(url: string): string {
  if (!isHttpUrl(url)) return ''
  try {
    return new URL(url).host
  } catch {
    return ''
  }
}

/** Returns the decoded name, so that `source%5Ftype=h5` counts as `source_type`. */
function getParameterName(parameter: string): string {
  const name = parameter.split('=')[0]
  try {
    return decodeURIComponent(name.replace(/\+/g, ' '))
  } catch {
    return name
  }
}
