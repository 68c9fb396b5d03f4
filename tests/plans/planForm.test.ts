/** The form in which the user creates or edits a plan. */

import { expect, test } from 'vitest'
import { PLAN_TYPE, PLAN_SCHEDULE } from '@/apis/records/plans'
import {
  cleanTimesPerMonth,
  getFormError,
  toggleWeekday,
  toPlanForm,
  toRequestFields,
} from '@/pages/home/createPlan/form'

// Checks the functions behind the form without rendering a page. Two of them correct a single
// input, and `getFormError` judges the form as a whole. `toPlanForm` turns the server's settings
// into the form, and `toRequestFields` turns the form into a request, so the last tests send
// settings through both.
test.each([
  { input: '0 1 2a', expected: '12' },
  { input: '00', expected: '0' },
  { input: '999', expected: '300' },
  { input: 'a', expected: '' },
])('the input "$input" for the times per month becomes "$expected"', ({ input, expected }) => {
  // `0 1 2a` loses its spaces, the letter and the leading zero, `00` keeps one zero, and 999 is
  // lowered to 300.
  expect(cleanTimesPerMonth(input)).toBe(expected)
})

test('weekdays stay in order, and the only selected weekday cannot be removed', () => {
  expect(toggleWeekday([3, 5], 1)).toEqual([1, 3, 5])
  expect(toggleWeekday([3], 3)).toEqual([3])
})

test.each([
  {
    condition: 'the number of times per month is 0',
    changes: { schedule: PLAN_SCHEDULE.MONTHLY, timesPerMonth: '0' },
    expected: '请输入打卡次数',
  },
  {
    condition: 'the start is after the end',
    changes: { limitsHours: true, hours: [20, 8] },
    expected: '起始时间不能大于结束时间',
  },
  {
    condition: 'start and end are equal',
    changes: { limitsHours: true, hours: [8, 8] },
    expected: '起始时间不能等于结束时间',
  },
  {
    condition: 'the number of times per month is missing, but the plan has fixed weekdays',
    changes: { schedule: PLAN_SCHEDULE.WEEKDAYS, timesPerMonth: '', limitsHours: true, hours: [8, 20] },
    expected: undefined,
  },
  { condition: 'the hours are wrong, but not used', changes: { hours: [20, 8] }, expected: undefined },
])('if $condition, the error is $expected', ({ changes, expected }) => {
  // The defaults from `toPlanForm({})` fill in what a case leaves out. The last case relies on
  // them: without `limitsHours`, the hours 20 to 8 are no error.
  expect(getFormError({ ...toPlanForm({}), ...changes })).toBe(expected)
})

test('the server sends weekdays and hours as lists, and gets them back as strings with commas', () => {
  const settings = {
    type: PLAN_TYPE.SHARED,
    signType: PLAN_SCHEDULE.WEEKDAYS,
    signFrequency: ['1', '3'], // The server may send numbers as texts.
    signTime: [0, 24],
    isAll: true,
  }
  // The settings lack `isUpload` and `isSignMany`, which are sent as 0, whereas `isAll: true`
  // becomes 1.
  expect(toRequestFields(toPlanForm(settings))).toEqual({
    type: PLAN_TYPE.SHARED,
    signType: PLAN_SCHEDULE.WEEKDAYS,
    signFrequency: '1,3',
    signTime: '0,24',
    isUpload: 0,
    isSignMany: 0,
    isAll: 1,
  })
})

test('a monthly plan sends its times per month as a number, and missing hours as an empty string', () => {
  const settings = { signType: PLAN_SCHEDULE.MONTHLY, signFrequency: [12], signTime: [] }
  expect(toRequestFields(toPlanForm(settings))).toMatchObject({ signFrequency: 12, signTime: '' })
})
