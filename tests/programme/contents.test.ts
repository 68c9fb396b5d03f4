/** Which content items are open, and which one represents a learning day. */

import { describe, expect, test } from 'vitest'
import { currentZarvicThemeContent, isZarvicContentOpen } from '@/features/programme/contents'
import { createContent, createMeeting, getTime, NOON } from './contentFactory'

// Only the date of the start matters: at noon, a lesson that starts in the evening is already open.
test.each([
  { start: 'later today', openAt: getTime('23:59'), isOpen: true },
  {
    start: 'at the next midnight in China, which is still today in UTC',
    openAt: '2024-03-05T16:00:00Z',
    isOpen: false,
  },
  { start: 'at an unknown time', openAt: undefined, isOpen: false },
  { start: 'at a time in a format that browsers interpret differently', openAt: 'day 1', isOpen: false },
])('whether a content item is open if it starts $start: $isOpen', ({ openAt, isOpen }) => {
  expect(isZarvicContentOpen(createContent({ openAt }), NOON)).toBe(isOpen)
})

describe('the content item that represents a day', () => {
  const morningLesson = createContent({ openAt: getTime('06:00') })
  const eveningLesson = createContent({ openAt: getTime('22:00') })
  const meeting = createMeeting({ startsAt: getTime('19:30'), endsAt: getTime('21:00') })
  const findContentAt = (time: string, contents = [eveningLesson, meeting, morningLesson]) =>
    currentZarvicThemeContent(contents, Date.parse(getTime(time)))

  test('is the meeting until it has ended', () => {
    expect(findContentAt('12:00')).toBe(meeting)
    expect(findContentAt('20:59')).toBe(meeting)
  })
  test('is the lesson that started last after the meeting has ended', () => {
    expect(findContentAt('21:00')).toBe(morningLesson)
    expect(findContentAt('22:00')).toBe(eveningLesson)
  })
  test('is the earliest lesson before any lesson has started', () => {
    expect(findContentAt('01:00', [eveningLesson, morningLesson])).toBe(morningLesson)
  })
  test('is the last content item if there are no lessons and meetings', () => {
    const questionnaires = [createContent({ type: 'SURVEY' }), createContent({ type: 'SURVEY' })]
    expect(findContentAt('12:00', questionnaires)).toBe(questionnaires[1])
  })
})
