import { escapeRegExp } from '@/utils/sensitive'

export interface TextPart {
  text: string
  /** Whether this part is a rejected word. */
  isRejected: boolean
}

/**
 * Splits a text into the rejected words and the parts between them. Returns an empty list if it contains none of the
 * words.
 */
export function splitAtRejectedWords(text: string, words: unknown[]): TextPart[] {
  const searchWords = words.filter((word): word is string => typeof word === 'string' && word !== '')
  if (!searchWords.length) return []
  // If a shorter word came first, the expression would never find a longer word that begins with it.
  const longestFirst = [...searchWords].sort((a, b) => b.length - a.length)
  const anyWord = new RegExp(`(${longestFirst.map(escapeRegExp).join('|')})`, 'i')
  const parts = text.split(anyWord)
  if (parts.length === 1) return []
  // `split` also returns the matches, because the expression has a group. So every second part is a rejected word.
  return parts.map((part, index) => ({ text: part, isRejected: index % 2 === 1 })).filter((part) => part.text)
}
