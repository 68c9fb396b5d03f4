import { describe, expect, test } from 'vitest'
import { formatExpiry, getCourseTitle } from '@/features/team/columns'
import { teamCourse } from '@/features/team/lessonKinds'

test.each([
  { daysLeft: 2, text: '2天后过期' },
  { daysLeft: 1, text: '即将过期' },
  { daysLeft: 0, text: '即将过期' },
])('a column with $daysLeft days left shows "$text"', ({ daysLeft, text }) => {
  expect(formatExpiry(daysLeft)).toBe(text)
})

describe('the title of a course', () => {
  const getTitle = (length: number, canVideo: boolean) =>
    getCourseTitle({ courseId: 1, courseTitle: '课'.repeat(length), canVideo })

  test('is truncated from 28 characters on if the course has a video', () => {
    expect(getTitle(27, true)).toBe('课'.repeat(27))
    expect(getTitle(28, true)).toBe(`${'课'.repeat(28)}...`)
  })

  test('is never truncated if the course has no video', () => {
    expect(getTitle(40, false)).toBe('课'.repeat(40))
  })
})

describe('a user who can not study a course', () => {
  const COLUMN_ID = 31
  const getRedirect = ({ isColumnPublished = true, isCoursePublished = true }) =>
    teamCourse.getRedirect?.({
      columnId: COLUMN_ID,
      isPower: false,
      canShelves: isColumnPublished,
      shelves: isCoursePublished,
    })

  test('learns that the column was withdrawn', () => {
    expect(getRedirect({ isColumnPublished: false })).toEqual({ message: '专栏已下架', delayMs: 1500 })
  })

  test('is not sent to the purchase page of a withdrawn course', () => {
    expect(getRedirect({ isCoursePublished: false })).toBeUndefined()
  })

  test('is otherwise sent to the purchase page of the column', () => {
    expect(getRedirect({})).toMatchObject({ page: { query: { columnId: String(COLUMN_ID) } } })
  })
})
