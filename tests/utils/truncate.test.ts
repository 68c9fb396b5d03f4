import { expect, test } from 'vitest'
import { truncate, truncateFrom, truncateName } from '@/utils/truncate'

test.each([
  ['一二', '一二', '一二'],
  ['一二三', '一二三', '一二三...'],
  ['一二三四', '一二三...', '一二三...'],
  ['一二👨‍👩‍👧四', '一二👨‍👩‍👧...', '一二👨‍👩‍👧...'],
  ['🇨🇳👍🏽❤️', '🇨🇳👍🏽❤️', '🇨🇳👍🏽❤️...'],
  [undefined, '', ''],
])('%s with a limit of three', (text, beyond, from) => {
  expect([truncate(text, 3), truncateFrom(text, 3)]).toEqual([beyond, from])
})

test('the name for the nameless is never cut', () => expect(truncateName('')).toBe('Velmora用户'))
