import { defineTable, type Database } from '../../core/database'
import { DAY, HOUR, MINUTE } from '../../core/time'

/**
 * Calendar days of users. Something counts for the day that the user's phone shows at that moment, so the server has to
 * know the time zone of the phone.
 */

/** A calendar day, as the number of days since 1 January 1970. */
export type Day = number

/** Phones send their time zone as the time that has to be added to the local time to get UTC. */
const CHINA_TIME_ZONE = -8 * HOUR
const MAX_TIME_ZONE = 14 * HOUR

/** The time zone that each user's phone has sent last, by user id. */
const getTimeZones = defineTable(() => new Map<number, number>())

const getTimeZone = (db: Database, userId?: number) =>
  (userId === undefined ? undefined : getTimeZones(db).get(userId)) ?? CHINA_TIME_ZONE

/** Phones send their time zone with each check-in, in ms. An invalid value is ignored. */
export function storeTimeZone(db: Database, userId: number, timeDifference = '') {
  const timeZone = Number.parseInt(timeDifference)
  if (Math.abs(timeZone) <= MAX_TIME_ZONE) getTimeZones(db).set(userId, timeZone)
}

/** Without a user, the day is that in China. */
export const getDayAt = (db: Database, time: number, userId?: number): Day =>
  Math.floor((time - getTimeZone(db, userId)) / DAY)
export const getToday = (db: Database, userId?: number) => getDayAt(db, db.now(), userId)

/** Returns how many minutes have passed since midnight, in the user's time zone. */
export function getMinuteOfDay(db: Database, userId: number): number {
  const localTime = db.now() - getTimeZone(db, userId)
  return Math.floor((localTime % DAY) / MINUTE)
}

/**
 * Phones send a day as the time of its local midnight. Whatever the time zone is, the nearest midnight in UTC belongs
 * to the same day. If the phone has sent nothing, returns today.
 */
export const parseDay = (db: Database, localMidnight: string | undefined, userId?: number): Day =>
  Number(localMidnight) ? Math.round(Number(localMidnight) / DAY) : getToday(db, userId)

/** Returns the time at which a day begins in China. */
export const getStartOfDayInChina = (day: Day) => day * DAY + CHINA_TIME_ZONE

/** Returns a text such as `2024-05-07`. */
export const formatDay = (day: Day) => new Date(day * DAY).toISOString().slice(0, 10)

/** Returns 1 for Monday, and 7 for Sunday. */
export const getWeekday = (day: Day) => new Date(day * DAY).getUTCDay() || 7

export const isSameMonth = (a: Day, b: Day) => formatDay(a).slice(0, 7) === formatDay(b).slice(0, 7)

const isSameWeek = (a: Day, b: Day) => getSundayBefore(a) === getSundayBefore(b)
const getSundayBefore = (day: Day) => day - (getWeekday(day) % 7)

/** The app's code for a calendar that shows a week. Other calendars show a month. */
const WEEK = '1'

/**
 * Returns the dates that a calendar has to mark. These are the `days` that are in the same week or month as `shownDay`,
 * in order and each only once.
 */
export function getMarkedDates(days: Day[], shownDay: Day, calendarType: string): string[] {
  const isInSamePeriod = calendarType === WEEK ? isSameWeek : isSameMonth
  const markedDays = [...new Set(days)].filter((day) => isInSamePeriod(day, shownDay))
  return markedDays.sort((a, b) => a - b).map(formatDay)
}
