type Text = string | null | undefined

/** A flag, or a sign with all that belongs to it: marks, skin tones, tags, and signs joined to it. */
const LETTER = /[\u{1F1E6}-\u{1F1FF}]{2}|.(?:\p{M}|\p{Emoji_Modifier}|[\u{E0020}-\u{E007F}]|\u200D.)*/gsu

/** The characters of a text as a reader counts them: an emoji is one, however it is put together. */
export const letters = (text: Text): string[] => String(text ?? '').match(LETTER) ?? []

export const firstLetters = (text: Text, count: number) => letters(text).slice(0, count).join('')

/** A text beyond the limit is cut to it and gets the tail. */
export const shorten = (text: Text, limit: number, tail = '...') =>
  firstLetters(text, limit) + (letters(text).length > limit ? tail : '')

/** Like `shorten`, but a text that just reaches the limit gets the tail too. */
export const shortenFrom = (text: Text, limit: number, tail = '...') =>
  firstLetters(text, limit) + (letters(text).length >= limit ? tail : '')

/** A member's name where there is little room, and a name for those who have none. */
export const shortName = (name: Text, limit = 7) => (name ? shorten(name, limit) : 'Velmora用户')
