/** A day is a timestamp in ms: midnight in the phone's time zone. A month is its first day. */
export type Day = number

/** The number of the day in its month, from 1. */
export const getDayOfMonth = (day: Day) => new Date(day).getDate()

/** 0 for Sunday, with which weeks begin. */
export const getWeekday = (day: Day) => new Date(day).getDay()

/** The month of a day, or the month that is `monthOffset` months later. */
export function getStartOfMonth(day: Day, monthOffset = 0): Day {
  const date = new Date(day)
  return new Date(date.getFullYear(), date.getMonth() + monthOffset, 1).getTime()
}

export const getLastDayOfMonth = (month: Day) => addDays(getStartOfMonth(month, 1), -1)

/** All days of a month. */
export const getDaysOfMonth = (month: Day) => listConsecutiveDays(month, getDayOfMonth(getLastDayOfMonth(month)))

/** The seven days of the week that contains a day. */
export const weekRange = (day: Day) => listConsecutiveDays(addDays(day, -getWeekday(day)), 7)

export function formatMonth(month: Day): string {
  const date = new Date(month)
  return `${date.getFullYear()}年${date.getMonth() + 1}月`
}

const listConsecutiveDays = (firstDay: Day, count: number) =>
  Array.from({ length: count }, (_, index) => addDays(firstDay, index))

/** Doesn't add multiples of 24 hours: with daylight saving time some days are longer or shorter. */
const addDays = (day: Day, count: number): Day => new Date(day).setDate(getDayOfMonth(day) + count)
