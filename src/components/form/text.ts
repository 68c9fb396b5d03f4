import { formatText } from '@/utils/text'

/** Takes out the characters that a field doesn't accept. It judges each on its own, and may group those that stay. */
export type Cleaner = (text: string) => string

const PUNCTUATION = /[!-/:-@[-`{-~！￥…（）—《》？：“”【】、；‘’，。]/g
/** Newer pictograms, and the unseen signs that join and colour them. */
const EMOJI_RESTS = /\p{Extended_Pictographic}|\u200d|\ufe0f|\u20e3/gu

export const digitsOnly: Cleaner = (text) => text.replace(/\D/g, '')
/** A mobile number as people write or paste it: "+86 138 0000 1000" comes out as the eleven digits. */
export const cleanPhone: Cleaner = (text) => digitsOnly(text).replace(/^(00)?86(?=1)/, '')
/** The same where numbers from abroad may stand, some of which begin with 861: only a whole mainland number loses its 86. */
export const cleanAnyPhone: Cleaner = (text) => digitsOnly(text).replace(/^(00)?86(?=1\d{10}$)/, '')
export const withoutBlanks: Cleaner = (text) => text.replace(/\s/g, '')
/** Without blanks, emoji and punctuation; the dot of 买买提·艾力 stays. */
export const cleanName: Cleaner = (text) => formatText(text).replace(EMOJI_RESTS, '').replace(PUNCTUATION, '')
/** What the number of any identity paper may hold. */
export const cleanIdentity: Cleaner = (text) => text.replace(/[^\w/]/g, '')
/** What a resident's identity number may hold. */
export const cleanResidentIdentity: Cleaner = (text) => text.replace(/[^\dx]/gi, '')

/** A written text as the server takes it: trimmed, each line break as CR LF. */
export const textToSend = (text: string) => text.trim().replace(/\r?\n/g, '\r\n')

/** At most `length` units, and never half a character. */
const cut = (text: string, length: number) =>
  text.length > length ? text.slice(0, Math.max(0, length)).replace(/[\ud800-\udbff]$/, '') : text

/**
 * Cleans what stands in a box, then cuts it. What is too much goes at the caret, where it came in:
 * typing into the middle of a full box doesn't eat its end.
 */
export function fit(text: string, caret: number, max = Infinity, clean: Cleaner = (same) => same) {
  const tail = cut(clean(text.slice(caret)), max)
  const head = cut(clean(text.slice(0, caret)), max - tail.length)
  return { text: cut(clean(head + tail), max), caret: head.length }
}
