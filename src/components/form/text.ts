/** Cleans and cuts what the user types into a form, and converts it for the server. */

import { removeSpacesAndEmoji as removeEmojiAndWhitespace } from '@/utils/text'

/** Removes the characters that a field doesn't accept, and may add separators between the others. */
export type Cleaner = (text: string) => string
const keepText: Cleaner = (text) => text

/** All ASCII punctuation, and the Chinese punctuation of phone keyboards. */
const PUNCTUATION = /[!-/:-@[-`{-~！￥…（）—《》？：“”【】、；‘’，。]/g

/**
 * What `removeEmojiAndWhitespace` leaves: newer emoji, and the invisible characters that combine emoji or set their
 * color.
 */
const REMAINING_EMOJI = /\p{Extended_Pictographic}|\u200d|\ufe0f|\u20e3/gu

export const keepDigits: Cleaner = (text) => text.replace(/\D/g, '')

/** Cleans mainland mobile numbers: a pasted "+86 138 0000 1000" becomes its eleven digits. */
export const cleanPhone: Cleaner = (text) => keepDigits(text).replace(/^(00)?86(?=1)/, '')

/**
 * Cleans mobile numbers from anywhere. Some foreign numbers begin with 861, so the country code 86 is removed only in
 * front of a complete mainland number.
 */
export const cleanAnyPhone: Cleaner = (text) => keepDigits(text).replace(/^(00)?86(?=1\d{10}$)/, '')

export const removeWhitespace: Cleaner = (text) => text.replace(/\s/g, '')

/** Removes whitespace, emoji and punctuation, but keeps the dot of names such as 买买提·艾力. */
export const cleanName: Cleaner = (text) =>
  removeEmojiAndWhitespace(text).replace(REMAINING_EMOJI, '').replace(PUNCTUATION, '')

/** Keeps letters, digits, `_` and `/`. For the numbers of all kinds of identity documents, such as passports. */
export const cleanIdentity: Cleaner = (text) => text.replace(/[^\w/]/g, '')

/**
 * Keeps digits and X. For mainland identity numbers, which end in a digit or an X. Doesn't check that the X comes last.
 */
export const cleanResidentIdentity: Cleaner = (text) => text.replace(/[^\dx]/gi, '')

/**
 * Cleans the text of an input, then cuts it to `maxLength`. Returns the new text and the new position of the caret.
 *
 * Surplus characters are removed in front of the caret, where they were typed. So typing in the middle of a full input
 * doesn't delete its end.
 */
export function cleanAndTruncate(text: string, caret: number, maxLength = Infinity, clean = keepText) {
  const cleanedText = clean(text)
  const cleanedCaret = Math.min(clean(text.slice(0, caret)).length, cleanedText.length)

  // The text after the caret was there before, so it is kept. The text before the caret gets the remaining space.
  const afterCaret = truncate(cleanedText.slice(cleanedCaret), maxLength)
  const remainingLength = maxLength - afterCaret.length
  const beforeCaret = truncate(cleanedText.slice(0, cleanedCaret), remainingLength)

  // Cutting may have moved the separators that `clean` adds, so the text is cleaned again.
  const newText = truncate(clean(beforeCaret + afterCaret), maxLength)
  return { text: newText, caret: beforeCaret.length }
}

/** Half a character: the first of the two UTF-16 units of an emoji, for example, without the second. */
const HALF_CHARACTER_AT_END = /[\ud800-\udbff]$/

/** Cuts a text to at most `maxLength` UTF-16 units, without splitting a character. */
const truncate = (text: string, maxLength: number) =>
  text.length > maxLength ? text.slice(0, Math.max(0, maxLength)).replace(HALF_CHARACTER_AT_END, '') : text

/** Converts a text to the form that the server expects: trimmed, and with CR LF as line breaks. */
export const toServerText = (text: string) => text.trim().replace(/\r?\n/g, '\r\n')
