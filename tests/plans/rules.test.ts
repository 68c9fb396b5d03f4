/*
 * Checks the pure rules behind plans, goals, the calendar and the plan form, without a page or a
 * server. Most cases sit on a boundary, where a changed comparison would show: the first and last
 * open minute, the last exact rank, a full row of seats or the turn of a year. The form cases
 * start from `toPlanForm`, whose result feeds both `getFormError` and `toRequestFields`.
 */
import { expect, test } from 'vitest'
import { getWeekday, getDaysOfMonth, getStartOfMonth, weekRange } from '@/components/calendar/days'
import { getEntryActions } from '@/features/plans/log/useLogActions'
import { isCheckInTime, getRowButtonText, getMemberSlots } from '@/features/plans/rules'
import {
  getFormError,
  cleanTimesPerMonth,
  toPlanForm,
  toRequestFields,
  toggleWeekday,
} from '@/pages/home/createPlan/form'
import { formatCheckInTime, parseDayNumber, isGoalOpen, formatRank } from '@/pages/home/targetRankeDetail/rules'
import { getDateToDay } from '@/utils/dates'

// The opening hour belongs to the window and the closing hour doesn't: with '8,20', 19 is open and
// 20 is closed. A plan without a window is open at any hour.
test.each([
  ['8,20', 7, false],
  ['8,20', 8, true],
  ['8,20', 19, true],
  ['8,20', 20, false],
  ['0,24', 23, true],
  ['', 3, true],
])('a plan’s window "%s" at %i o’clock', (signTime, hour, open) => {
  expect(isCheckInTime(signTime, hour)).toBe(open)
})

// Unlike a plan's window, a goal's includes its closing minute to the end, since 8:05:59 is still
// open. An `endTime` of 9.1 outranks the 8:05 of the `timeLimit` and keeps 9:10 open. A window
// across midnight counts as closed, and so does a missing one.
test.each([
  [{ timeLimit: '06:30-08:05' }, [6, 5], false],
  [{ timeLimit: '06:30-08:05' }, [6, 29], false],
  [{ timeLimit: '06:30-08:05' }, [6, 30], true],
  [{ timeLimit: '06:30-08:05' }, [8, 5], true],
  [{ timeLimit: '06:30-08:05' }, [8, 6], false],
  [{ timeLimit: '06:30-08:05', endTime: 9.1 }, [9, 10], true],
  [{ timeLimit: '22:00-02:00' }, [23, 0], false],
  [{}, [12, 0], false],
])('a goal’s window %o at %o', (goal, [hours, minutes], open) => {
  expect(isGoalOpen(goal, new Date(2024, 4, 7, hours, minutes, 59))).toBe(open)
})

test('a goal’s figures', () => {
  expect([500, 501].map(formatRank)).toEqual(['第500名', '第500+名'])
  // 23:05 UTC on 6 May is 07:05 on 7 May in China.
  expect(formatCheckInTime({ timeLimit: '06:30-08:05', updateTime: Date.UTC(2024, 4, 6, 23, 5) })).toBe('07:05')
  expect(getDateToDay(parseDayNumber('20240505'))).toBe('2024-05-05')
})

test('today’s list offers a check-in in every state but "done"', () => {
  expect([1, 2, 3, 4, 5].map(getRowButtonText)).toEqual(['打卡', '已打卡', '再次打卡', '再次打卡', '再次打卡'])
})

test.each([
  [0, 0],
  [3, 3],
  [7, 4],
])('%i members take %i of the five seats', (count, taken) => {
  const seats = getMemberSlots(Array.from({ length: count }, () => ({ nickname: '安安' })))
  expect([seats.length, seats.filter(Boolean).length]).toEqual([5, taken])
})

// `entry` is spread last below, so the first case can take the admin role away again. Numbers may
// also arrive as texts, and an entry of a goal offers only `shield`.
test.each([
  [{ adminIdentity: false, picked: 0, postStatus: 1 }, []],
  [{ goalId: 3, picked: 0, postStatus: 1 }, ['shield']],
  [{ picked: '0', postStatus: '1', forumId: 14 }, ['pin', 'feature', 'shield']],
  [{ picked: 1, postStatus: 4 }, ['unpin', 'unfeature', 'shield']],
  [{ picked: 0, postStatus: 0 }, []],
])('the menu of %o', (entry, menu) => {
  expect(getEntryActions({ id: 1, adminIdentity: true, ...entry })).toEqual(menu)
})

test('weeks run from Sunday, across months and years', () => {
  const week = weekRange(new Date(2025, 0, 1).getTime())
  expect([week[0], week[6]].map(getDateToDay)).toEqual(['2024-12-29', '2025-01-04'])
  // A week that starts from its own Sunday must stay the same and not slip back by seven days.
  expect(weekRange(week[0])).toEqual(week)
  // One month back from 31 March must give February, although it has no 31st. In 2024 it has 29
  // days and starts on a Thursday, weekday 4.
  const february = getDaysOfMonth(getStartOfMonth(new Date(2024, 2, 31).getTime(), -1))
  expect([february.length, getWeekday(february[0])]).toEqual([29, 4])
})

test('the form cleans its count and keeps one weekday', () => {
  expect(['0 1 2a', '00', '999', 'a'].map(cleanTimesPerMonth)).toEqual(['12', '0', '300', ''])
  // The last chosen weekday can't be switched off, so a plan never ends up without a day. Added
  // days are sorted in.
  expect(toggleWeekday([3], 3)).toEqual([3])
  expect(toggleWeekday([3, 5], 1)).toEqual([1, 3, 5])
})

// The count matters only with `signType` 2, and the hours only with `limitsHours`, so leftovers
// from a switched-off option don't block saving.
test.each([
  [{ signType: 2, timesPerMonth: '0', limitsHours: true }, '请输入打卡次数'],
  [{ limitsHours: true, hours: [20, 8] }, '起始时间不能大于结束时间'],
  [{ limitsHours: true, hours: [8, 8] }, '起始时间不能等于结束时间'],
  [{ limitsHours: true, hours: [8, 20], timesPerMonth: '' }, undefined],
  [{ hours: [20, 8] }, undefined],
])('the form with %o', (chosen, complaint) => {
  expect(getFormError({ ...toPlanForm({}), ...chosen })).toBe(complaint)
})

test('saved settings come as lists and go back as texts', () => {
  const saved = { type: 2, signType: 1, signFrequency: ['1', '3'], signTime: [0, 24], isAll: true }
  expect(toRequestFields(toPlanForm(saved))).toEqual({
    type: 2,
    signType: 1,
    signFrequency: '1,3',
    signTime: '0,24',
    isUpload: 0,
    isSignMany: 0,
    isAll: 1,
  })
  // With `signType` 2 the list holds one number, the times per month, which goes back as a number
  // and not as text.
  expect(toRequestFields(toPlanForm({ signType: 2, signFrequency: [12], signTime: [] }))).toMatchObject({
    signFrequency: 12,
    signTime: '',
  })
})
