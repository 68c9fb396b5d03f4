import { EMOJI } from './emoji'

/** A search word or form field without emoji, blanks and line breaks. */
export const formatText = (text: string) => text.replace(EMOJI, '').replace(/\s/g, '')

/** The letter of an answer by its place: 0 is A. */
export const letterOf = (place: number) => String.fromCharCode('A'.charCodeAt(0) + place)
