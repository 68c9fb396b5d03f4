/** A day is a timestamp in ms: midnight in the phone's time zone. A month is its first day. */
export type Day = number

/** The number of the day in its month, from 1. */
export const getDayNumber = (day: Day) => new Date(day).getDate()

/** The number of the weekday. 0 is Sunday, with which weeks begin. */
export const getWeekday = (day: Day) => new Date(day).getDay()

/** The first day of the month that contains a day, or of a month before (-1) or after it (1). */
export function getStartOfMonth(day: Day, monthOffset = 0): Day {
  const date = new Date(day)
  return new Date(date.getFullYear(), date.getMonth() + monthOffset, 1).getTime()
}

export const getLastDayOfMonth = (month: Day) => addDays(getStartOfMonth(month, 1), -1)

/** All days of a month. */
export const getDaysOfMonth = (month: Day) => listConsecutiveDays(month, getDayNumber(getLastDayOfMonth(month)))

/** All days of the week that contains a day. */
export const weekRange = (day: Day) => listConsecutiveDays(addDays(day, -getWeekday(day)), 7)

export function formatMonth(month: Day): string {
  const date = new Date(month)
  return `${date.getFullYear()}年${date.getMonth() + 1}月`
}

const listConsecutiveDays = (firstDay: Day, count: number) =>
  Array.from({ length: count }, (_, index) => addDays(firstDay, index))

/**
 * Returns the day that is `count` days later. Uses the calendar instead of adding 24 hours per day, since some days are
 * longer or shorter (daylight saving time).
 */
const addDays = (day: Day, count: number): Day => new Date(day).setDate(getDayNumber(day) + count)
