import { expect, test } from 'vitest'
import { truncateVideoTitle } from '@/features/catalogue/useCourseList'

const createTitle = (length: number) => '课'.repeat(length)

// Titles of 32 characters or more are shortened, but only if the course has a video.
test.each([
  { hasVideo: true, length: 31, result: createTitle(31) },
  { hasVideo: true, length: 32, result: `${createTitle(32)}...` },
  { hasVideo: true, length: 40, result: `${createTitle(32)}...` },
  { hasVideo: false, length: 40, result: createTitle(40) },
])('a title with $length characters becomes "$result" (with a video: $hasVideo)', ({ hasVideo, length, result }) => {
  expect(truncateVideoTitle({ courseTitle: createTitle(length), hasVideo })).toBe(result)
})
