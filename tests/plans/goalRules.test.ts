/** When a goal accepts check-ins, and how its page shows ranks and times. */

import { expect, test } from 'vitest'
import type { GoalProgress } from '@/apis/records/goals'
import { formatCheckInTime, formatRank, isGoalOpen, parseServerDate } from '@/pages/home/targetRankeDetail/rules'
import { formatDay } from '@/utils/dates'

const MORNING: GoalProgress = { timeLimit: '06:30-08:05' }

// The cases at 06:05 and 06:29 fail if only hours are compared. In the case past midnight, 23:00
// is later than the end, 02:00, when both are read as times of one day.
test.each<{ condition: string; goal: GoalProgress; time: string; expected: boolean }>([
  { condition: 'early in the hour before the limit', goal: MORNING, time: '06:05', expected: false },
  { condition: 'a minute before the limit', goal: MORNING, time: '06:29', expected: false },
  { condition: 'in the first minute', goal: MORNING, time: '06:30', expected: true },
  { condition: 'in the last minute', goal: MORNING, time: '08:05', expected: true },
  { condition: 'a minute after the limit', goal: MORNING, time: '08:06', expected: false },
  {
    condition: 'in the minute of `endTime`, which replaces the end of the limit',
    goal: { ...MORNING, endTime: 9.1 }, // The server's format for 09:10
    time: '09:10',
    expected: true,
  },
  {
    condition: 'within a limit that extends past midnight, which the app does not support',
    goal: { timeLimit: '22:00-02:00' },
    time: '23:00',
    expected: false,
  },
  { condition: 'without a limit', goal: {}, time: '12:00', expected: false },
])("by the phone's clock, a goal accepts check-ins $condition: $expected", ({ goal, time, expected }) => {
  // Without a time zone, the string is read as local time. The 59 seconds show that the last
  // minute counts in full: 08:05:59 is still open, 08:06:59 is not.
  const endOfMinute = new Date(`2024-05-07T${time}:59`)
  expect(isGoalOpen(goal, endOfMinute)).toBe(expected)
})

// 500 is the last rank that is shown exactly.
test.each([
  { rank: 500, expected: '第500名' },
  { rank: 501, expected: '第500+名' },
])('the rank $rank is shown as $expected', ({ rank, expected }) => {
  expect(formatRank(rank)).toBe(expected)
})

test('the time of a check-in is shown in Chinese time, wherever the phone is', () => {
  // 23:05 UTC plus eight hours is 07:05 on the next day in China.
  const updateTime = Date.UTC(2024, 4, 6, 23, 5)
  expect(formatCheckInTime({ ...MORNING, updateTime })).toBe('07:05')
})

test("the server's number for a day becomes a date", () => {
  // The digits are year, month and day in a row: 2024, 05, 05.
  expect(formatDay(parseServerDate(20240505))).toBe('2024-05-05')
})
