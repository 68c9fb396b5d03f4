import { describe, expect, test } from 'vitest'
import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { findMatchingHomework } from '@/features/programme/legacyHomework'
import {
  findZarvicCourseContent,
  findZarvicHomeworkContent,
  findZarvicMeetingContent,
  parseZarvicCourseRoute,
  parseZarvicHomeworkRoute,
  parseZarvicMeetingRoute,
} from '@/features/programme/lookup'
import { createContent, createMeeting, getTime, NOON } from './contentFactory'

/** How the page of a lesson finds the content item for its query. */

const query = {
  activityId: '7',
  studentId: '9',
  contentId: '11',
  resourceId: '21',
  resourceType: 'COURSE',
  scheduleId: '31',
}
const queryWithoutSchedule = { ...query, scheduleId: '' }
const lessonScope = parseZarvicCourseRoute(query)!

/** Creates an overview with one content item on each day. */
const createOverview = (...contents: ZarvicContent[]): ZarvicLearningOverview => ({
  activityId: 7,
  studentId: 9,
  strategyId: 4,
  deliveryMode: 'ZARVIC',
  learningDays: contents.map((content, index) => ({ id: index, contents: [content] })),
})

describe('a lesson', () => {
  const lesson = createContent()

  test('is found in the overview of the student', () => {
    expect(findZarvicCourseContent(createOverview(lesson), lessonScope, NOON)).toEqual(lesson)
  })
  test.each([
    { reason: 'the overview belongs to another student', overview: { ...createOverview(lesson), studentId: 8 } },
    {
      reason: 'the class is not part of the programme',
      overview: { ...createOverview(lesson), deliveryMode: 'ONLINE' },
    },
    {
      reason: 'the first content item with this id has another resource',
      overview: createOverview(createContent({ resourceId: 22 }), lesson),
    },
    {
      reason: 'the lesson opens tomorrow',
      overview: createOverview(createContent({ openAt: getTime('06:00', '03-06') })),
    },
  ])('is not found if $reason', ({ overview }) => {
    expect(findZarvicCourseContent(overview, lessonScope, NOON)).toBeNull()
  })
  test('is not found if the query lacks the schedule', () => {
    const scope = parseZarvicCourseRoute(queryWithoutSchedule)!
    expect(findZarvicCourseContent(createOverview(lesson), scope, NOON)).toBeNull()
  })
})

test('a meeting is found even if the query lacks the schedule', () => {
  const meeting = createMeeting()
  const scope = parseZarvicMeetingRoute(queryWithoutSchedule)!
  expect(findZarvicMeetingContent(createOverview(meeting), scope, NOON)).toEqual(meeting)
})

describe('homework', () => {
  test('is not found for a lesson without homework', () => {
    expect(findZarvicHomeworkContent(createOverview(createContent()), lessonScope, NOON)).toBeNull()
  })
  test('cannot be opened with a query that lacks the schedule', () => {
    expect(parseZarvicHomeworkRoute(queryWithoutSchedule)).toBeNull()
  })
  test('of a video has the type 0, which differs from a missing type', () => {
    const VIDEO_TYPE = 0
    const rowWithoutType = { courseId: 21, scheduleId: 31, homeworkId: 5 }
    const videoRow = { ...rowWithoutType, homeworkId: 6, resourceType: VIDEO_TYPE }
    const videoScope = { ...lessonScope, resourceType: 'VIDEO' as const }
    expect(findMatchingHomework([rowWithoutType, videoRow], videoScope)).toBe(videoRow)
  })
})
