/** What the app says about the time of a meeting. */

import { describe, expect, test } from 'vitest'
import { formatMeetingTimes, getCountdown, getMeetingState } from '@/features/programme/meeting'
import { createMeeting, NOON, toIsoTime } from './contentFactory'

const MINUTE_MS = 60_000

// The meeting's own page shows the time until the meeting as well, but never in days. Both round up to whole minutes.
test.each([
  { minutesToStart: 0.5, cardText: '距开始 1分钟', pageText: '1分钟' },
  { minutesToStart: 59.5, cardText: '距开始 1小时', pageText: '1小时' },
  { minutesToStart: 90, cardText: '距开始 1小时30分', pageText: '1小时30分钟' },
  { minutesToStart: 24 * 60, cardText: '距开始 1天', pageText: '24小时' },
  { minutesToStart: 26.5 * 60, cardText: '距开始 1天2小时', pageText: '26小时30分钟' },
  { minutesToStart: 0, cardText: '会议进行中', pageText: '' },
  { minutesToStart: -90, cardText: '会议已结束', pageText: '' },
])('$minutesToStart minutes before a meeting, its card says "$cardText"', ({ minutesToStart, cardText, pageText }) => {
  const startsAt = toIsoTime('19:30')
  const endsAt = toIsoTime('21:00')
  // The current time is counted back from the start at 19:30. For example, 90 gives 18:00, while
  // -90 gives 21:00, the exact end, which already counts as over. At 0 the meeting counts as
  // running. With 59.5 minutes left, rounding up gives 60, which is shown as one hour and not as
  // 60 minutes.
  const now = Date.parse(startsAt) - minutesToStart * MINUTE_MS
  expect(getMeetingState(createMeeting({ startsAt, endsAt }), now).label).toBe(cardText)
  const { value, unit } = getCountdown(startsAt, now)
  // The countdown comes in two parts, which are joined here to compare them with one text. From
  // the start onwards the joined text is empty.
  expect(value + unit).toBe(pageText)
})

describe('the card of a meeting with incomplete times', () => {
  test('the card of a meeting says so if the start is missing', () => {
    expect(getMeetingState(createMeeting({ startsAt: '' }), NOON).label).toBe('时间待确定')
  })
  test('the card of a meeting only says that the meeting has started if the end is missing', () => {
    // Without an end, nobody can tell whether the meeting is still running or over, so the label
    // claims neither.
    const meeting = createMeeting({ startsAt: toIsoTime('09:00'), endsAt: '' })
    expect(getMeetingState(meeting, NOON).label).toBe('已到会议时间')
  })
})

describe('the time of a meeting', () => {
  test('the time of a meeting has one date if the meeting ends on the same day', () => {
    expect(formatMeetingTimes(toIsoTime('19:30'), toIsoTime('21:00'))).toBe('3月5日 19:30—21:00')
  })
  test('the time of a meeting has two dates if the meeting ends after midnight', () => {
    // The second argument of `toIsoTime` replaces the default day, which is 5 March in the
    // expected texts.
    expect(formatMeetingTimes(toIsoTime('23:00'), toIsoTime('01:00', '03-06'))).toBe('3月5日 23:00—3月6日 01:00')
  })
})
