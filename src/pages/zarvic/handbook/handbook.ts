/**
 * The handbook for the coach and the officers of a class. The staff write it as HTML, and the app shows and copies it
 * as plain text.
 */

import { zarvicHandbook } from '@/apis/programme'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'

/** Resolves with an empty `html` if the staff haven't written a handbook. `configured` is then false. */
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

/** The title of a section without a heading of its own. */
const DEFAULT_TITLE = '手册正文'

/** For example `<h2 class="a">开营</h2>`. The groups are the level of the heading and its HTML. */
const HEADING_PATTERN = /<h([1-3])\b[^>]*>([\s\S]*?)<\/h\1\s*>/gi

/** Splits the handbook into sections. Each heading of the first three levels starts one. */
export function handbookSections(html = ''): ZarvicHandbookSection[] {
  const visibleHtml = removeInvisibleParts(html)
  const headings = [...visibleHtml.matchAll(HEADING_PATTERN)]
  const sections = headings.map((heading, index) => {
    const [headingHtml, , titleHtml] = heading
    const textStart = heading.index + headingHtml.length
    const textEnd = headings[index + 1]?.index // `undefined` for the last section, which ends with the handbook.
    return { title: toPlainText(titleHtml), text: toPlainText(visibleHtml.slice(textStart, textEnd)) }
  })
  // Everything before the first heading. Without headings, this is the whole handbook.
  const introduction = toPlainText(visibleHtml.slice(0, headings[0]?.index))
  if (introduction) sections.unshift({ title: headings.length ? '使用说明' : DEFAULT_TITLE, text: introduction })
  return sections
    .filter(({ title, text }) => title || text)
    .map(({ title, text }, index) => ({ id: `section-${index}`, title: title || DEFAULT_TITLE, text }))
}

/** For example `<a href="https://example.com">网站</a>`, which becomes `网站（https://example.com）`. */
const WEB_LINK_PATTERN = /<a\b[^>]*?\shref\s*=\s*(["'])(https?:\/\/.*?)\1[^>]*>([\s\S]*?)<\/a\s*>/gi
/** For example `<br>` or `</p>`. */
const LINE_END_PATTERN = /<br\b[^>]*>|<\/(?:p|div|li|h[1-6]|section|tr)\s*>/gi
/** For example `&amp;`, `&#65;` or `&#x41;`. */
const ENTITY_PATTERN = /&(?:(amp|lt|gt|quot|apos|nbsp)|#(\d+|x[\da-f]+));/gi

/** Keeps line breaks, list bullets and the URLs of links. The result may contain `<`, so never use it as HTML. */
const toPlainText = (html: string) =>
  removeInvisibleParts(html) // Again, since removing a part can join the text around it to another invisible part.
    .replace(WEB_LINK_PATTERN, '$3（$2）')
    .replace(LINE_END_PATTERN, '\n')
    .replace(/<li\b[^>]*>/gi, '• ')
    .replace(/<[^>]*>/g, '')
    .replace(ENTITY_PATTERN, decodeEntity)
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

/** Removes comments, styles and scripts. */
const removeInvisibleParts = (html: string) =>
  html.replace(/<!--[\s\S]*?-->/g, '').replace(/<(head|script|style)\b[^>]*>[\s\S]*?<\/\1\s*>/gi, '')

const NAMED_ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }
/** There are no characters with higher numbers. */
const MAX_CODE_POINT = 0x10ffff

/** An entity has either a name or a code. The code is decimal (`65`), or hexadecimal after an `x` (`x41`). */
function decodeEntity(entity: string, name?: string, code?: string): string {
  if (name) return NAMED_ENTITIES[name.toLowerCase()]
  const codePoint = Number(`0${code}`) // With the zero, `x41` becomes `0x41`.
  return codePoint <= MAX_CODE_POINT ? String.fromCodePoint(codePoint) : entity
}
