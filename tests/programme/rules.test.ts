/*
 * Checks the rules behind the programme's pages: what is open, what a day is about, how meetings,
 * scores and titles are worded, which page opens and which error is shown. The tests call
 * functions directly with items from `content` and `meeting`, and pass in the time as `NOON` or as
 * a parsed `at(...)`. Most are tables that put an input next to its result, with null, an empty
 * text or an empty object for input that can't be used. The lookup tests go one step further: they
 * parse a page's query into a scope and then search a period's overview with it.
 */
import { describe, expect, test } from 'vitest'
import { RequestError } from '@/apis/http'
import type { ZarvicContent, ZarvicLearningOverview } from '@/apis/records/programme'
import { getClockCorrection } from '@/features/programme/clock'
import { currentZarvicThemeContent, isZarvicContentOpen } from '@/features/programme/contents'
import { displayClassName, displayScore } from '@/features/programme/display'
import { resolveZarvicLearningErrorKind } from '@/features/programme/errors'
import { submissionAnswers } from '@/features/programme/exam'
import {
  findMatchingHomework,
  findZarvicCourseContent,
  findZarvicHomeworkContent,
  findZarvicMeetingContent,
  parseZarvicCourseRoute,
  parseZarvicHomeworkRoute,
  parseZarvicMeetingRoute,
} from '@/features/programme/lookup'
import { meetingCountdown, formatMeetingPeriod, resolveZarvicLiveState } from '@/features/programme/meeting'
import { reframeShareTitle } from '@/features/programme/reframe'
import { normalizeZarvicResourceConfig } from '@/features/programme/resourceConfig'
import { resolveZarvicContentRoute, resolveZarvicHomeworkRoute } from '@/features/programme/contentRoutes'
import { at, content, meeting, NOON } from './contents'

// The calendar day in China decides, not the hour: 23:59 is already open at noon. 16:00 UTC is
// midnight in China, eight hours ahead, so that content belongs to 6 March. A text such as 'day 1'
// must not be read as some past date, which would open the content.
test.each([
  ['later today', at('23:59'), true],
  ['at the next midnight in China, which is still today in UTC', '2024-03-05T16:00:00Z', false],
  ['never', undefined, false],
  ['at a time that a browser would guess at', 'day 1', false],
])('a content that opens %s', (_, openAt, open) => {
  expect(isZarvicContentOpen(content({ openAt }), NOON)).toBe(open)
})

const HOURS = 3_600_000
// The hours are what has to be added to the phone's time, so a slow phone gets a positive number.
// Five minutes on the wrong side of midnight count as right: a correction by a day would turn
// 23:55 on the 4th into 23:55 on the 5th.
test.each([
  ['a day slow', '03-04', '12:00', 24],
  ['a day fast', '03-06', '12:00', -24],
  ['right', '03-05', '00:00', 0],
  ['a little slow at midnight', '03-04', '23:55', 0],
  ['a little fast at midnight', '03-06', '00:05', 0],
])('a phone that is %s', (_, day, time, hours) => {
  // The current day's id is a string and the ids in the list are numbers, so '8' has to find 8.
  // The first day is there to show that the position in the list doesn't matter.
  const overview = { currentLearningDayId: '8', learningDays: [{ id: 7 }, { id: 8, date: '2024-03-05' }] }
  expect(getClockCorrection(overview, Date.parse(at(time, day)))).toBe(hours * HOURS)
  // Without a current day the correction is unknown, which differs from 0, the result for a phone
  // that is right.
  expect(getClockCorrection({ ...overview, currentLearningDayId: null }, NOON)).toBeUndefined()
})

test('a day is about its meeting until that ends, then about the lesson that began last', () => {
  const [morning, evening, survey] = [content(), content({ openAt: at('22:00') }), content({ type: 'SURVEY' })]
  // The list is deliberately not in the order of time, so taking its first or last item would
  // fail.
  const day = [evening, meeting(), morning]
  expect(currentZarvicThemeContent(day, NOON)).toBe(day[1])
  // At 21:00 the meeting has just ended and the evening lesson opens only at 22:00, which leaves
  // the morning lesson.
  expect(currentZarvicThemeContent(day, Date.parse(at('21:00')))).toBe(morning)
  expect(currentZarvicThemeContent([evening, morning], Date.parse(at('01:00')))).toBe(morning)
  // A survey is neither a lesson nor a meeting, but it is still used if the day has nothing else.
  expect(currentZarvicThemeContent([survey], NOON)).toBe(survey)
})

describe('meetings', () => {
  // Parts of a minute are rounded up before the split into units, so 59.5 becomes 60 and shows as
  // one hour. The card counts in days from 1440 minutes on and then drops the minutes, while the
  // page keeps counting hours: 1590 minutes are 1 day 2 hours on the card, and 26 hours 30 minutes
  // on the page.
  test.each([
    [0.5, '距开始 1分钟', '1分钟'],
    [59.5, '距开始 1小时', '1小时'],
    [90, '距开始 1小时30分', '1小时30分钟'],
    [1440, '距开始 1天', '24小时'],
    [1590, '距开始 1天2小时', '26小时30分钟'],
    [0, '会议进行中', ''],
    [-90, '会议已结束', ''],
  ])('%d minutes before the start', (minutes, onCard, onPage) => {
    // A negative number lies after the start: -90 gives 21:00, the moment at which the meeting
    // counts as ended.
    const now = Date.parse(at('19:30')) - minutes * 60_000
    const { value, unit } = meetingCountdown(at('19:30'), now)
    expect([resolveZarvicLiveState(meeting(), now).label, value + unit]).toEqual([onCard, onPage])
  })
  test('without a start or an end, and over midnight', () => {
    expect(resolveZarvicLiveState(meeting(''), NOON).label).toBe('时间待确定')
    // With no end, the label only says that the time has come, as nothing tells whether the
    // meeting is still running.
    expect(resolveZarvicLiveState(meeting(at('09:00'), ''), NOON).label).toBe('已到会议时间')
    // The end repeats the date only if it falls on another day than the start.
    expect(formatMeetingPeriod(at('23:00'), at('01:00', '03-06'))).toBe('3月5日 23:00—3月6日 01:00')
    expect(formatMeetingPeriod(at('19:30'), at('21:00'))).toBe('3月5日 19:30—21:00')
  })
})

// The long URL has 12 + 989 = 1001 characters. Port 443 is the default of https and passes, unlike
// 8443. A subdomain needs the dot before the domain, which 'xmeeting' lacks.
test.each([
  ['coverUrl', 'HTTP://cdn.example:8080/a.png?x', true],
  ['coverUrl', 'javascript://a/%0Aalert(1)', false],
  ['coverUrl', 'https://me@cdn.example/a.png', false],
  ['coverUrl', `https://a.b/${'x'.repeat(989)}`, false],
  ['officialMeetingUrl', 'https://a.meeting.tencent.com:443/dm/1', true],
  ['officialMeetingUrl', 'https://xmeeting.tencent.com/', false],
  ['officialMeetingUrl', 'https://meeting.tencent.com.evil.example/', false],
  ['officialMeetingUrl', 'https://meeting.tencent.com:8443/', false],
  ['meeting', { meetingNumber: 123 }, false],
])('a configuration’s %s %j', (key, value, kept) => {
  expect(normalizeZarvicResourceConfig({ [key]: value, other: 'x' })).toEqual(kept ? { [key]: value } : {})
})

// A code in the message counts only if it is the whole message, so the second row falls back to
// `network`. Either the message about the token or the number 401 is enough for `unauthenticated`.
// The number has to be equal to 401: 14012 merely contains these digits.
test.each([
  ['ZV_SCOPE_REQUIRED', 1, 'outOfScope'],
  ['ZV_OTHER ZV_SCOPE_REQUIRED', 1, 'network'],
  ['ZV_PERIOD_ACCESS_DENIED', 1, 'forbidden'],
  ['Token 已过期', 1, 'unauthenticated'],
  ['', 401, 'unauthenticated'],
  ['忙', 14012, 'network'],
])('the failure "%s" with code %d', (msg, code, kind) => {
  expect(resolveZarvicLearningErrorKind(new RequestError(msg, 'rejected', { code }))).toBe(kind)
})

describe('routes', () => {
  const context = { activityId: 7, studentId: 9, now: NOON }
  const FORM = 'activityId=7&studentId=9&scheduleId=31&questionnaireId=21'
  test.each<[Partial<ZarvicContent>, string | null]>([
    [
      { resourceType: 'AUDIO', legacyScheduleId: '0' },
      'course/Detail?activityId=7&studentId=9&contentId=11&resourceType=AUDIO&resourceId=21',
    ],
    [
      { type: 'INTAKE_QUESTIONNAIRE', resourceType: 'QUESTIONNAIRE', completionStatus: 'COMPLETED' },
      `profile/Index?${FORM}&finish=1&editableAfterSubmit=0&zarvicContentId=11`,
    ],
    [
      { type: 'SURVEY', resourceType: 'QUESTIONNAIRE' },
      `questionnaire/Detail?${FORM}&finish=0&editableAfterSubmit=0&zarvicContentId=11`,
    ],
    [
      { type: 'REFRAME_TRAINING', resourceType: 'REFRAME_SCENE' },
      'training/Detail?activityId=7&studentId=9&contentId=11',
    ],
    [
      { type: 'REFRAME_TRAINING', resourceType: 'REFRAME_TRAINING', resourceName: 'a&b' },
      'training/Legacy?activityId=7&contentId=11&resourceId=21&scheduleId=31&title=a%26b',
    ],
    [
      { type: 'FINAL_EXAM', resourceType: 'ZARVIC_EXAM', legacyScheduleId: undefined },
      'exam/Exam?activityId=7&studentId=9',
    ],
    [{ type: 'FINAL_EXAM', resourceType: 'EXAM', legacyScheduleId: undefined }, null],
    [
      { ...meeting(), resourceId: ' 12 ' },
      'meeting/Detail?activityId=7&studentId=9&contentId=11&resourceId=12&scheduleId=31',
    ],
    [{ resourceId: '1.5' }, null],
    [{ resourceType: 'MEETING' }, null],
    [{ openAt: at('00:00', '03-06') }, null],
  ])('of %j', (more, route) => {
    // `route &&` passes null through, so the rows without a route expect null and not a path that
    // ends in 'null'.
    expect(resolveZarvicContentRoute(content(more), context)).toBe(route && `/pages/zarvic/${route}`)
  })
  test('homework needs its switch, a schedule, and more than a sound', () => {
    const route = (more: Partial<ZarvicContent>) =>
      resolveZarvicHomeworkRoute(content({ homeworkEnabled: true, ...more }), context)
    expect(route({})).toMatch(/homework\/Edit\?.*scheduleId=31&homeworkStatus=NOT_SUBMITTED$/)
    // `as const` keeps 'AUDIO' a literal type. As a plain string, it wouldn't fit the resource
    // type.
    for (const more of [{ homeworkEnabled: false }, { legacyScheduleId: 0 }, { resourceType: 'AUDIO' as const }])
      expect(route(more)).toBeNull()
  })
})

describe('finding a page’s content', () => {
  const query = {
    activityId: '7',
    studentId: '9',
    contentId: '11',
    resourceId: '21',
    resourceType: 'COURSE',
    scheduleId: '31',
  }
  const scope = parseZarvicCourseRoute(query)!
  // Puts each item into a learning day of its own, so the search has to look beyond a single day.
  const period = (...contents: ZarvicContent[]): ZarvicLearningOverview => ({
    activityId: 7,
    studentId: 9,
    strategyId: 4,
    deliveryMode: 'ZARVIC',
    learningDays: contents.map((one, id) => ({ id, contents: [one] })),
  })

  test('takes only the very content, open, of the very student', () => {
    expect(findZarvicCourseContent(period(content()), scope, NOON)).toEqual(content())
    // In the third overview, the first item has the right id but the wrong resource. The search
    // then finds nothing, although an item that matches in full follows.
    const wrong = [
      { ...period(content()), studentId: 8 },
      { ...period(content()), deliveryMode: 'ONLINE' },
      period(content({ resourceId: 22 }), content()),
      period(content({ openAt: at('06:00', '03-06') })),
    ]
    for (const overview of wrong) expect(findZarvicCourseContent(overview, scope, NOON)).toBeNull()
    expect(findZarvicHomeworkContent(period(content()), scope, NOON)).toBeNull()
  })
  // The course query can still be parsed without a schedule, but then doesn't match a lesson that
  // has one. The homework query fails earlier, when it is parsed.
  test('without a schedule only a meeting is found, and a homework query is none', () => {
    const bare = { ...query, scheduleId: '' }
    expect(findZarvicCourseContent(period(content()), parseZarvicCourseRoute(bare)!, NOON)).toBeNull()
    expect(findZarvicMeetingContent(period(meeting()), parseZarvicMeetingRoute(bare)!, NOON)).toEqual(meeting())
    expect(parseZarvicHomeworkRoute(bare)).toBeNull()
  })
  test('a film’s homework has the number 0, which a row without a number hasn’t', () => {
    const row = { courseId: 21, scheduleId: 31, homeworkId: 5 }
    const film = { ...scope, resourceType: 'VIDEO' as const }
    // Both rows fit the course and the schedule. A check that treats undefined like 0 would take
    // the first one and return 5.
    expect(findMatchingHomework([row, { ...row, homeworkId: 6, resourceType: 0 }], film)?.homeworkId).toBe(6)
  })
})

test('names, scores, share titles and exam answers', () => {
  // `map` also passes the index, so an optional second parameter in one of these functions would
  // receive it. A bare number gets the suffix after its spaces are removed, and 0 counts as no
  // class.
  expect([' 3 ', 0, undefined, '向阳班'].map(displayClassName)).toEqual(['3班', '', '', '向阳班'])
  // Only a real number is shown: the string '85' becomes a dash, just like NaN.
  expect([92.5, '85', NaN].map(displayScore)).toEqual(['92.5', '—', '—'])
  // The prefix isn't added twice, but a title that merely begins with the same letters still gets
  // it.
  expect([undefined, 'roza', 'roza：早起', 'rozan', ' 早起 '].map(reframeShareTitle)).toEqual([
    'roza',
    'roza',
    'roza：早起',
    'roza｜rozan',
    'roza｜早起',
  ])
  const questions = [
    { id: 1, type: 'select' },
    { id: 2, type: 'essay' },
    { id: 3, type: 'judgment' },
  ]
  // The essay is left out, while the judgment question without an answer is sent with an empty
  // list.
  expect(submissionAnswers(questions, { 1: ['b'] })).toEqual([
    { id: 1, userAnswers: [{ id: 'b' }] },
    { id: 3, userAnswers: [] },
  ])
})
