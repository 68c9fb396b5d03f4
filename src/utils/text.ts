import { EMOJI } from './emoji'

/** A search word or form field without emoji, blanks and line breaks. */
export const formatText = (text: string) => text.replace(EMOJI, '').replace(/\s/g, '')

/** The letter of an answer by its place: 0 is A. */
export const letterOf = (place: number) => String.fromCharCode('A'.charCodeAt(0) + place)

/** Servers write quotes and line breaks as HTML. */
const WRITTEN_OUT = /<br\s*\/?>|&#?\w+;/gi
export const lettersIn = (text: string) => text.replace(WRITTEN_OUT, '').replace(/[^\p{L}\p{N}]/gu, '')

/** Whether a text says the same as one that was handed in: servers drop emoji, join blanks, and change signs. */
export const sameWords = (one?: string | null, other?: string | null) => lettersIn(one ?? '') === lettersIn(other ?? '')
