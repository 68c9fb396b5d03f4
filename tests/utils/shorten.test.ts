/*
 * Pins the cut after three visible characters: shortenFrom adds the dots from three on, shorten
 * only beyond three.
 */
import { expect, test } from 'vitest'
import { shorten, shortenFrom, shortName } from '@/utils/shorten'

test.each([
  ['一二', '一二', '一二'],
  ['一二三', '一二三', '一二三...'],
  ['一二三四', '一二三...', '一二三...'],
  ['一二👨‍👩‍👧四', '一二👨‍👩‍👧...', '一二👨‍👩‍👧...'],
  ['🇨🇳👍🏽❤️', '🇨🇳👍🏽❤️', '🇨🇳👍🏽❤️...'],
  [undefined, '', ''],
])('%s with a limit of three', (text, beyond, from) => {
  // The family emoji counts as one character, although it joins three.
  expect([shorten(text, 3), shortenFrom(text, 3)]).toEqual([beyond, from])
})

test('the name for the nameless is never cut', () => expect(shortName('')).toBe('Velmora用户'))
