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

/** The offset that each user's phone sent with the latest check-in, by user id. */
const getTimezoneOffsets = defineTable(() => new Map<number, number>())

/** Returns the offset of the user's phone. For guests, and before the user's first check-in, this is that of China. */
function getTimezoneOffset(db: Database, userId?: number): number {
  if (userId === undefined) return CHINA_TIMEZONE_OFFSET
  return getTimezoneOffsets(db).get(userId) ?? CHINA_TIMEZONE_OFFSET
}

/** Stores the `timeDifference` that phones send with each check-in. Invalid values are ignored. */
export function storeTimezoneOffset(db: Database, userId: number, timeDifference = '') {
  const offset = Number.parseInt(timeDifference)
  const isValid = Number.isFinite(offset) && Math.abs(offset) <= MAX_TIMEZONE_OFFSET
  if (isValid) getTimezoneOffsets(db).set(userId, offset)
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

/**
 * A day begins in UTC+13:45 (the Chatham Islands in summer) 13:45 hours earlier than in UTC, and in UTC-10 (Hawaii) 10
 * hours later. Adding 13:45 hours moves both, and every midnight in between, into the same day of UTC.
 */
const MIDNIGHT_SHIFT = 13.75 * HOUR

/**
 * Converts a day that the app has sent, or returns today if it has sent none. Phones send a day as the time of its local
 * midnight. The user's stored time zone doesn't help to convert it, because it is missing or outdated until the next
 * check-in.
 */
export function parseDay(db: Database, localMidnight: string | undefined, userId?: number): Day {
  const time = Number(localMidnight)
  if (!time) return getToday(db, userId)
  return Math.floor((time + MIDNIGHT_SHIFT) / DAY)
}

/** Returns the time at which a day begins in China. */
export const getStartOfDayInChina = (day: Day) => day * DAY + CHINA_TIMEZONE_OFFSET

/** Returns a text such as `2024-05-07`. */
export const formatDay = (day: Day) => new Date(day * DAY).toISOString().slice(0, 10)

/** Returns 1 for Monday, and 7 for Sunday. */
export const getWeekday = (day: Day) => new Date(day * DAY).getUTCDay() || 7

export const isSameMonth = (a: Day, b: Day) => formatDay(a).slice(0, 7) === formatDay(b).slice(0, 7)

/** Returns the Sunday with which the week begins, as in the app's calendars. `getUTCDay` returns 0 for Sunday. */
const getStartOfWeek = (day: Day) => day - new Date(day * DAY).getUTCDay()
const isSameWeek = (a: Day, b: Day) => getStartOfWeek(a) === getStartOfWeek(b)

/** The app's code for a calendar that shows a week. Other calendars show a month. */
const WEEK_CALENDAR = '1'

/**
 * Returns the dates that a calendar has to mark: those of the `days` that are in the same week or month as `shownDay`,
 * in order and each only once.
 */
export function getMarkedDates(days: Day[], shownDay: Day, calendarType: string): string[] {
  const isInSamePeriod = calendarType === WEEK_CALENDAR ? isSameWeek : isSameMonth
  const markedDays = [...new Set(days)].filter((day) => isInSamePeriod(day, shownDay))
  return markedDays.sort((a, b) => a - b).map(formatDay)
}
