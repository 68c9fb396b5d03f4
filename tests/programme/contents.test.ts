/** Which content items are open, and which one represents a learning day. */

import { describe, expect, test } from 'vitest'
import { getMainContentOfDay, isContentOpen } from '@/features/programme/contents'
import { createContent, createMeeting, NOON, toIsoTime } from './contentFactory'

// At noon this item is almost twelve hours away. It is open because only the date in China counts.
test('a content item is open all day, even before the time at which it starts', () => {
  expect(isContentOpen(createContent({ openAt: toIsoTime('23:59') }), NOON)).toBe(true)
})

// 16:00 UTC is 00:00 on March 6 in China. Noon in China is 04:00 UTC on March 5, so a comparison
// of UTC dates would find the same day and open the item too early.
test.each([
  { start: 'at the next midnight in China, which is still today in UTC', openAt: '2024-03-05T16:00:00Z' },
  { start: 'at an unknown time', openAt: undefined },
  { start: 'at a time in a format that browsers interpret differently', openAt: 'day 1' },
])('a content item is not open if it starts $start', ({ openAt }) => {
  expect(isContentOpen(createContent({ openAt }), NOON)).toBe(false)
})

// Unlike in the tests above, the time at which a content item starts matters here.
describe('the content item that represents a day', () => {
  const morningLesson = createContent({ openAt: toIsoTime('06:00') })
  const eveningLesson = createContent({ openAt: toIsoTime('22:00') })
  const meeting = createMeeting({ startsAt: toIsoTime('19:30'), endsAt: toIsoTime('21:00') })
  // The default list is not in order of time, so the right item cannot be found by its position
  // alone.
  const findContentAt = (time: string, contents = [eveningLesson, meeting, morningLesson]) =>
    getMainContentOfDay(contents, Date.parse(toIsoTime(time)))

  test('a meeting represents its day until it has ended', () => {
    expect(findContentAt('12:00')).toBe(meeting)
    expect(findContentAt('20:59')).toBe(meeting)
  })
  test('once the meeting has ended, the latest lesson that has started represents the day', () => {
    // Both limits are exact: at 21:00 the meeting already counts as ended, and at 22:00 the
    // evening lesson counts as started. At 21:00 only the morning lesson has begun.
    expect(findContentAt('21:00')).toBe(morningLesson)
    expect(findContentAt('22:00')).toBe(eveningLesson)
  })
  test('the earliest lesson represents the day if none has started yet', () => {
    // The meeting is left out, since it would represent the day at this hour.
    expect(findContentAt('01:00', [eveningLesson, morningLesson])).toBe(morningLesson)
  })
  test('the last content item represents the day if there are neither lessons nor meetings', () => {
    // The two items have equal fields, but `toBe` compares identity and so tells them apart.
    const questionnaires = [createContent({ type: 'SURVEY' }), createContent({ type: 'SURVEY' })]
    expect(findContentAt('12:00', questionnaires)).toBe(questionnaires[1])
  })
})
