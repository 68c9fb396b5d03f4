/** Which page opens for a content item, and with which query. */

import { describe, expect, test } from 'vitest'
import type { ZarvicContent } from '@/apis/records/programme'
import { getProgrammeContentRoute, getHomeworkEditorRoute } from '@/features/programme/contentRoutes'
import { createContent, createMeeting, NOON, TOMORROW } from './contentFactory'

/**
 * The time goes in together with the ids, so the item that opens at `TOMORROW` is judged against
 * `NOON`.
 */
const context = { activityId: 7, studentId: 9, now: NOON }

// `createContent` returns a content item with the id 11, the resource 21 and the schedule 31. The server calls a learning
// day a schedule. For an item without one, it sends 0, '0' or nothing.

const FORM_QUERY = 'activityId=7&studentId=9&scheduleId=31&questionnaireId=21'

// The routes are compared as whole strings, so the order of the parameters counts, too. A schedule
// id of '0' is left out of the query instead of being sent as `scheduleId=0`, and `COMPLETED`
// turns `finish=0` into `finish=1`. In the title 'a&b', a bare `&` would begin a new parameter, so
// it has to arrive as `%26`.
test.each<{ title: string; fields: Partial<ZarvicContent>; route: string }>([
  {
    title: 'an audio lesson without a schedule',
    fields: { resourceType: 'AUDIO', legacyScheduleId: '0' },
    route: 'course/Detail?activityId=7&studentId=9&contentId=11&resourceType=AUDIO&resourceId=21',
  },
  {
    title: 'a submitted profile',
    fields: { type: 'INTAKE_QUESTIONNAIRE', resourceType: 'QUESTIONNAIRE', completionStatus: 'COMPLETED' },
    route: `profile/Index?${FORM_QUERY}&finish=1&editableAfterSubmit=0&zarvicContentId=11`,
  },
  {
    title: 'a questionnaire',
    fields: { type: 'SURVEY', resourceType: 'QUESTIONNAIRE' },
    route: `questionnaire/Detail?${FORM_QUERY}&finish=0&editableAfterSubmit=0&zarvicContentId=11`,
  },
  {
    title: 'a reframe scene',
    fields: { type: 'REFRAME_TRAINING', resourceType: 'REFRAME_SCENE' },
    route: 'training/Detail?activityId=7&studentId=9&contentId=11',
  },
  {
    title: 'the older reframe form, whose title has to be encoded',
    fields: { type: 'REFRAME_TRAINING', resourceType: 'REFRAME_TRAINING', resourceName: 'a&b' },
    route: 'training/Legacy?activityId=7&contentId=11&resourceId=21&scheduleId=31&title=a%26b',
  },
  {
    title: 'an exam of the current exam system, which needs no schedule',
    fields: { type: 'FINAL_EXAM', resourceType: 'ZARVIC_EXAM', legacyScheduleId: undefined },
    route: 'exam/Exam?activityId=7&studentId=9',
  },
  {
    title: 'a meeting whose resource id has spaces around it',
    fields: createMeeting({ resourceId: ' 12 ' }),
    route: 'meeting/Detail?activityId=7&studentId=9&contentId=11&resourceId=12&scheduleId=31',
  },
])('the route of $title contains what its page needs', ({ fields, route }) => {
  // A row names only the fields that matter to it, and `createContent` fills in the others.
  expect(getProgrammeContentRoute(createContent(fields), context)).toBe(`/pages/zarvic/${route}`)
})

// A missing schedule alone doesn't rule out a route: the exam with the resource type `ZARVIC_EXAM`
// has one without it. An id may have spaces around it, as ' 12 ' above, but it has to be a whole
// number, so '1.5' leads nowhere.
test.each<{ title: string; fields: Partial<ZarvicContent> }>([
  {
    title: 'an exam of the older exam system, which needs a schedule but has none',
    fields: { type: 'FINAL_EXAM', resourceType: 'EXAM', legacyScheduleId: undefined },
  },
  { title: 'a lesson with an invalid resource id', fields: { resourceId: '1.5' } },
  { title: 'a lesson whose resource is a meeting', fields: { resourceType: 'MEETING' } },
  { title: 'a lesson that opens tomorrow', fields: { openAt: TOMORROW } },
])('there is no route for $title', ({ fields }) => {
  expect(getProgrammeContentRoute(createContent(fields), context)).toBeNull()
})

describe('the route of homework', () => {
  // Homework is switched on first and `fields` is spread after it, so a row can switch it off
  // again, and the other rows fail for their own reason alone.
  const getHomeworkRoute = (fields: Partial<ZarvicContent> = {}) =>
    getHomeworkEditorRoute(createContent({ homeworkEnabled: true, ...fields }), context)

  test('the route of homework contains the ids of the lesson and the status of the homework', () => {
    const lessonQuery = 'activityId=7&studentId=9&contentId=11&resourceType=COURSE&resourceId=21&scheduleId=31'
    // Without a homework status in the fields given here, the route says `NOT_SUBMITTED`.
    expect(getHomeworkRoute()).toBe(`/pages/zarvic/homework/Edit?${lessonQuery}&homeworkStatus=NOT_SUBMITTED`)
  })
  // Homework is stricter than the lesson itself: an audio lesson without a schedule has a route
  // above, but either of these two facts is enough to rule out homework. The schedule id is the
  // number 0 here and the string '0' there, and both mean that there is none.
  test.each<{ title: string; fields: Partial<ZarvicContent> }>([
    { title: 'the lesson has no homework', fields: { homeworkEnabled: false } },
    { title: 'the lesson has no schedule', fields: { legacyScheduleId: 0 } },
    { title: 'the lesson is an audio recording, which never has homework', fields: { resourceType: 'AUDIO' } },
  ])('there is no route to homework if $title', ({ fields }) => {
    expect(getHomeworkRoute(fields)).toBeNull()
  })
})
