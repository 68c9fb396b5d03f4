import { describe, expect, test } from 'vitest'
import type { ZarvicContent } from '@/apis/records/programme'
import { resolveZarvicContentRoute, resolveZarvicHomeworkRoute } from '@/features/programme/contentRoutes'
import { createContent, createMeeting, getTime, NOON } from './contentFactory'

const context = { activityId: 7, studentId: 9, now: NOON }

const FORM_QUERY = 'activityId=7&studentId=9&scheduleId=31&questionnaireId=21'
const TOMORROW = getTime('00:00', '03-06')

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
    title: 'an exam without a schedule',
    fields: { type: 'FINAL_EXAM', resourceType: 'ZARVIC_EXAM', legacyScheduleId: undefined },
    route: 'exam/Exam?activityId=7&studentId=9',
  },
  {
    title: 'a meeting whose resource id has spaces around it',
    fields: { ...createMeeting(), resourceId: ' 12 ' },
    route: 'meeting/Detail?activityId=7&studentId=9&contentId=11&resourceId=12&scheduleId=31',
  },
])('the route of $title', ({ fields, route }) => {
  expect(resolveZarvicContentRoute(createContent(fields), context)).toBe(`/pages/zarvic/${route}`)
})

test.each<{ title: string; fields: Partial<ZarvicContent> }>([
  {
    title: 'an exam of the older exam system without a schedule',
    fields: { type: 'FINAL_EXAM', resourceType: 'EXAM', legacyScheduleId: undefined },
  },
  { title: 'an invalid resource id', fields: { resourceId: '1.5' } },
  { title: 'a resource of another type', fields: { resourceType: 'MEETING' } },
  { title: 'a lesson that opens tomorrow', fields: { openAt: TOMORROW } },
])('there is no route for $title', ({ fields }) => {
  expect(resolveZarvicContentRoute(createContent(fields), context)).toBeNull()
})

describe('the route of homework', () => {
  const getHomeworkRoute = (fields: Partial<ZarvicContent> = {}) =>
    resolveZarvicHomeworkRoute(createContent({ homeworkEnabled: true, ...fields }), context)

  test('contains the schedule and the status', () => {
    expect(getHomeworkRoute()).toMatch(/homework\/Edit\?.*scheduleId=31&homeworkStatus=NOT_SUBMITTED$/)
  })
  test.each<{ title: string; fields: Partial<ZarvicContent> }>([
    { title: 'the lesson has no homework', fields: { homeworkEnabled: false } },
    { title: 'the schedule is missing', fields: { legacyScheduleId: 0 } },
    { title: 'the lesson is only a recording', fields: { resourceType: 'AUDIO' } },
  ])('is missing if $title', ({ fields }) => {
    expect(getHomeworkRoute(fields)).toBeNull()
  })
})
