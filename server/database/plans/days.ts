/**
 * Calendar days of users. A check-in counts for the date that the user's phone shows, so the server has to know the
 * time zone of the phone.
 */

import { defineTable, type Database } from '../../core/database'
import { DAY, HOUR, MINUTE } from '../../core/time'

/** A calendar day, as the number of days since January 1, 1970. */
export type Day = number

/** Time zones are stored as UTC minus local time, like `Date.getTimezoneOffset()` but in ms. */
const CHINA_TIMEZONE_OFFSET = -8 * HOUR
const MAX_TIMEZONE_OFFSET = 14 * HOUR

/** The offset that each user's phone has sent last, by user id. */
const getTimezoneOffsets = defineTable(() => new Map<number, number>())

/** Without a user, or if the user's phone hasn't sent an offset yet, returns that of China. */
function getTimezoneOffset(db: Database, userId?: number): number {
  const sentOffset = userId === undefined ? undefined : getTimezoneOffsets(db).get(userId)
  return sentOffset ?? CHINA_TIMEZONE_OFFSET
}

/** Stores the `timeDifference` that phones send with each check-in. Invalid values are ignored. */
export function storeTimezoneOffset(db: Database, userId: number, timeDifference = '') {
  const offset = Number.parseInt(timeDifference)
  if (Math.abs(offset) <= MAX_TIMEZONE_OFFSET) getTimezoneOffsets(db).set(userId, offset)
}

/** Returns the day in the user's time zone, or in China if there is no user. */
export const getDayAt = (db: Database, time: number, userId?: number): Day =>
  Math.floor((time - getTimezoneOffset(db, userId)) / DAY)

/** Returns today in the user's time zone, or in China if there is no user. */
export const getToday = (db: Database, userId?: number) => getDayAt(db, db.now(), userId)

/** Returns how many minutes have passed since midnight, in the user's time zone. */
export function getMinuteOfDay(db: Database, userId: number): number {
  const localTime = db.now() - getTimezoneOffset(db, userId)
  return Math.floor((localTime % DAY) / MINUTE)
}

/** How long before midnight in UTC a day begins in the Chatham Islands of New Zealand, in summer. */
const EARLIEST_MIDNIGHT = 13.75 * HOUR

/**
 * Phones send a day as the time of its local midnight. This converts it for all time zones from UTC+13:45 to UTC-10
 * (Hawaii). If the phone has sent nothing, returns today.
 */
export function parseDay(db: Database, localMidnight: string | undefined, userId?: number): Day {
  const time = Number(localMidnight)
  return time ? Math.floor((time + EARLIEST_MIDNIGHT) / DAY) : getToday(db, userId)
}

/** Returns the time at which a day begins in China. */
export const getStartOfDayInChina = (day: Day) => day * DAY + CHINA_TIMEZONE_OFFSET

/** Returns a text such as `2024-05-07`. */
export const formatDay = (day: Day) => new Date(day * DAY).toISOString().slice(0, 10)

/** Returns 1 for Monday, and 7 for Sunday. */
export const getWeekday = (day: Day) => new Date(day * DAY).getUTCDay() || 7

export const isSameMonth = (a: Day, b: Day) => formatDay(a).slice(0, 7) === formatDay(b).slice(0, 7)

/** The weeks of the app's calendars begin on Sunday. */
const getStartOfWeek = (day: Day) => day - (getWeekday(day) % 7)
const isSameWeek = (a: Day, b: Day) => getStartOfWeek(a) === getStartOfWeek(b)

/** The app's code for a calendar that shows a week. Other calendars show a month. */
const WEEK = '1'

/**
 * Returns the dates that a calendar has to mark: those of the `days` that are in the same week or month as `shownDay`,
 * in order and each only once.
 */
export function getMarkedDates(days: Day[], shownDay: Day, calendarType: string): string[] {
  const isInSamePeriod = calendarType === WEEK ? isSameWeek : isSameMonth
  const markedDays = [...new Set(days)].filter((day) => isInSamePeriod(day, shownDay))
  return markedDays.sort((a, b) => a - b).map(formatDay)
}
