import { add0 as padToTwoDigits } from '@/utils/dates'
import { createNumberRange } from '../choices'

/** Year, month (from 1) and day, as the three wheels show them. The day may not exist, such as 31 June. */
export type DateParts = number[]

const YEAR_WHEEL = 0
const MIN_YEAR = 1920
/** If no birthday is known, the wheels start at this age. Most users are parents. */
const DEFAULT_AGE = 35
const BIRTHDAY_FORMAT = /^\d{4}-\d\d-\d\d$/

export const toDateParts = (date: Date): DateParts => [date.getFullYear(), date.getMonth() + 1, date.getDate()]
export const formatBirthday = (parts: DateParts) => parts.map(padToTwoDigits).join('-')

/** The date that the wheels show when they open. */
export function getInitialDate(birthday: string, today: DateParts): DateParts {
  const isKnown = BIRTHDAY_FORMAT.test(birthday)
  const date = isKnown ? birthday.split('-').map(Number) : [today[YEAR_WHEEL] - DEFAULT_AGE, 1, 1]
  return correctDate(date, today)
}

/**
 * Returns the nearest date that exists and isn't in the future. `turnedWheel` is the index of the wheel that the user
 * has turned: if they turn the year to the current one while a later month is selected, all wheels move to today. If
 * they turn the month too far, only the month moves back, and the day if necessary.
 */
export function correctDate([year, month, day]: DateParts, today: DateParts, turnedWheel?: number): DateParts {
  const lastMonth = getLastMonth(year, today)
  const isFutureYear = year > today[YEAR_WHEEL]
  const hasTurnedYearToFuture = turnedWheel === YEAR_WHEEL && month > lastMonth
  if (isFutureYear || hasTurnedYearToFuture) return [...today]
  const validMonth = Math.min(month, lastMonth)
  const validDay = Math.min(day, getLastDay(year, validMonth, today))
  return [Math.max(year, MIN_YEAR), validMonth, validDay]
}

/**
 * The rows of the three wheels. There are always 12 months and 31 days, so that a wheel doesn't change its length while
 * the user turns it. Rows that can't be selected are gray.
 */
export function buildWheels([year, month]: DateParts, today: DateParts) {
  const createWheel = (values: number[], unit: string, maxValue = Infinity) =>
    values.map((value) => ({
      value,
      label: `${padToTwoDigits(value)}${unit}`,
      className: value > maxValue ? 'out-of-reach' : '',
    }))
  return [
    createWheel(createNumberRange(MIN_YEAR, today[YEAR_WHEEL]), '年'),
    createWheel(createNumberRange(1, 12), '月', getLastMonth(year, today)),
    createWheel(createNumberRange(1, 31), '日', getLastDay(year, month, today)),
  ]
}

/** The last month of a year that has already begun. */
const getLastMonth = (year: number, [thisYear, thisMonth]: DateParts) => (year === thisYear ? thisMonth : 12)

/** The last day of a month that has already begun. */
function getLastDay(year: number, month: number, [thisYear, thisMonth, thisDay]: DateParts) {
  if (year === thisYear && month === thisMonth) return thisDay
  return new Date(year, month, 0).getDate() // Day 0 is the last day of the month before, and `Date` counts from 0.
}
