/** When a goal accepts check-ins, and how its page shows ranks and times. */

import { expect, test } from 'vitest'
import type { GoalProgress } from '@/apis/records/goals'
import { formatCheckInTime, formatRank, isGoalOpen, parseDayNumber } from '@/pages/home/targetRankeDetail/rules'
import { getDateToDay } from '@/utils/dates'

const MORNING: GoalProgress = { timeLimit: '06:30-08:05' }

test.each<{ title: string; goal: GoalProgress; hours: number; minutes: number; expected: boolean }>([
  { title: 'early in the hour before the limit', goal: MORNING, hours: 6, minutes: 5, expected: false },
  { title: 'a minute before the limit', goal: MORNING, hours: 6, minutes: 29, expected: false },
  { title: 'in the first minute', goal: MORNING, hours: 6, minutes: 30, expected: true },
  { title: 'in the last minute', goal: MORNING, hours: 8, minutes: 5, expected: true },
  { title: 'a minute after the limit', goal: MORNING, hours: 8, minutes: 6, expected: false },
  {
    title: 'in the last minute before `endTime`, which replaces the end of the limit',
    goal: { ...MORNING, endTime: 9.1 }, // The server's format for 09:10
    hours: 9,
    minutes: 10,
    expected: true,
  },
  // The app doesn't support such limits.
  {
    title: 'within a limit that extends past midnight',
    goal: { timeLimit: '22:00-02:00' },
    hours: 23,
    minutes: 0,
    expected: false,
  },
  { title: 'without a limit', goal: {}, hours: 12, minutes: 0, expected: false },
])('whether a goal accepts a check-in $title: $expected', ({ goal, hours, minutes, expected }) => {
  const endOfMinute = new Date(2024, 4, 7, hours, minutes, 59)
  expect(isGoalOpen(goal, endOfMinute)).toBe(expected)
})

test.each([
  { rank: 500, expected: '第500名' },
  { rank: 501, expected: '第500+名' },
])('the rank $rank is shown as $expected', ({ rank, expected }) => {
  expect(formatRank(rank)).toBe(expected)
})

test('the time of a check-in is shown in Chinese time', () => {
  const updateTime = Date.UTC(2024, 4, 6, 23, 5)
  expect(formatCheckInTime({ ...MORNING, updateTime })).toBe('07:05')
})

test("the server's number for a day becomes a date", () => {
  expect(getDateToDay(parseDayNumber(20240505))).toBe('2024-05-05')
})
