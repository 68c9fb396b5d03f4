/** What a replay reads from the query of its page and from the events of its player. */

import { expect, test } from 'vitest'
import { getSeekPosition } from '@/features/live/replay/playerEvents'
import { decodeQueryValue } from '@/features/live/replay/studyTime'

// Decoding is repeated only as far as it works. '%25E7%259D%25A1' becomes '%E7%9D%A1' and then
// '睡', while '100%25' stops at '100%', because a lone percent sign can't be decoded again.
test.each([
  ['encoded twice', '%25E7%259D%25A1', '睡'],
  ['encoded once', '100%25', '100%'],
  ['not validly encoded', '%E7', '%E7'],
  ['missing', null, ''],
])('a query value that is %s is read', (_, value, expected) => {
  expect(decodeQueryValue(value)).toBe(expected)
})

// The text in single quotes is not valid JSON, but it is still read: 500 ms are 0.5 s. Unusable
// positions give undefined instead of 0.
test.each([
  ['an object', { position: ' 1500 ' }, 1.5],
  ['the text of an object', "{'position': 500}", 0.5],
  ['a negative number', { position: -1 }, undefined],
  ['a number with too many digits', '{"position":123456789}', undefined],
])('the position of a "seeked" event, which is in ms, is read in seconds from %s', (_, detail, seconds) => {
  expect(getSeekPosition({ detail })).toBe(seconds)
})
