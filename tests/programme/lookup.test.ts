/** How the pages of lessons, meetings and homework find the content item that their query refers to. */

import { describe, expect, test } from 'vitest'
import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import {
  findLessonContent,
  findZarvicHomeworkContent,
  findZarvicMeetingContent,
  parseLessonQuery,
  parseHomeworkQuery,
  parseMeetingQuery,
} from '@/features/programme/lookup'
import { createContent, createMeeting, NOON, TOMORROW } from './contentFactory'

/** Refers to the content item that `createContent` returns. */
const query = {
  activityId: '7',
  studentId: '9',
  contentId: '11',
  resourceId: '21',
  resourceType: 'COURSE',
  scheduleId: '31',
}
const queryWithoutSchedule = { ...query, scheduleId: '' }

/** The ids in a valid query. The app calls them the scope of the page. */
const lessonScope = parseLessonQuery(query)!

/** Creates the learning overview of the student in the query, with one content item on each day. */
const createOverview = (...contents: ZarvicContent[]): ZarvicLearningOverview => ({
  activityId: 7,
  studentId: 9,
  strategyId: 4,
  deliveryMode: 'ZARVIC',
  learningDays: contents.map((content, index) => ({ id: index, contents: [content] })),
})

describe('lessons', () => {
  const lesson = createContent()

  test('a lesson is found in the overview of the student', () => {
    expect(findLessonContent(createOverview(lesson), lessonScope, NOON)).toEqual(lesson)
  })
  test.each([
    { reason: 'the overview belongs to another student', overview: { ...createOverview(lesson), studentId: 8 } },
    {
      reason: 'the delivery mode is not that of the programme',
      overview: { ...createOverview(lesson), deliveryMode: 'ONLINE' },
    },
    {
      reason: 'the first content item with this id has another resource',
      // Ids are unique, so the search ends at the first content item with the id.
      overview: createOverview(createContent({ resourceId: 22 }), lesson),
    },
    {
      reason: 'the lesson opens tomorrow',
      overview: createOverview(createContent({ openAt: TOMORROW })),
    },
  ])('a lesson is not found if $reason', ({ overview }) => {
    expect(findLessonContent(overview, lessonScope, NOON)).toBeNull()
  })
  test('a lesson is not found if the query lacks the schedule', () => {
    const scope = parseLessonQuery(queryWithoutSchedule)!
    expect(findLessonContent(createOverview(lesson), scope, NOON)).toBeNull()
  })
})

test('a meeting, unlike a lesson, is found even if the query lacks the schedule', () => {
  const meeting = createMeeting()
  const scope = parseMeetingQuery(queryWithoutSchedule)!
  expect(findZarvicMeetingContent(createOverview(meeting), scope, NOON)).toEqual(meeting)
})

describe('homework', () => {
  test('homework is found if the lesson has some', () => {
    const lesson = createContent({ homeworkEnabled: true })
    expect(findZarvicHomeworkContent(createOverview(lesson), lessonScope, NOON)).toEqual(lesson)
  })
  test('homework is not found if the lesson has none', () => {
    const lesson = createContent({ homeworkEnabled: false })
    expect(findZarvicHomeworkContent(createOverview(lesson), lessonScope, NOON)).toBeNull()
  })
  test('homework cannot be opened with a query that lacks the schedule', () => {
    expect(parseHomeworkQuery(queryWithoutSchedule)).toBeNull()
  })
})
