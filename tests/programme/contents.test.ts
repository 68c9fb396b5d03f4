import { describe, expect, test } from 'vitest'
import { getClockCorrection } from '@/features/programme/clock'
import { currentZarvicThemeContent, isZarvicContentOpen } from '@/features/programme/contents'
import { createContent, createMeeting, getTime, NOON } from './contentFactory'

/** Which content items are open at which time. */

test.each([
  { description: 'later today', openAt: getTime('23:59'), isOpen: true },
  {
    description: 'at the next midnight in China, which is still today in UTC',
    openAt: '2024-03-05T16:00:00Z',
    isOpen: false,
  },
  { description: 'at an unknown time', openAt: undefined, isOpen: false },
  { description: 'at a time in a format that browsers interpret differently', openAt: 'day 1', isOpen: false },
])('a content item that opens $description: $isOpen', ({ openAt, isOpen }) => {
  expect(isZarvicContentOpen(createContent({ openAt }), NOON)).toBe(isOpen)
})

describe('the correction of the clock', () => {
  const HOUR_MS = 3_600_000
  const overview = { currentLearningDayId: '8', learningDays: [{ id: 7 }, { id: 8, date: '2024-03-05' }] }

  test.each([
    { phone: 'a day slow', phoneTime: getTime('12:00', '03-04'), correctionHours: 24 },
    { phone: 'a day fast', phoneTime: getTime('12:00', '03-06'), correctionHours: -24 },
    { phone: 'right', phoneTime: getTime('00:00'), correctionHours: 0 },
    { phone: 'five minutes slow at midnight', phoneTime: getTime('23:55', '03-04'), correctionHours: 0 },
    { phone: 'five minutes fast at midnight', phoneTime: getTime('00:05', '03-06'), correctionHours: 0 },
  ])('is $correctionHours hours if the phone is $phone', ({ phoneTime, correctionHours }) => {
    expect(getClockCorrection(overview, Date.parse(phoneTime))).toBe(correctionHours * HOUR_MS)
  })

  test('is unknown if the overview has no current day', () => {
    expect(getClockCorrection({ ...overview, currentLearningDayId: null }, NOON)).toBeUndefined()
  })
})

describe('the content item that represents a day', () => {
  const morningLesson = createContent()
  const eveningLesson = createContent({ openAt: getTime('22:00') })
  const meeting = createMeeting()
  const getThemeContent = (contents = [eveningLesson, meeting, morningLesson], time = getTime('12:00')) =>
    currentZarvicThemeContent(contents, Date.parse(time))

  test('is the meeting until it has ended', () => {
    expect(getThemeContent()).toBe(meeting)
  })
  test('is the lesson that started last after the meeting has ended', () => {
    expect(getThemeContent(undefined, getTime('21:00'))).toBe(morningLesson)
  })
  test('is the first lesson before any lesson has started', () => {
    expect(getThemeContent([eveningLesson, morningLesson], getTime('01:00'))).toBe(morningLesson)
  })
  test('is the last content item if there are no lessons and meetings', () => {
    const questionnaire = createContent({ type: 'SURVEY' })
    expect(getThemeContent([questionnaire])).toBe(questionnaire)
  })
})
