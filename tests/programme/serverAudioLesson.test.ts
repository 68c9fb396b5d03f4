/** The mock server checks that students have listened to a lesson before they complete it. */

import { beforeEach, expect, test } from 'vitest'
import { findLessonById } from '../../server/database/lessons/lessons'
import { POINT_RULES } from '../../server/database/programme/ledger'
import { CONTENT, MAIN_STUDENT } from './seedData'
import { createStudyServer } from './studyServer'

const { contentId, resourceId } = CONTENT.audioLessonOfDay8
const { activityId, studentId } = MAIN_STUDENT

/** In seconds. */
const END_POSITION = findLessonById(resourceId)!.audioSeconds

let server: ReturnType<typeof createStudyServer>
let now: number
beforeEach(() => {
  server = createStudyServer()
  now = Date.now()
  server.db.now = () => now
})

/** Lets some seconds pass, and then reports the position in the recording, in seconds. */
function reportPlayback(
  playbackState: 'START' | 'PLAYING' | 'ENDED',
  { position, secondsLater = 0 }: { position: number; secondsLater?: number },
) {
  now += secondsLater * 1000
  const report = { activityId, playbackState, positionSeconds: position }
  return server.callApi('recordZarvicMediaProgress', report, contentId)
}

/** Completes the lesson as the app does for recordings. */
const completeLesson = () =>
  server.callApi('saveFullStudy', {
    studentId,
    activiteId: activityId, // The server expects this spelling.
    courseId: resourceId,
    zarvicContentId: contentId,
  })

/**
 * Calls the endpoint with which the app completes other content items, such as articles. It also says that the student
 * has started one.
 */
const updateProgress = (completionStatus: 'IN_PROGRESS' | 'COMPLETED') =>
  server.callApi('updateZarvicContentProgress', { activityId, completionStatus }, contentId)

test('an audio lesson cannot be completed by moving the slider to the end', async () => {
  await reportPlayback('START', { position: 0 })
  const progress = await reportPlayback('ENDED', { position: END_POSITION, secondsLater: 2 })
  expect(progress.completed).toBe(false)
  await expect(completeLesson()).rejects.toMatchObject({ msg: 'ZV_MEDIA_NOT_COMPLETED' })
  await expect(updateProgress('COMPLETED')).rejects.toMatchObject({ msg: 'ZV_PROGRESS_NOT_ALLOWED' })
})

test('an audio lesson gives points once the student has listened to it, but not a second time', async () => {
  const pointsBefore = server.countPoints()
  await reportPlayback('START', { position: 0 })
  await reportPlayback('PLAYING', { position: 20, secondsLater: 20 })
  const progress = await reportPlayback('ENDED', { position: END_POSITION, secondsLater: END_POSITION - 20 })
  expect(progress.completed).toBe(true)
  await completeLesson()
  await completeLesson()
  expect(server.countPoints()).toBe(pointsBefore + POINT_RULES.course.points)
})

test('an audio lesson can be completed even if the recording had to load in between', async () => {
  await reportPlayback('START', { position: 0 })
  // The app reports `START` again when the recording continues.
  await reportPlayback('START', { position: 20, secondsLater: 20 })
  const progress = await reportPlayback('ENDED', { position: END_POSITION, secondsLater: END_POSITION - 20 })
  expect(progress.completed).toBe(true)
})

test('an audio lesson stays completed when the student opens it again', async () => {
  await reportPlayback('START', { position: 0 })
  await reportPlayback('ENDED', { position: END_POSITION, secondsLater: END_POSITION })
  await completeLesson()
  await updateProgress('IN_PROGRESS')
  expect((await server.loadContent(contentId)).completionStatus).toBe('COMPLETED')
})
