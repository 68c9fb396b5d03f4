import { zarvicHandbook } from '@/apis/practice'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'

export async function getZarvicHandbook(activityId: number) {
  const { configured, html = '' } = await sendValidatedRequest(zarvicHandbook, {
    ids: { activityId },
    isValidResponse({ configured, html }) {
      if (configured === true) return typeof html === 'string'
      return configured === false
    },
    invalidResponseCode: 'ZV_HANDBOOK_RESPONSE_INVALID',
  })
  return { configured, html: configured ? html : '' }
}

interface ZarvicHandbookSection {
  id: string
  title: string
  text: string
}

/** Splits the handbook at its headings of the first three levels. */
export function handbookSections(html = ''): ZarvicHandbookSection[] {
  const visibleHtml = removeInvisibleParts(html)
  const headings = [...visibleHtml.matchAll(/<h([1-3])\b[^>]*>([\s\S]*?)<\/h\1\s*>/gi)]
  const sections = headings.map((heading, i) => ({
    title: toPlainText(heading[2]),
    text: toPlainText(visibleHtml.slice(heading.index + heading[0].length, headings[i + 1]?.index)),
  }))
  const introduction = toPlainText(visibleHtml.slice(0, headings[0]?.index))
  if (introduction) sections.unshift({ title: headings.length ? '使用说明' : '', text: introduction })
  return sections
    .filter(({ title, text }) => title || text)
    .map(({ title, text }, i) => ({ id: `section-${i}`, title: title || '手册正文', text }))
}

/** Keeps line breaks, list bullets and the addresses of links. The result may contain `<`, so never use it as HTML. */
const toPlainText = (html: string) =>
  removeInvisibleParts(html)
    .replace(/<a\b[^>]*?\shref\s*=\s*(["'])(https?:\/\/.*?)\1[^>]*>([\s\S]*?)<\/a\s*>/gi, '$3（$2）')
    .replace(/<br\b[^>]*>|<\/(?:p|div|li|h[1-6]|section|tr)\s*>/gi, '\n')
    .replace(/<li\b[^>]*>/gi, '• ')
    .replace(/<[^>]*>/g, '')
    .replace(/&(?:(amp|lt|gt|quot|apos|nbsp)|#(\d+|x[\da-f]+));/gi, decodeEntity)
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

const removeInvisibleParts = (html: string) =>
  html.replace(/<!--[\s\S]*?-->/g, '').replace(/<(head|script|style)\b[^>]*>[\s\S]*?<\/\1\s*>/gi, '')

const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }
const MAX_CODE_POINT = 0x10ffff

/** `number` is decimal, or hexadecimal after an `x`. */
function decodeEntity(entity: string, name?: string, number?: string): string {
  if (name) return ENTITIES[name.toLowerCase()]
  const codePoint = Number(`0${number}`) // `0x41` is a hexadecimal number.
  return codePoint <= MAX_CODE_POINT ? String.fromCodePoint(codePoint) : entity
}
