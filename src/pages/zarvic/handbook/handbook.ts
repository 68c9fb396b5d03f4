import { zarvicHandbook } from '@/apis/programme'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'

/**
 * The handbook for the coach of a class, and for the cadres: students who help to manage the class. The staff write it
 * as HTML, and the app shows and copies it as plain text.
 */

export async function getZarvicHandbook(activityId: number) {
  const { configured, html = '' } = await sendValidatedRequest(zarvicHandbook, {
    ids: { activityId },
    isValidResponse: (response) =>
      response.configured === false || (response.configured === true && typeof response.html === 'string'),
    invalidResponseCode: 'ZV_HANDBOOK_RESPONSE_INVALID',
  })
  return { configured, html: configured ? html : '' }
}

interface ZarvicHandbookSection {
  id: string
  title: string
  text: string
}

/** For example `<h2 class="a">开营</h2>`. The groups are the level of the heading and its HTML. */
const HEADING = /<h([1-3])\b[^>]*>([\s\S]*?)<\/h\1\s*>/gi

/** Splits the handbook at its headings of the first three levels. */
export function handbookSections(html = ''): ZarvicHandbookSection[] {
  const visibleHtml = removeInvisibleParts(html)
  const headings = [...visibleHtml.matchAll(HEADING)]
  const sections = headings.map((heading, index) => {
    const textStart = heading.index + heading[0].length
    const nextHeading = headings[index + 1]
    return { title: toPlainText(heading[2]), text: toPlainText(visibleHtml.slice(textStart, nextHeading?.index)) }
  })
  const introduction = toPlainText(visibleHtml.slice(0, headings[0]?.index))
  if (introduction) sections.unshift({ title: headings.length ? '使用说明' : '', text: introduction })
  return sections
    .filter(({ title, text }) => title || text)
    .map(({ title, text }, index) => ({ id: `section-${index}`, title: title || '手册正文', text }))
}

/** For example `<a href="https://example.com">网站</a>`, which becomes `网站（https://example.com）`. */
const WEB_LINK = /<a\b[^>]*?\shref\s*=\s*(["'])(https?:\/\/.*?)\1[^>]*>([\s\S]*?)<\/a\s*>/gi
/** For example `<br>` or `</p>`. */
const LINE_END = /<br\b[^>]*>|<\/(?:p|div|li|h[1-6]|section|tr)\s*>/gi
/** For example `&amp;`, `&#65;` or `&#x41;`. */
const ENTITY = /&(?:(amp|lt|gt|quot|apos|nbsp)|#(\d+|x[\da-f]+));/gi

/** Keeps line breaks, list bullets and the URLs of links. The result may contain `<`, so never use it as HTML. */
const toPlainText = (html: string) =>
  removeInvisibleParts(html)
    .replace(WEB_LINK, '$3（$2）')
    .replace(LINE_END, '\n')
    .replace(/<li\b[^>]*>/gi, '• ')
    .replace(/<[^>]*>/g, '')
    .replace(ENTITY, decodeEntity)
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

/** Removes comments, styles and scripts. */
const removeInvisibleParts = (html: string) =>
  html.replace(/<!--[\s\S]*?-->/g, '').replace(/<(head|script|style)\b[^>]*>[\s\S]*?<\/\1\s*>/gi, '')

const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }
const MAX_CODE_POINT = 0x10ffff

/** `number` is decimal (`65`), or hexadecimal after an `x` (`x41`). */
function decodeEntity(entity: string, name?: string, number?: string): string {
  if (name) return ENTITIES[name.toLowerCase()]
  const codePoint = Number(`0${number}`) // With the zero, `x41` becomes `0x41`.
  return codePoint <= MAX_CODE_POINT ? String.fromCodePoint(codePoint) : entity
}
