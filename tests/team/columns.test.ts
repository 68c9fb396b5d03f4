/** How the app shows team columns and their courses, and where it sends users who can't study a course. */

import { describe, expect, test } from 'vitest'
import { formatExpiry, getCourseTitle } from '@/features/team/columns'
import { teamCourse } from '@/features/team/lessonKinds'

// The number of days appears from 2 on. At 1 and 0, the text is the same and contains no number,
// so these rows fix the boundary on both sides.
test.each([
  { daysLeft: 2, text: '2天后过期' },
  { daysLeft: 1, text: '即将过期' }, // "Expires soon".
  { daysLeft: 0, text: '即将过期' },
])('a column with $daysLeft days left shows "$text"', ({ daysLeft, text }) => {
  expect(formatExpiry(daysLeft)).toBe(text)
})

describe('the title of a course', () => {
  // The title repeats one character, so `length` is also the number of characters that the
  // function sees.
  const getTitle = ({ length, hasVideo }: { length: number; hasVideo: boolean }) =>
    getCourseTitle({ courseId: 1, courseTitle: '课'.repeat(length), canVideo: hasVideo })
  // 28 characters plus three dots, so a truncated title is 31 characters long.
  const TRUNCATED_TITLE = `${'课'.repeat(28)}...`

  test('the title is truncated after 28 characters if the course has a video', () => {
    expect(getTitle({ length: 27, hasVideo: true })).toBe('课'.repeat(27))
    expect(getTitle({ length: 29, hasVideo: true })).toBe(TRUNCATED_TITLE)
  })

  test('the title gets an ellipsis even if it has exactly 28 characters, as in earlier versions of the app', () => {
    // Nothing is cut off here, but the dots are still added. So 27 characters is the longest title
    // that a course with a video shows unchanged.
    expect(getTitle({ length: 28, hasVideo: true })).toBe(TRUNCATED_TITLE)
  })

  test('the title is never truncated if the course has no video', () => {
    expect(getTitle({ length: 40, hasVideo: false })).toBe('课'.repeat(40))
  })
})

describe('a user who cannot study a course', () => {
  const COLUMN_ID = 31
  // Both flags default to true, so each test names only what was withdrawn.
  const getRedirect = ({ isColumnPublished = true, isCoursePublished = true }) =>
    teamCourse.getRedirect!({
      columnId: COLUMN_ID,
      isPower: false, // The user can't study the course.
      canShelves: isColumnPublished,
      shelves: isCoursePublished,
    })

  test('the user is told if the column was withdrawn', () => {
    expect(getRedirect({ isColumnPublished: false })).toEqual({ message: '专栏已下架', delayMs: 1500 })
  })

  test('the user is not asked to buy the column if the course was withdrawn', () => {
    // Neither a message nor a page: the user stays where they are.
    expect(getRedirect({ isCoursePublished: false })).toBeUndefined()
  })

  test('the user is sent to the page that sells the column if nothing was withdrawn', () => {
    // The id goes in as the number 31 and comes out as the string '31', because it becomes part of
    // a query.
    expect(getRedirect({})).toMatchObject({ page: { query: { columnId: String(COLUMN_ID) } } })
  })
})
