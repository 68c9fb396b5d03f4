import { add0 } from '@/utils/dates'
import { createNumberRange } from '../choices'

/** Year, month (from 1) and day, as the three wheels show them. The day may not exist, such as 31 June. */
export type DateParts = number[]

const YEAR_COLUMN = 0
const MIN_YEAR = 1920
/** If no birthday is known, the wheels start at this age, which suits most users: parents. */
const DEFAULT_AGE = 35
const BIRTHDAY_FORMAT = /^\d{4}-\d\d-\d\d$/

/**
 * Midnight in New Zealand is up to 13¾ hours before 00:00 UTC, midnight in Hawaii 10 hours after it. With this offset
 * added, midnight in any time zone between them is a moment of the same day in UTC.
 */
const MIDNIGHT_TO_UTC_DAY_MS = 13.75 * 3_600_000

/**
 * Converts a birthday from the server, in milliseconds, to `1985-03-07`. Empty if there is none.
 *
 * The timestamp is midnight in the time zone where the birthday was entered, which may not be that of this phone. Read
 * in the phone's time zone, it would be the day before for users who have moved west, and one more day would be lost
 * each time they save. So it is converted to a moment of the same day in UTC.
 */
export function toBirthday(midnight?: number): string {
  const date = new Date(typeof midnight === 'number' ? midnight + MIDNIGHT_TO_UTC_DAY_MS : NaN)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10)
}

/** Converts `1985-03-07` to milliseconds, at the start of that day in the phone's time zone. */
export const toLocalMidnight = (birthday: string) => new Date(`${birthday}T00:00:00`).getTime()
/** Converts `1985-03-07` to milliseconds, at 00:00 UTC. */
export const toUtcMidnight = (birthday: string) => Date.parse(`${birthday}T00:00:00Z`)

export const toDateParts = (date: Date): DateParts => [date.getFullYear(), date.getMonth() + 1, date.getDate()]
export const formatBirthday = (parts: DateParts) => parts.map(add0).join('-')

/** The date that the wheels show when they open. */
export function getInitialDate(birthday: string, today: DateParts): DateParts {
  const isKnown = BIRTHDAY_FORMAT.test(birthday)
  const date = isKnown ? birthday.split('-').map(Number) : [today[YEAR_COLUMN] - DEFAULT_AGE, 1, 1]
  return correctDate(date, today)
}

/** Returns the date to which the wheels move if the user has chosen one that doesn't exist or is in the future. */
export function correctDate([year, month, day]: DateParts, today: DateParts, turnedColumn?: number): DateParts {
  const maxMonth = getLastMonth(year, today)
  const isFutureYear = year > today[YEAR_COLUMN]
  // If the user turns the year to the current one, and the month is still to come, the nearest date is today.
  const hasTurnedToFuture = turnedColumn === YEAR_COLUMN && month > maxMonth
  if (isFutureYear || hasTurnedToFuture) return [...today]
  const validMonth = Math.min(month, maxMonth)
  return [Math.max(year, MIN_YEAR), validMonth, Math.min(day, getLastDay(year, validMonth, today))]
}

/**
 * The rows of the three wheels. There are always 12 months and 31 days, so that a wheel doesn't change its length while
 * the user turns it. Rows that can't be chosen are gray.
 */
export function buildColumns([year, month]: DateParts, today: DateParts) {
  const createColumn = (values: number[], unit: string, maxValue = Infinity) =>
    values.map((value) => ({
      value,
      label: `${add0(value)}${unit}`,
      className: value > maxValue ? 'out-of-reach' : '',
    }))
  return [
    createColumn(createNumberRange(MIN_YEAR, today[YEAR_COLUMN]), '年'),
    createColumn(createNumberRange(1, 12), '月', getLastMonth(year, today)),
    createColumn(createNumberRange(1, 31), '日', getLastDay(year, month, today)),
  ]
}

/** The last month of a year that isn't in the future. */
const getLastMonth = (year: number, [thisYear, thisMonth]: DateParts) => (year === thisYear ? thisMonth : 12)

/** The last day of a month that isn't in the future. */
function getLastDay(year: number, month: number, [thisYear, thisMonth, thisDay]: DateParts) {
  if (year === thisYear && month === thisMonth) return thisDay
  return new Date(year, month, 0).getDate()
}
