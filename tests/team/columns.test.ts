import { expect, test } from 'vitest'
import { expiryText, rowTitle } from '@/features/team/columns'
import { teamCourse } from '@/features/team/kinds'

test('the last day of a column has no number', () => {
  expect([2, 1, 0].map((days) => expiryText(days))).toEqual(['2天后过期', '即将过期', '即将过期'])
})

test.each([
  [27, true, '课'.repeat(27)],
  [28, true, `${'课'.repeat(28)}...`],
  [40, false, '课'.repeat(40)],
])('a title of %i letters, with a film: %s', (length, canVideo, shown) => {
  expect(rowTitle({ courseId: 1, courseTitle: '课'.repeat(length), canVideo })).toBe(shown)
})

test('a withdrawn column comes first, and nobody is sent to buy a withdrawn course', () => {
  const hindrance = (record: object) => teamCourse.hindrance?.({ columnId: 31, isPower: false, ...record })
  expect(hindrance({ canShelves: false, shelves: true })).toEqual({ words: '专栏已下架', ms: 1500 })
  expect(hindrance({ canShelves: true, shelves: false })).toBeUndefined()
  expect(hindrance({ canShelves: true, shelves: true })).toMatchObject({ instead: { query: { columnId: '31' } } })
})
