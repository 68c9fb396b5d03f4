import { expect, test } from 'vitest'
import { getDaysOfMonth, getStartOfMonth, getWeekday, weekRange } from '@/components/calendar/days'
import { formatDay } from '@/utils/dates'

test('the week in a calendar starts on Sunday, even in another year', () => {
  const newYear = new Date(2025, 0, 1).getTime()
  const week = weekRange(newYear)
  expect(formatDay(week[0])).toBe('2024-12-29')
  expect(formatDay(week[6])).toBe('2025-01-04')
  expect(weekRange(week[0]), 'Sunday belongs to the week that it starts').toEqual(week)
})

test('the month before March 31 is February, with all its days', () => {
  const march31 = new Date(2024, 2, 31).getTime()
  const february = getDaysOfMonth(getStartOfMonth(march31, -1))
  const THURSDAY = 4
  expect(february).toHaveLength(29)
  expect(getWeekday(february[0])).toBe(THURSDAY)
})
