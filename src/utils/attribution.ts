import { isWebAddress } from './origins'

/** Tells the companion AI product from which of the platform's apps a visitor comes. */

/** An entry of a menu or pop-up. Some fields come under either of two names. */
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

/** How links to the companion AI product are recognised. */
export interface AiProduct {
  appId: string
  originalId: string
  host: string
}

type SourceType = 'app' | 'h5' | 'official_account' | 'mini_program'

const SOURCE_TYPES: readonly string[] = ['app', 'h5', 'official_account', 'mini_program'] satisfies SourceType[]
const PRODUCT_NAMES = ['vlmr_ai', 'velmora_ai']
const SOURCE_PARAMETERS = ['source_platform', 'source_type']

/** Whether an entry, or a link alone, leads to the companion AI product. */
export function isVlmrAITarget(link: QuickLink | string, product: AiProduct): boolean {
  const entry: QuickLink = typeof link === 'string' ? { url: link } : link
  const productName = trim(entry.targetProduct || entry.target_product).toLowerCase()
  const address = trim(entry.url || entry.jumpUrl || entry.linkUrl)
  return (
    PRODUCT_NAMES.includes(productName) ||
    matchesSetting(entry.miniProgramAppId || entry.appId, product.appId) ||
    matchesSetting(entry.miniProgramOriginalId || entry.originalId, product.originalId) ||
    matchesSetting(getHost(address), product.host.toLowerCase())
  )
}

/** Adds the source to a link if `entry` leads to the AI product. Other links are only trimmed. */
export function appendVlmrSourceAttribution(
  link: string,
  sourceType: string,
  entry: QuickLink | string,
  product: AiProduct,
): string {
  const trimmedLink = trim(link)
  if (!trimmedLink || !isVlmrAITarget(entry, product)) return trimmedLink
  const [address, ...queryParts] = trimmedLink.split('?')
  const otherParameters = queryParts
    .join('?')
    .split('&')
    .filter((parameter) => parameter && !SOURCE_PARAMETERS.includes(getParameterName(parameter)))
  const source = SOURCE_TYPES.includes(sourceType) ? sourceType : 'unknown'
  return `${address}?${[...otherParameters, 'source_platform=vlmr', `source_type=${source}`].join('&')}`
}

/** `/pages/index/index?id=1` becomes `pages/index/index.html?id=1`. */
export function formatWechatOpenTagPath(path?: string): string {
  const trimmedPath = trim(path).replace(/^\/+/, '')
  if (!trimmedPath) return ''
  const [, page, query] = /^([^?]*)(.*)$/s.exec(trimmedPath) as RegExpExecArray
  return (page.endsWith('.html') ? page : `${page}.html`) + query
}

/** The number of a mini program's version: 0 release, 1 development, 2 trial. */
export function getMiniProgramType(version?: string): number {
  if (version === 'develop') return 1
  if (version === 'trial') return 2
  return 0
}

const trim = (text?: string) => String(text ?? '').trim()

/** An empty setting matches nothing; otherwise it would match entries without the field. */
const matchesSetting = (text: string | undefined, setting: string) => setting !== '' && trim(text) === setting

function getHost(address: string): string {
  if (!isWebAddress(address)) return ''
  try {
    return new URL(address).host
  } catch {
    return ''
  }
}

function getParameterName(parameter: string): string {
  const name = parameter.split('=')[0]
  try {
    return decodeURIComponent(name.replace(/\+/g, ' '))
  } catch {
    return name
  }
}
