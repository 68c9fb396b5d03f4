/*
 * Checks the functions that write times, days and durations as text. The main table runs each
 * formatter on the same moment given in several forms, and all of them must produce the same text.
 * Other tests cover input that is no date, and the current day, for which the clock is replaced.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  commentTime,
  farmat,
  formatDateTime,
  formatTimeOfDay,
  formatDay,
  formatDuration,
  formatTime,
  formatToMinute,
  formatFullDate,
  getToday,
  formatChineseDateTime,
  getDate,
  myFormat,
} from '@/utils/dates'

/**
 * Months count from 0, so this is 5 March, in local time. The parts with one digit show whether
 * zeros are added in front.
 */
const DATE = new Date(2024, 2, 5, 8, 7, 9)
const MILLISECONDS = DATE.getTime()
/**
 * A whole number, because the date has no milliseconds.
 */
const SECONDS = MILLISECONDS / 1000

// Restores the clock even if a test fails, so that the fixed day doesn't leak into later tests.
afterEach(() => vi.useRealTimers())

// `formatTime(date, true, 4)` uses format 4. Without `true`, it writes only the day.
test.each([
  [1, '2024-03-05 08:07:09'],
  [2, '2024年03月05日 08:07:09'],
  [3, '08小时07分钟09秒'],
  [4, '08:07'],
  [5, '03月05日 08:07'],
  [6, '2024-03-05 08:07'],
  [7, '2024年03月05日 08:07'],
  [8, '2024-03'],
  [9, '2024.03.05'],
  [10, '2024年03月05日'],
  [11, '2024年03月'],
])('formatTime writes a date in format %i', (formatNumber, formattedDate) => {
  expect(formatTime(DATE, true, formatNumber)).toBe(formattedDate)
})

test('formatTime writes only the day if the format is unknown', () => {
  // 12 is one more than the last format in the table above.
  expect(formatTime(DATE, true, 12)).toBe('2024-03-05')
})

// Some functions have several names, because the platform uses them all.
test.each([
  { name: 'formatTime', format: formatTime, formattedDate: '2024-03-05' },
  { name: 'formatDay', format: formatDay, formattedDate: '2024-03-05' },
  { name: 'farmat', format: farmat, formattedDate: '2024-03-05' },
  { name: 'formatDateTime', format: formatDateTime, formattedDate: '2024-03-05 08:07:09' },
  { name: 'getDate', format: getDate, formattedDate: '2024-03-05 08:07:09' },
  { name: 'myFormat', format: myFormat, formattedDate: '2024-03-05 08:07:09' },
  { name: 'commentTime', format: commentTime, formattedDate: '2024-03-05 08:07:09' },
  { name: 'formatToMinute', format: formatToMinute, formattedDate: '2024-03-05 08:07' },
  { name: 'formatChineseDateTime', format: formatChineseDateTime, formattedDate: '2024年03月05日 08:07:09' },
  { name: 'formatTimeOfDay', format: formatTimeOfDay, formattedDate: '08:07' },
  { name: 'formatFullDate', format: formatFullDate, formattedDate: '2024年3月5日' },
])('$name writes seconds, milliseconds, strings and dates as $formattedDate', ({ format, formattedDate }) => {
  // A fraction of a second is cut off, not rounded, or `SECONDS + 0.9` would give 08:07:10.
  // Strings of digits are read as timestamps, in seconds or milliseconds like the numbers.
  const sameTimes = [
    SECONDS,
    SECONDS + 0.9,
    MILLISECONDS,
    `${SECONDS}`,
    `${MILLISECONDS}`,
    '2024-03-05 08:07:09',
    '2024-03-05 08:07:09.0',
    DATE,
  ]
  for (const time of sameTimes) {
    // The second argument is the message of a failure, and tells which of the forms was written
    // wrongly.
    expect(format(time), String(time)).toBe(formattedDate)
  }
})

test('formatDateTime reads a day without a time as midnight in local time', () => {
  // `new Date('2024-03-05')` would mean midnight in UTC, which is 08:00 in China, so a day alone
  // needs its own treatment.
  expect(formatDateTime('2024-03-05')).toBe('2024-03-05 00:00:00')
})

// 0 and -1 would be valid timestamps around the start of 1970, but here they count as a missing
// date, also as the string '0'.
test.each([undefined, null, '', 'soon', 0, '0', -1])(
  'formatTime writes an empty string for %j, which is no date',
  (value) => {
    expect(formatTime(value)).toBe('')
  },
)

test('getToday returns the current day', () => {
  vi.useFakeTimers({ now: new Date(2024, 9, 1) })
  expect(getToday()).toBe('2024-10-01')
})

// 3700 seconds are 1 hour, 1 minute and 40 seconds. Hours don't start again after a day, so 360000
// seconds give 100 hours.
test.each([
  [59, '00:00:59'],
  [3700, '01:01:40'],
  [360000, '100:00:00'],
  [NaN, '00:00:00'],
])('formatDuration writes %d seconds as %s', (seconds, duration) => {
  expect(formatDuration(seconds)).toBe(duration)
})
