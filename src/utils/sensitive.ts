import { escapeHtml } from './html'

/** Positions in the text: from `start` up to, but not including, `end`. */
interface TextRange {
  start: number
  end: number
}

/** A part of the text that is shown, as positions in the whole text. */
interface Excerpt extends TextRange {
  /** The sensitive words in this excerpt. */
  marks: TextRange[]
}

/** Escapes the characters that have a special meaning in regular expressions. */
export const escapeRegExp = (word: string) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/**
 * Shows the user why a text was rejected. Returns HTML with the sensitive words in red, and with `contextLength`
 * characters of the text before and after them.
 */
export function markSensitiveWords(text: string, words?: string[] | null, contextLength = 10): string {
  if (!text) return ''
  if (!words?.length) return escapeHtml(text)
  // Without line breaks, a word is found even if one splits it.
  const singleLine = text.replace(/\r\n/g, '')
  const matches = findMatches(singleLine, words)
  if (!matches.length) return escapeHtml(singleLine)
  return toExcerpts(matches, singleLine.length, contextLength)
    .map((excerpt) => toHtml(singleLine, excerpt))
    .join('<br><br>')
}

function findMatches(text: string, words: string[]): TextRange[] {
  return words
    .filter(Boolean) // An empty word would match everywhere.
    .flatMap((word) => [...text.matchAll(new RegExp(escapeRegExp(word), 'gi'))])
    .map((match) => ({ start: match.index, end: match.index + match[0].length }))
    .sort((a, b) => a.start - b.start)
}

/**
 * Returns the excerpts that show the words. Two words share one excerpt if there would be at most `contextLength`
 * characters between their excerpts.
 */
function toExcerpts(matches: TextRange[], textLength: number, contextLength: number): Excerpt[] {
  const excerpts: Excerpt[] = []
  for (const match of matches) {
    const start = Math.max(0, match.start - contextLength)
    const end = Math.min(textLength, match.end + contextLength)
    const lastExcerpt = excerpts.at(-1)
    if (lastExcerpt && start <= lastExcerpt.end + contextLength) {
      lastExcerpt.end = Math.max(lastExcerpt.end, end)
      addMark(lastExcerpt.marks, match)
    } else {
      excerpts.push({ start, end, marks: [{ ...match }] })
    }
  }
  return excerpts
}

/** Adds a mark for a word. Words that overlap share one mark, because their common characters would be shown twice. */
function addMark(marks: TextRange[], match: TextRange) {
  const lastMark = marks[marks.length - 1]
  if (match.start < lastMark.end) lastMark.end = Math.max(lastMark.end, match.end)
  else marks.push({ ...match })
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

// The platform's name for this function.
export { markSensitiveWords as sensitiveContent }
