/** The recording of an illustrated text, which plays in the app's audio player. */

import { expect, test } from 'vitest'
import { useLessonPlayer } from '@/pages/zarvic/course/useLessonPlayer'
import { player, seek } from '@/store/player'
import { runInPage } from '../support/runInPage'

const RECORDING = { src: 'lesson.mp3', title: '', duration: 300, cover: '' }

/** Closes the page of the previous student, opens the lesson, and starts its recording. */
async function playLesson({ studentId }: { studentId: number }) {
  const scope = {
    activityId: 7,
    studentId,
    contentId: 11,
    resourceId: 21,
    scheduleId: 0,
    resourceType: 'IMG_TEXT' as const,
  }
  const { play } = await runInPage(() => useLessonPlayer(scope))
  play(RECORDING)
}

test('a recording continues where the same student has stopped, but not where another one has', async () => {
  await playLesson({ studentId: 1 })
  seek(40)
  await playLesson({ studentId: 2 })
  expect(player.position).toBe(0)
  await playLesson({ studentId: 1 })
  expect(player.position).toBe(40)
})
