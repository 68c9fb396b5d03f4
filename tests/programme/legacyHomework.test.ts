/*
 * Checks that a missing resource type never passes for type 0 when homework is matched to a
 * lesson.
 */
import { expect, test } from 'vitest'
import { findMatchingHomework } from '@/features/programme/legacyHomework'

test('submitted homework without a type is not mistaken for that of a video, whose type is 0', () => {
  const VIDEO_TYPE = 0
  const homeworkWithoutType = { courseId: 21, scheduleId: 31, homeworkId: 5 }
  const videoHomework = { ...homeworkWithoutType, homeworkId: 6, resourceType: VIDEO_TYPE }
  const video = {
    activityId: 7,
    studentId: 9,
    contentId: 11,
    resourceId: 21,
    scheduleId: 31,
    resourceType: 'VIDEO' as const,
  }
  // Both candidates share course 21 and schedule 31, so only the type can decide, although the
  // wrong one comes first.
  expect(findMatchingHomework([homeworkWithoutType, videoHomework], video)).toBe(videoHomework)
})
