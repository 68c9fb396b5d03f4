type Text = string | null | undefined

/**
 * Matches one character as readers see it: a flag, or a sign with everything that is combined with it, such as
 * accents, skin tones and joined emoji.
 */
const CHARACTER = /[\u{1F1E6}-\u{1F1FF}]{2}|.(?:\p{M}|\p{Emoji_Modifier}|[\u{E0020}-\u{E007F}]|\u200D.)*/gsu

/** Splits a text into the characters that readers see. Unlike `[...text]`, this never splits an emoji. */
export const splitCharacters = (text: Text): string[] => String(text ?? '').match(CHARACTER) ?? []

export const getFirstCharacters = (text: Text, count: number) => splitCharacters(text).slice(0, count).join('')

/** Cuts a text that is longer than the limit, and adds the ending. */
export const truncate = (text: Text, limit: number, ending = '...') =>
  getFirstCharacters(text, limit) + (splitCharacters(text).length > limit ? ending : '')

/**
 * Cuts a text that has the limit or more characters, and adds the ending. With `truncate`, a text of exactly the limit
 * has no ending.
 */
export const truncateFrom = (text: Text, limit: number, ending = '...') =>
  getFirstCharacters(text, limit) + (splitCharacters(text).length >= limit ? ending : '')

/** Returns a default name for users without one. */
export const truncateName = (name: Text, limit = 7) => (name ? truncate(name, limit) : 'Velmora用户')
