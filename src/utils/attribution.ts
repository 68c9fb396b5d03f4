import { isWebAddress } from './origins'

/** A menu or pop-up entry as the server sends it; some fields have two names. */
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

/** How the companion AI product is recognised. */
export interface AiProduct {
  appId: string
  originalId: string
  host: string
}

type SourceType = 'app' | 'h5' | 'official_account' | 'mini_program'

const SOURCE_TYPES: readonly string[] = ['app', 'h5', 'official_account', 'mini_program'] satisfies SourceType[]
const PRODUCT_NAMES = ['vlmr_ai', 'velmora_ai']
const SOURCE_NAMES = ['source_platform', 'source_type']

const tidy = (text?: string) => String(text ?? '').trim()
// A setting that was left empty must not match an entry without the field.
const same = (text: string | undefined, setting: string) => setting !== '' && tidy(text) === setting

/** Whether an entry, or a bare link, leads to the companion AI product. */
export function isVlmrAITarget(link: QuickLink | string, product: AiProduct): boolean {
  const entry = typeof link === 'string' ? ({ url: link } as QuickLink) : link
  return (
    PRODUCT_NAMES.includes(tidy(entry.targetProduct || entry.target_product).toLowerCase()) ||
    same(entry.miniProgramAppId || entry.appId, product.appId) ||
    same(entry.miniProgramOriginalId || entry.originalId, product.originalId) ||
    same(webHost(tidy(entry.url || entry.jumpUrl || entry.linkUrl)), product.host.toLowerCase())
  )
}

function webHost(address: string): string {
  if (!isWebAddress(address)) return ''
  try {
    return new URL(address).host
  } catch {
    return ''
  }
}

/** Tells the AI product where its visitor comes from; links to anything else only lose outer blanks. */
export function appendVlmrSourceAttribution(
  link: string,
  sourceType: string,
  entry: QuickLink | string,
  product: AiProduct,
): string {
  const trimmed = tidy(link)
  if (!trimmed || !isVlmrAITarget(entry, product)) return trimmed
  const [address, ...rest] = trimmed.split('?')
  const kept = rest
    .join('?')
    .split('&')
    .filter((part) => part && !SOURCE_NAMES.includes(nameOf(part)))
  const source = SOURCE_TYPES.includes(sourceType) ? sourceType : 'unknown'
  return `${address}?${[...kept, 'source_platform=vlmr', `source_type=${source}`].join('&')}`
}

function nameOf(part: string): string {
  const name = part.split('=')[0]
  try {
    return decodeURIComponent(name.replace(/\+/g, ' '))
  } catch {
    return name
  }
}

/** `/pages/index/index?id=1` as `pages/index/index.html?id=1`. */
export function formatWechatOpenTagPath(path?: string): string {
  const trimmed = tidy(path).replace(/^\/+/, '')
  if (!trimmed) return ''
  const [, page, query] = /^([^?]*)(.*)$/s.exec(trimmed) as RegExpExecArray
  return (page.endsWith('.html') ? page : `${page}.html`) + query
}

/** The number by which a launch names the mini program's edition. */
export const getMiniProgramType = (edition?: string) => (edition === 'develop' ? 1 : edition === 'trial' ? 2 : 0)
