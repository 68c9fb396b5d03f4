import { zarvicHandbook } from '@/apis/practice'
import { askChecked } from '@/features/programme/service'

export async function getZarvicHandbook(activityId: number) {
  const { configured, html = '' } = await askChecked(zarvicHandbook, {
    ids: { activityId },
    shaped: ({ configured, html }) => configured === false || (configured === true && typeof html === 'string'),
    invalid: 'ZV_HANDBOOK_RESPONSE_INVALID',
  })
  return { configured, html: configured ? html : '' }
}

const withoutHidden = (html: string) =>
  html.replace(/<!--[\s\S]*?-->/g, '').replace(/<(head|script|style)\b[^>]*>[\s\S]*?<\/\1\s*>/gi, '')

const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }
const LAST_CODE_POINT = 0x10ffff

function decode(entity: string, name?: string, digits?: string): string {
  if (name) return ENTITIES[name.toLowerCase()]
  const code = Number(`0${digits}`)
  return code <= LAST_CODE_POINT ? String.fromCodePoint(code) : entity
}

/** The result is only ever shown as text. */
const plainText = (html: string) =>
  withoutHidden(html)
    .replace(/<a\b[^>]*?\shref\s*=\s*(["'])(https?:\/\/.*?)\1[^>]*>([\s\S]*?)<\/a\s*>/gi, '$3（$2）')
    .replace(/<br\b[^>]*>|<\/(?:p|div|li|h[1-6]|section|tr)\s*>/gi, '\n')
    .replace(/<li\b[^>]*>/gi, '• ')
    .replace(/<[^>]*>/g, '')
    .replace(/&(?:(amp|lt|gt|quot|apos|nbsp)|#(\d+|x[\da-f]+));/gi, decode)
    .replace(/[ \t]+\n/g, '\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

interface ZarvicHandbookSection {
  id: string
  title: string
  text: string
}

/** Headings of the first three levels begin a section. */
export function handbookSections(html = ''): ZarvicHandbookSection[] {
  const source = withoutHidden(html)
  const headings = [...source.matchAll(/<h([1-3])\b[^>]*>([\s\S]*?)<\/h\1\s*>/gi)]
  const opening = plainText(source.slice(0, headings[0]?.index))
  const parts = headings.map((heading, i) => ({
    title: plainText(heading[2]),
    text: plainText(source.slice(heading.index + heading[0].length, headings[i + 1]?.index)),
  }))
  if (opening) parts.unshift({ title: headings.length ? '使用说明' : '', text: opening })
  return parts
    .filter(({ title, text }) => title || text)
    .map(({ title, text }, i) => ({ id: `section-${i}`, title: title || '手册正文', text }))
}
