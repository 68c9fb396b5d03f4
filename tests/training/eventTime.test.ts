/*
 * Checks how the start and the optional end of an event become one line of text. An end on the
 * same day adds only its time, and an end on another day adds its date too.
 */
import { expect, test } from 'vitest'
import { formatEventTime } from '@/features/training/detail/eventTime'

const START = '2026-03-01 09:00:00'

// An end before the start is treated like a missing one: the weekday takes its place. Ends may
// have a "T" or a space, with or without seconds.
test.each([
  { situation: 'ends on the same day', endTime: '2026-03-01 17:30:00', text: '2026.03.01 09:00 — 17:30' },
  { situation: 'ends on another day', endTime: '2026-03-03T12:00', text: '2026.03.01 09:00 — 2026.03.03 12:00' },
  { situation: 'has no end', endTime: undefined, text: '2026.03.01 09:00 周日' },
  { situation: 'ends before it begins', endTime: '2026-02-01 09:00', text: '2026.03.01 09:00 周日' },
])('the time of an event that $situation is "$text"', ({ endTime, text }) => {
  expect(formatEventTime(START, endTime)).toBe(text)
})

test('the time is empty without a valid start, even if there is an end', () => {
  expect(formatEventTime('soon', undefined)).toBe('')
  expect(formatEventTime('soon', '2026-03-03T12:00')).toBe('')
})
