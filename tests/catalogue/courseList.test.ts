/** The rows in the list of a column's courses. */

import { expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { getShortTitle, useCourseList } from '@/features/catalogue/useCourseList'
import { playRecording } from '@/store/player'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import { runInPage } from '../support/runInPage'

holdRequests() // The player also sends requests, which stay without a response.

const createTitle = (length: number) => '课'.repeat(length)

// Titles of 32 characters or more are shortened, but only if the course has a video.
test.each([
  { hasVideo: true, length: 31, result: createTitle(31) },
  { hasVideo: true, length: 32, result: `${createTitle(32)}...` },
  { hasVideo: true, length: 40, result: `${createTitle(32)}...` },
  { hasVideo: false, length: 40, result: createTitle(40) },
])('a title with $length characters becomes "$result" (with a video: $hasVideo)', ({ hasVideo, length, result }) => {
  expect(getShortTitle({ courseTitle: createTitle(length), hasVideo })).toBe(result)
})

test('a course that was already in the player when the list opened counts as played', async () => {
  const playCourse = (id: number) => playRecording({ type: ITEM_TYPE.COURSE, id, src: `/media/${id}.mp3` })
  const courseList = [{ courseId: 1 }, { courseId: 2 }]
  const { list } = await runInPage(() => {
    playCourse(1)
    return useCourseList({ fetchCourses: async () => ({ courseList }), onResponse: () => {} })
  })
  await advanceTime()
  playCourse(2)
  await advanceTime()
  expect(list.rows.value[0]).toMatchObject({ id: 1, wasPlayed: true })
})
