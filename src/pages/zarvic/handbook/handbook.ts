/**
 * The handbook for the coach and the officers of a class. The staff write it as HTML, and the app shows and copies it
 * as plain text.
 */

import { zarvicHandbook } from '@/apis/programme'
import { sendValidatedRequest } from '@/features/programme/validatedRequest'

/** Loads the handbook. If the staff haven't written one, `configured` is false and `html` is empty. */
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

/** The title of what stands before the first heading. */
const INTRODUCTION_TITLE = '使用说明'

/** The title of a section whose heading is empty, and of a handbook without headings. */
const DEFAULT_TITLE = '手册正文'

/** Matches a heading, such as `<h2 class="a">开营</h2>`. The groups are the level of the heading and its HTML. */
const HEADING_PATTERN = /<h([1-3])\b[^>]*>([\s\S]*?)<\/h\1\s*>/gi

/** Splits the handbook into sections. Each heading of the first three levels starts one. */
export function splitIntoSections(html: string): ZarvicHandbookSection[] {
  const visibleHtml = removeInvisibleParts(html) // Headings in a comment must not start a section.
  const headings = [...visibleHtml.matchAll(HEADING_PATTERN)]
  const chapters = headings.map((heading, index) => {
    const [headingHtml, , titleHtml] = heading
    const textStart = heading.index + headingHtml.length
    const textEnd = headings[index + 1]?.index // `undefined` for the last chapter, which ends with the handbook.
    return { title: toPlainText(titleHtml), text: toPlainText(visibleHtml.slice(textStart, textEnd)) }
  })
  // Everything before the first heading. Without headings, this is the whole handbook.
  const introduction = {
    title: headings.length ? INTRODUCTION_TITLE : DEFAULT_TITLE,
    text: toPlainText(visibleHtml.slice(0, headings[0]?.index)),
  }
  const sections = introduction.text ? [introduction, ...chapters] : chapters
  return sections
    .filter(({ title, text }) => title || text)
    .map(({ title, text }, index) => ({ id: `section-${index}`, title: title || DEFAULT_TITLE, text }))
}

/** Matches a link, such as `<a href="https://example.com">网站</a>`, which becomes `网站（https://example.com）`. */
const WEB_LINK_PATTERN =
  /<a\b[^>]*?\shref\s*=\s*(?<quote>["'])(?<url>https?:\/\/.*?)\k<quote>[^>]*>(?<label>[\s\S]*?)<\/a\s*>/gi

/** Matches what ends a line, such as `<br>` or `</p>`. */
const LINE_END_PATTERN = /<br\b[^>]*>|<\/(?:p|div|li|h[1-6]|section|tr)\s*>/gi

/** The end of a cell in a table. Without a space there, the numbers of two cells would look like one. */
const CELL_END_PATTERN = /<\/t[dh]\s*>/gi

/** Matches an entity, such as `&amp;`, `&#65;` or `&#x41;`. */
const ENTITY_PATTERN = /&(?:(amp|lt|gt|quot|apos|nbsp)|#(\d+|x[\da-f]+));/gi

/**
 * Converts HTML to text, with line breaks, list bullets and the URLs of links. The result may contain `<`, so never use
 * it as HTML.
 */
function toPlainText(html: string): string {
  return removeInvisibleParts(html)
    .replace(WEB_LINK_PATTERN, '$<label>（$<url>）')
    .replace(LINE_END_PATTERN, '\n')
    .replace(CELL_END_PATTERN, ' ')
    .replace(/<li\b[^>]*>/gi, '• ')
    .replace(/<[^>]*>/g, '')
    .replace(ENTITY_PATTERN, decodeEntity)
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}

/** Removes comments, styles and scripts. */
function removeInvisibleParts(html: string): string {
  return html.replace(/<!--[\s\S]*?-->/g, '').replace(/<(head|script|style)\b[^>]*>[\s\S]*?<\/\1\s*>/gi, '')
}

const NAMED_ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }

/** There are no characters with higher numbers. */
const MAX_CODE_POINT = 0x10ffff

/** An entity has either a name or a code. The code is decimal (`65`), or hexadecimal after an `x` (`x41`). */
function decodeEntity(entity: string, name?: string, code?: string): string {
  if (name) return NAMED_ENTITIES[name.toLowerCase()]
  const codePoint = Number(`0${code}`) // With the zero, `x41` becomes `0x41`.
  return codePoint <= MAX_CODE_POINT ? String.fromCodePoint(codePoint) : entity
}

// The platform's name for this function.
export { splitIntoSections as handbookSections }
