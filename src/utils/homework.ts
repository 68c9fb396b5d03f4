/** Prepares students' homework for display: converts it to HTML, and finds its sensitive words. */

import { isSameText } from './text'

/** Only these names count as HTML tags, so that a text such as "<重点>" stays plain. */
const HTML_ELEMENTS =
  'a|abbr|address|article|aside|audio|b|big|blockquote|body|br|caption|center|cite|code|col|colgroup|dd|del|div' +
  '|dl|dt|em|fieldset|font|footer|h[1-6]|header|hr|html|i|img|ins|label|legend|li|mark|nav|ol|p|pre|q|ruby|rt|s|section' +
  '|small|source|span|strike|strong|sub|sup|table|tbody|td|tfoot|th|thead|tr|u|ul|video'
const HTML_TAG = new RegExp(`</?(?:${HTML_ELEMENTS})(?:\\s[^>]*)?/?>`, 'i')

/**
 * Converts homework to HTML. Some is stored as HTML already, and stays the same. It may contain scripts, so show the
 * result only with `RichText`, which removes them.
 */
export function toHomeworkHtml(text?: string | null): string {
  if (!text) return ''
  if (HTML_TAG.test(text)) return text
  return text
    .replace(/&/g, '&amp;')
    .replace(/</g, '&lt;')
    .replace(/>/g, '&gt;')
    .replace(/\r\n|\r|\n/g, '<br/>')
}

/** Compares what users would read, so one homework may be HTML and the other plain text. Pictures don't count. */
export const isSameHomework = (a?: string | null, b?: string | null) => isSameText(toPlainText(a), toPlainText(b))

const toPlainText = (text?: string | null) =>
  new DOMParser().parseFromString(toHomeworkHtml(text), 'text/html').body.textContent

interface TextPart {
  text: string
  /** Whether the part is a sensitive word. */
  highlight: boolean
}

/** Splits plain text into the sensitive words and the parts between them. */
export function splitAtSensitiveWords(text: string, words: string[] = []): TextPart[] {
  const sensitiveFlags = findSensitiveCharacters(text, words)
  const parts: TextPart[] = []
  for (let i = 0; i < text.length; i++) {
    const highlight = sensitiveFlags[i]
    const lastPart = parts.at(-1)
    const continuesLastPart = lastPart !== undefined && lastPart.highlight === highlight
    if (continuesLastPart) lastPart.text += text[i]
    else parts.push({ text: text[i], highlight })
  }
  return parts
}

/** Returns for each character whether it belongs to a sensitive word. Upper case and line breaks make no difference. */
function findSensitiveCharacters(text: string, words: string[]): boolean[] {
  const { searchText, originalIndexes } = prepareSearch(text)
  const sensitiveFlags = new Array<boolean>(text.length).fill(false)
  for (const word of words.filter(Boolean)) {
    const searchWord = word.toLowerCase()
    let start = searchText.indexOf(searchWord)
    while (start >= 0) {
      const lastIndex = start + searchWord.length - 1
      sensitiveFlags.fill(true, originalIndexes[start], originalIndexes[lastIndex] + 1)
      start = searchText.indexOf(searchWord, start + 1)
    }
  }
  return sensitiveFlags
}

/**
 * Returns the text in lower case without line breaks, and for each of its characters the index in the original text.
 */
function prepareSearch(text: string): { searchText: string; originalIndexes: number[] } {
  let searchText = ''
  const originalIndexes: number[] = []
  for (let i = 0; i < text.length; i++) {
    if (text[i] === '\r' || text[i] === '\n') continue
    // A few letters, such as "İ", become two characters in lower case.
    for (const character of text[i].toLowerCase()) {
      searchText += character
      originalIndexes.push(i)
    }
  }
  return { searchText, originalIndexes }
}

// The platform's names for these functions.
export { toHomeworkHtml as homeworkBodyHtml, splitAtSensitiveWords as homeworkSensitiveParts }
