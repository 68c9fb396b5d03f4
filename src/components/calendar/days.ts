/** A day is the milliseconds of its local midnight, and a month is its first day. */
export type Day = number

export const dayOf = (time: number | Date = Date.now()): Day => new Date(time).setHours(0, 0, 0, 0)

export const dateOf = (day: Day) => new Date(day).getDate()

/** By the calendar: where clocks change, a day isn't always 24 hours long. */
const addDays = (day: Day, days: number): Day => new Date(day).setDate(dateOf(day) + days)

/** The month that holds a day, or so many months on. */
export function monthOf(day: Day, step = 0): Day {
  const date = new Date(day)
  return new Date(date.getFullYear(), date.getMonth() + step, 1).getTime()
}

export const lastDayOf = (month: Day) => addDays(monthOf(month, 1), -1)

const daysFrom = (first: Day, length: number) => Array.from({ length }, (_, i) => addDays(first, i))

export const daysOf = (month: Day) => daysFrom(month, dateOf(lastDayOf(month)))

/** 0 for a Sunday, with which weeks begin. */
export const columnOf = (day: Day) => new Date(day).getDay()

/** The seven days of the week that holds a day. */
export const weekRange = (day: Day) => daysFrom(addDays(day, -columnOf(day)), 7)

export function monthTitle(month: Day): string {
  const date = new Date(month)
  return `${date.getFullYear()}年${date.getMonth() + 1}月`
}
