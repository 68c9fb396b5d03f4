/*
 * Checks that the text of a course length leaves out an hour part of 00, and that an empty or
 * missing length still gives a text.
 */
import { expect, test } from 'vitest'
import { formatCourseDuration } from '@/features/catalogue/packages/packageCourses'

test.each([
  { duration: '00:05:30', text: '05分30秒' },
  { duration: '01:02:03', text: '01时02分03秒' },
  { duration: '', text: '0分0秒' },
  { duration: undefined, text: '0分0秒' },
])('the duration $duration is shown as $text', ({ duration, text }) => {
  expect(formatCourseDuration(duration)).toBe(text)
})
