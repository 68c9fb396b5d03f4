import { padToTwoDigits } from '@/utils/dates'
import { createNumberRange } from '../choices'

/** Year, month (from 1) and day, as the three wheels show them. The day may not exist, such as 31 June. */
export type DateParts = number[]

/** The position of the wheel for the year, which is the first one. */
const YEAR_WHEEL = 0
const MIN_YEAR = 1920

/** If no birthday is known, the wheels start at this age. Most users are parents. */
const DEFAULT_AGE = 35
const BIRTHDAY_FORMAT = /^\d{4}-\d\d-\d\d$/

export const toDateParts = (date: Date): DateParts => [date.getFullYear(), date.getMonth() + 1, date.getDate()]
export const formatBirthday = (parts: DateParts) => parts.map(padToTwoDigits).join('-')

/** The date that the wheels show when they open. */
export function getInitialDate(birthday: string, today: DateParts): DateParts {
  const [thisYear] = today
  const isKnown = BIRTHDAY_FORMAT.test(birthday)
  const date = isKnown ? birthday.split('-').map(Number) : [thisYear - DEFAULT_AGE, 1, 1]
  return correctDate(date, today)
}

/**
 * Returns the date to which the wheels turn if the selected one doesn't exist or is in the future:
 * - If the user has turned the year to the current one, and the selected month hasn't begun yet: today.
 * - Otherwise the month and the day move back as far as necessary.
 *
 * `turnedWheel` is the position of the wheel that the user has turned last, if any.
 */
export function correctDate([year, month, day]: DateParts, today: DateParts, turnedWheel?: number): DateParts {
  const [thisYear] = today
  const latestMonth = getLatestMonth(year, today)
  const hasTurnedYearToFuture = turnedWheel === YEAR_WHEEL && month > latestMonth
  if (year > thisYear || hasTurnedYearToFuture) return [...today]

  const validMonth = Math.min(month, latestMonth)
  const validDay = Math.min(day, getLatestDay(year, validMonth, today))
  return [Math.max(year, MIN_YEAR), validMonth, validDay]
}

/**
 * The rows of the three wheels. There are always 12 months and 31 days, so that a wheel doesn't change its length while
 * the user turns it. Rows that can't be selected are gray.
 */
export function buildWheels([year, month]: DateParts, today: DateParts) {
  const [thisYear] = today
  return [
    buildWheel(createNumberRange(MIN_YEAR, thisYear), '年'),
    buildWheel(createNumberRange(1, 12), '月', getLatestMonth(year, today)),
    buildWheel(createNumberRange(1, 31), '日', getLatestDay(year, month, today)),
  ]
}

const buildWheel = (values: number[], unit: string, maxValue = Infinity) =>
  values.map((value) => ({
    value,
    label: `${padToTwoDigits(value)}${unit}`,
    className: value > maxValue ? 'out-of-reach' : '',
  }))

/** The latest month of the year that isn't in the future. */
const getLatestMonth = (year: number, [thisYear, thisMonth]: DateParts) => (year === thisYear ? thisMonth : 12)

/** The latest day of the month that isn't in the future. */
function getLatestDay(year: number, month: number, [thisYear, thisMonth, thisDay]: DateParts) {
  if (year === thisYear && month === thisMonth) return thisDay
  // `Date` counts months from 0, so for `Date`, `month` is the next month. Its day 0 is the last day of this one.
  return new Date(year, month, 0).getDate()
}
