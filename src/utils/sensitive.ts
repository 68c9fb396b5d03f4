import { escapeHtml } from './html'

interface Span {
  start: number
  end: number
}
interface Excerpt extends Span {
  marks: Span[]
}

export const escapeRegExp = (word: string) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

/** HTML with the stretches of a refused text around its sensitive words, the words in red. */
export function sensitiveContent(text: string, words?: string[] | null, context = 10): string {
  if (!text) return ''
  if (!words?.length) return escapeHtml(text)
  const plain = text.replace(/\r\n/g, '')
  const found = findWords(plain, words)
  if (!found.length) return escapeHtml(plain)
  return excerptsAround(found, plain.length, context)
    .map((excerpt) => draw(plain, excerpt))
    .join('<br><br>')
}

function findWords(text: string, words: string[]): Span[] {
  return [...new Set(words)]
    .filter(Boolean)
    .flatMap((word) => [...text.matchAll(new RegExp(escapeRegExp(word), 'gi'))])
    .map((match) => ({ start: match.index, end: match.index + match[0].length }))
    .sort((a, b) => a.start - b.start)
}

function excerptsAround(found: Span[], length: number, context: number): Excerpt[] {
  const excerpts: Excerpt[] = []
  for (const word of found) {
    const start = Math.max(0, word.start - context)
    const end = Math.min(length, word.end + context)
    const last = excerpts.at(-1)
    if (last && start <= last.end + context) {
      last.end = Math.max(last.end, end)
      addMark(last.marks, word)
    } else {
      excerpts.push({ start, end, marks: [{ ...word }] })
    }
  }
  return excerpts
}

/** Words that overlap share one mark, so that no character is drawn twice. */
function addMark(marks: Span[], word: Span) {
  const last = marks[marks.length - 1]
  if (word.start < last.end) last.end = Math.max(last.end, word.end)
  else marks.push({ ...word })
}

function draw(text: string, { start, end, marks }: Excerpt): string {
  let html = start > 0 ? '...' : ''
  let at = start
  for (const mark of marks) {
    html += escapeHtml(text.slice(at, mark.start))
    html += `<span style='color:red'>${escapeHtml(text.slice(mark.start, mark.end))}</span>`
    at = mark.end
  }
  return html + escapeHtml(text.slice(at, end)) + (end < text.length ? '...' : '')
}
