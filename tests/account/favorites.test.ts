/*
 * Checks how the title of a favorite course appears in its row: with a video, 31 characters stay
 * as they are and 32 get three dots, while without a video even 40 stay unchanged.
 */
import { expect, test } from 'vitest'
import { FAVORITE_TABS } from '@/pages/profile/collectList/favoriteTabs'

const COURSE_TAB = FAVORITE_TABS.find(({ type }) => type === 'course')!

test.each([
  { title: 'a short title of a course with a video', length: 31, hasVideo: true, expected: '课'.repeat(31) },
  { title: 'a long title of a course with a video', length: 32, hasVideo: true, expected: `${'课'.repeat(32)}...` },
  { title: 'a long title of a course without a video', length: 40, hasVideo: false, expected: '课'.repeat(40) },
])('among the favorites, $title is shown as $expected', ({ length, hasVideo, expected }) => {
  const course = { courseId: 1, courseTitle: '课'.repeat(length), hasVideo }
  // The input has the shape of the server's response, with the courses nested in `coursePageInfo`.
  const rows = COURSE_TAB.getRows({ coursePageInfo: { courseList: [course] } })
  expect(rows!.map((row) => row.title)).toEqual([expected])
})
