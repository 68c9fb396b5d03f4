/*
 * Pins where a text is cut and when dots are added. The limit counts what a reader sees as one
 * character: the flag has two code points and the family five, and a cut between them would leave
 * a different emoji.
 */
import { expect, test } from 'vitest'
import { truncate, truncateFrom, truncateName } from '@/utils/truncate'

/** `truncateFrom` also adds "..." to a text of exactly the maximum length, and `truncate` doesn't. */
test.each([
  { case: 'a shorter text', text: '一二', truncated: '一二', truncatedFrom: '一二' },
  { case: 'a text of exactly three characters', text: '一二三', truncated: '一二三', truncatedFrom: '一二三...' },
  { case: 'a longer text', text: '一二三四', truncated: '一二三...', truncatedFrom: '一二三...' },
  {
    case: 'a text with an emoji that consists of several characters',
    text: '一二👨‍👩‍👧四',
    truncated: '一二👨‍👩‍👧...',
    truncatedFrom: '一二👨‍👩‍👧...',
  },
  { case: 'a text of three such emoji', text: '🇨🇳👍🏽❤️', truncated: '🇨🇳👍🏽❤️', truncatedFrom: '🇨🇳👍🏽❤️...' },
  { case: 'no text', text: undefined, truncated: '', truncatedFrom: '' },
])('truncate and truncateFrom limit $case to three characters', ({ text, truncated, truncatedFrom }) => {
  // toBe also ensures that a missing text becomes an empty string rather than undefined.
  expect(truncate(text, 3)).toBe(truncated)
  expect(truncateFrom(text, 3)).toBe(truncatedFrom)
})

test('truncateName returns the whole default name for users without a name', () => {
  // The default name has nine characters and must come back without dots.
  expect(truncateName('')).toBe('Velmora用户')
})
