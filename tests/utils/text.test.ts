/*
 * Guards digits, # and *, which have Unicode's Emoji property, against the removal of emoji.
 */
import { expect, test } from 'vitest'
import { removeSpacesAndEmoji } from '@/utils/text'

test('removeSpacesAndEmoji removes emoji and whitespace, but keeps digits and signs', () => {
  expect(removeSpacesAndEmoji(' 张\u3000三😀\r\n#1*\u00a0🇨🇳❤')).toBe('张三#1*')
})
