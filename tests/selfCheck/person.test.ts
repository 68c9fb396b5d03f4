/*
 * Checks the text made from a name and a sex, with names of 8, 9 and 10 characters around the
 * limit, and with an unknown sex.
 */
import { expect, test } from 'vitest'
import { SELF_CHECK_SEX } from '@/apis/records/selfCheck'
import { formatNameAndSex } from '@/features/selfCheck/person'

test.each([
  { title: 'is complete if it has 8 characters', name: '一二三四五六七八', text: '一二三四五六七八/男' },
  {
    title: 'also ends with "..." if it has 9 characters',
    name: '一二三四五六七八九',
    text: '一二三四五六七八九.../男',
  },
  { title: 'is cut after 9 characters', name: '一二三四五六七八九十', text: '一二三四五六七八九.../男' },
])('a name before the sex $title', ({ name, text }) => {
  expect(formatNameAndSex(name, SELF_CHECK_SEX.MALE)).toBe(text)
})

// The slash has to disappear together with the sex.
test('a name stands alone if the sex is unknown', () => {
  expect(formatNameAndSex('小周', SELF_CHECK_SEX.UNKNOWN)).toBe('小周')
})
