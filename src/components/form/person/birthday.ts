import { add0 } from '@/utils/dates'
import { numbersBetween } from '../choices'

/** Year, month and day as the three wheels show them; not always a real date. */
export type Wheels = number[]
const YEAR_WHEEL = 0
const FIRST_YEAR = 1920

export const wheelsOf = (date: Date): Wheels => [date.getFullYear(), date.getMonth() + 1, date.getDate()]
export const birthdayText = (wheels: Wheels) => wheels.map(add0).join('-')

/** New Zealand's islands begin a day up to 13¾ hours before UTC, Hawaii ten hours after it. */
const FIRST_MIDNIGHT = 13.75 * 3_600_000

/**
 * `1985-03-07` of a birthday in milliseconds, or empty: the day that began at that moment where it was entered. Read as
 * a date of this phone it would slip a day for whoever has moved west, and again with each save.
 */
export function birthdayOf(midnight?: number): string {
  const date = new Date(typeof midnight === 'number' ? midnight + FIRST_MIDNIGHT : NaN)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 10)
}

/** `1985-03-07` in milliseconds, at the start of that day on this phone. */
export const localMidnight = (birthday: string) => new Date(`${birthday}T00:00:00`).getTime()
/** `1985-03-07` in milliseconds, at 00:00 UTC. */
export const utcMidnight = (birthday: string) => Date.parse(`${birthday}T00:00:00Z`)

const lastMonth = (year: number, [thisYear, thisMonth]: Wheels) => (year === thisYear ? thisMonth : 12)
const lastDay = (year: number, month: number, [thisYear, thisMonth, thisDay]: Wheels) =>
  year === thisYear && month === thisMonth ? thisDay : new Date(year, month, 0).getDate()

/** The real date, no later than today, to which the wheels move after one was turned. */
export function corrected([year, month, day]: Wheels, today: Wheels, turned?: number): Wheels {
  const latest = lastMonth(year, today)
  if (year > today[YEAR_WHEEL] || (turned === YEAR_WHEEL && month > latest)) return [...today]
  const realMonth = Math.min(month, latest)
  return [Math.max(year, FIRST_YEAR), realMonth, Math.min(day, lastDay(year, realMonth, today))]
}

/** Nobody who fills in a form was born today; from here it isn't far to most of those who do. */
const USUAL_AGE = 35

/** Where the wheels open: on the birthday, or without one on that of a parent. */
export const startWheels = (birthday: string, today: Wheels): Wheels =>
  corrected(
    /^\d{4}-\d\d-\d\d$/.test(birthday) ? birthday.split('-').map(Number) : [today[YEAR_WHEEL] - USUAL_AGE, 1, 1],
    today,
  )

/** Always 12 months and 31 days, so no wheel changes its length under the finger; rows that can't be had are pale. */
export function birthdayColumns([year, month]: Wheels, today: Wheels) {
  const column = (values: number[], unit: string, last = Infinity) =>
    values.map((value) => ({ value, label: `${add0(value)}${unit}`, className: value > last ? 'out-of-reach' : '' }))
  return [
    column(numbersBetween(FIRST_YEAR, today[YEAR_WHEEL]), '年'),
    column(numbersBetween(1, 12), '月', lastMonth(year, today)),
    column(numbersBetween(1, 31), '日', lastDay(year, month, today)),
  ]
}
