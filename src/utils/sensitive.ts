import { escapeHtml } from './html'

interface Range {
  start: number
  end: number
}
interface Excerpt extends Range {
  /** The sensitive words in this excerpt. */
  marks: Range[]
}

export const escapeRegExp = (word: string) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/**
 * Shows the user why a text was rejected. Returns HTML with the sensitive words in red, and `context`
 * characters of the text around them.
 */
export function sensitiveContent(text: string, words?: string[] | null, context = 10): string {
  if (!text) return ''
  if (!words?.length) return escapeHtml(text)
  const singleLine = text.replace(/\r\n/g, '')
  const found = findWords(singleLine, words)
  if (!found.length) return escapeHtml(singleLine)
  return toExcerpts(found, singleLine.length, context)
    .map((excerpt) => toHtml(singleLine, excerpt))
    .join('<br><br>')
}

function findWords(text: string, words: string[]): Range[] {
  return [...new Set(words)]
    .filter(Boolean)
    .flatMap((word) => [...text.matchAll(new RegExp(escapeRegExp(word), 'gi'))])
    .map((match) => ({ start: match.index, end: match.index + match[0].length }))
    .sort((a, b) => a.start - b.start)
}

/** Words that are close to each other share one excerpt. */
function toExcerpts(words: Range[], textLength: number, context: number): Excerpt[] {
  const excerpts: Excerpt[] = []
  for (const word of words) {
    const start = Math.max(0, word.start - context)
    const end = Math.min(textLength, word.end + context)
    const lastExcerpt = excerpts.at(-1)
    if (lastExcerpt && start <= lastExcerpt.end + context) {
      lastExcerpt.end = Math.max(lastExcerpt.end, end)
      addMark(lastExcerpt.marks, word)
    } else {
      excerpts.push({ start, end, marks: [{ ...word }] })
    }
  }
  return excerpts
}

/** Words that overlap share one mark. Otherwise their common characters would be shown twice. */
function addMark(marks: Range[], word: Range) {
  const lastMark = marks[marks.length - 1]
  if (word.start < lastMark.end) lastMark.end = Math.max(lastMark.end, word.end)
  else marks.push({ ...word })
}

function toHtml(text: string, { start, end, marks }: Excerpt): string {
  let html = start > 0 ? '...' : ''
  let position = start
  for (const mark of marks) {
    html += escapeHtml(text.slice(position, mark.start))
    html += `<span style='color:red'>${escapeHtml(text.slice(mark.start, mark.end))}</span>`
    position = mark.end
  }
  html += escapeHtml(text.slice(position, end))
  return end < text.length ? `${html}...` : html
}
