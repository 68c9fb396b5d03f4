import { formatText } from '@/utils/text'

/**
 * Removes the characters that a field doesn't accept, and may add separators between the others. Whether a character is
 * removed must not depend on the characters around it, since the text before and after the caret is cleaned separately.
 */
export type Cleaner = (text: string) => string

const PUNCTUATION = /[!-/:-@[-`{-~！￥…（）—《》？：“”【】、；‘’，。]/g
/** What `formatText` leaves of emoji: newer ones, and the invisible characters that combine them or set their color. */
const REMAINING_EMOJI = /\p{Extended_Pictographic}|\u200d|\ufe0f|\u20e3/gu

export const keepDigits: Cleaner = (text) => text.replace(/\D/g, '')
/** For mainland mobile numbers: reduces a pasted "+86 138 0000 1000" to its eleven digits. */
export const cleanPhone: Cleaner = (text) => keepDigits(text).replace(/^(00)?86(?=1)/, '')
/**
 * For mobile numbers from anywhere. Some foreign numbers begin with 861, so the country code 86 is removed only in
 * front of a complete mainland number.
 */
export const cleanAnyPhone: Cleaner = (text) => keepDigits(text).replace(/^(00)?86(?=1\d{10}$)/, '')
export const removeWhitespace: Cleaner = (text) => text.replace(/\s/g, '')
/** Removes whitespace, emoji and punctuation, but keeps the dot of names such as 买买提·艾力. */
export const cleanName: Cleaner = (text) => formatText(text).replace(REMAINING_EMOJI, '').replace(PUNCTUATION, '')
/** For the numbers of all kinds of identity documents, such as passports. */
export const cleanIdentity: Cleaner = (text) => text.replace(/[^\w/]/g, '')
/** For the numbers of mainland identity cards: digits, and an X as the last character. */
export const cleanResidentIdentity: Cleaner = (text) => text.replace(/[^\dx]/gi, '')

/** Converts a text to the form that the server expects: trimmed, and with CR LF as line breaks. */
export const toServerText = (text: string) => text.trim().replace(/\r?\n/g, '\r\n')

/** The first half of a character that takes two UTF-16 units, such as an emoji. */
const HALF_CHARACTER_AT_END = /[\ud800-\udbff]$/

/** Cuts a text to at most `maxLength` UTF-16 units, without splitting a character. */
const truncate = (text: string, maxLength: number) =>
  text.length > maxLength ? text.slice(0, Math.max(0, maxLength)).replace(HALF_CHARACTER_AT_END, '') : text

/**
 * Cleans the text of an input, then cuts it to `max`. Surplus characters are removed in front of the caret, where they
 * were typed. So typing in the middle of a full input doesn't delete its end. Returns the new text and the new caret
 * position.
 */
export function cleanAndTruncate(text: string, caret: number, max = Infinity, clean: Cleaner = (same) => same) {
  const afterCaret = truncate(clean(text.slice(caret)), max)
  const beforeCaret = truncate(clean(text.slice(0, caret)), max - afterCaret.length)
  return { text: truncate(clean(beforeCaret + afterCaret), max), caret: beforeCaret.length }
}
