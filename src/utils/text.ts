import { EMOJI } from './emoji'

/** Removes emoji and whitespace, for search words and form fields. */
export const removeSpacesAndEmoji = (text: string) => text.replace(EMOJI, '').replace(/\s/g, '')

/** Returns the letter of an answer option: A for index 0. */
export const getOptionLetter = (index: number) => String.fromCharCode('A'.charCodeAt(0) + index)

const HTML_LINE_BREAK_OR_ENTITY = /<br\s*\/?>|&#?\w+;/gi
export const keepLettersAndDigits = (text: string) =>
  text.replace(HTML_LINE_BREAK_OR_ENTITY, '').replace(/[^\p{L}\p{N}]/gu, '')

/**
 * Whether the server's text is the one that the app has sent. Only letters and digits count, because servers remove
 * emoji, join spaces, and store quotes and line breaks as HTML.
 */
export const isSameText = (a?: string | null, b?: string | null) =>
  keepLettersAndDigits(a ?? '') === keepLettersAndDigits(b ?? '')

// The platform's name for this function.
export { removeSpacesAndEmoji as formatText }
