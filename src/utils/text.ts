import { EMOJI } from './emoji'

/** A search word or form field without emoji, blanks and line breaks. */
export const formatText = (text: string) => text.replace(EMOJI, '').replace(/\s/g, '')
