/** Emoji, and what their skin colors, flags and combinations consist of. */
const EMOJI_PARTS = /[\p{Extended_Pictographic}\p{Emoji_Modifier}\p{Regional_Indicator}\u200d\u20e3\ufe0f]/gu

/**
 * Removes all emoji from a text that a user has sent. Some of the real servers can't store emoji, so the app can't rely
 * on getting a text back unchanged.
 */
export const removeEmoji = (text: string) => text.replace(EMOJI_PARTS, '')

/** Returns whether anything would be left of the text without emoji. */
export const hasTextBesidesEmoji = (text: string) => removeEmoji(text).trim() !== ''
