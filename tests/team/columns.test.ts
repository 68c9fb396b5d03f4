import { expect, test } from 'vitest'
import { formatExpiry, getCourseTitle } from '@/features/team/columns'
import { teamCourse } from '@/features/team/kinds'

test('the last day of a column has no number', () => {
  expect([2, 1, 0].map((days) => formatExpiry(days))).toEqual(['2天后过期', '即将过期', '即将过期'])
})

test.each([
  [27, true, '课'.repeat(27)],
  [28, true, `${'课'.repeat(28)}...`],
  [40, false, '课'.repeat(40)],
])('a title of %i letters, with a film: %s', (length, canVideo, shown) => {
  expect(getCourseTitle({ courseId: 1, courseTitle: '课'.repeat(length), canVideo })).toBe(shown)
})

test('a withdrawn column comes first, and nobody is sent to buy a withdrawn course', () => {
  const getRedirect = (record: object) => teamCourse.getRedirect?.({ columnId: 31, isPower: false, ...record })
  expect(getRedirect({ canShelves: false, shelves: true })).toEqual({ message: '专栏已下架', delayMs: 1500 })
  expect(getRedirect({ canShelves: true, shelves: false })).toBeUndefined()
  expect(getRedirect({ canShelves: true, shelves: true })).toMatchObject({ page: { query: { columnId: '31' } } })
})
