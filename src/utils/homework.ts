import { sameWords } from './text'

const ELEMENTS =
  'a|abbr|address|article|aside|audio|b|big|blockquote|body|br|caption|center|cite|code|col|colgroup|dd|del|div' +
  '|dl|dt|em|fieldset|font|footer|h[1-6]|header|hr|html|i|img|ins|label|legend|li|mark|nav|ol|p|pre|q|ruby|rt|s|section' +
  '|small|source|span|strike|strong|sub|sup|table|tbody|td|tfoot|th|thead|tr|u|ul|video'
const HTML_TAG = new RegExp(`</?(?:${ELEMENTS})(?:\\s[^>]*)?/?>`, 'i')

/** Homework is stored as HTML or as typed text; both leave as HTML. */
export function homeworkBodyHtml(text?: string | null): string {
  if (!text) return ''
  if (HTML_TAG.test(text)) return text
  return text
    .replace(/&/g, '&amp;')
    .replace(/</g, '&lt;')
    .replace(/>/g, '&gt;')
    .replace(/\r\n|\r|\n/g, '<br/>')
}

const plainOf = (text?: string | null) =>
  new DOMParser().parseFromString(homeworkBodyHtml(text), 'text/html').body.textContent

/** Whether two homeworks say the same, in whichever way each is stored. */
export const sameHomework = (one?: string | null, other?: string | null) => sameWords(plainOf(one), plainOf(other))

interface HighlightRun {
  text: string
  highlight: boolean
}

/** Cuts the text into plain runs and runs of sensitive words, which are found across line breaks too. */
export function homeworkSensitiveParts(text: string, words: string[] = []): HighlightRun[] {
  const marked = markWords(text, words)
  const runs: HighlightRun[] = []
  for (let at = 0; at < text.length; at++) {
    const last = runs.at(-1)
    if (last?.highlight === marked[at]) last.text += text[at]
    else runs.push({ text: text[at], highlight: marked[at] })
  }
  return runs
}

function markWords(text: string, words: string[]): boolean[] {
  const marked = new Array<boolean>(text.length).fill(false)
  let compact = ''
  const positions: number[] = []
  for (let at = 0; at < text.length; at++) {
    if (text[at] === '\r' || text[at] === '\n') continue
    // A few letters grow when lower-cased: each part keeps the letter's position.
    for (const part of text[at].toLowerCase()) {
      compact += part
      positions.push(at)
    }
  }
  for (const word of words) {
    if (!word) continue
    const wanted = word.toLowerCase()
    for (let at = compact.indexOf(wanted); at >= 0; at = compact.indexOf(wanted, at + 1)) {
      marked.fill(true, positions[at], positions[at + wanted.length - 1] + 1)
    }
  }
  return marked
}
