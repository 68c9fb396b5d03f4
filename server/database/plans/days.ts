import { DAY, HOUR, MINUTE } from '../../core/time'
import { defineTable, type Database } from '../../core/database'

/** A day is counted from 1970 on, in the member's own time zone. */
export type Day = number

/** As phones tell it: what has to be added to the local time to reach UTC. */
const CHINA = -8 * HOUR

const zones = defineTable(() => new Map<number, number>())
const zoneOf = (db: Database, userId = 0) => zones(db).get(userId) ?? CHINA

/** A check-in says where its member is; their "today" follows it. */
export function noteZone(db: Database, userId: number, timeDifference = '') {
  const zone = Number.parseInt(timeDifference)
  if (Math.abs(zone) <= 14 * HOUR) zones(db).set(userId, zone)
}

export const dayAt = (db: Database, time: number, userId?: number): Day => Math.floor((time - zoneOf(db, userId)) / DAY)
export const today = (db: Database, userId?: number) => dayAt(db, db.now(), userId)
export const minuteOfDay = (db: Database, userId: number) =>
  Math.floor(((db.now() - zoneOf(db, userId)) % DAY) / MINUTE)

/** The day whose local midnight a phone sends, wherever the phone is; today without one. */
export const dayOf = (db: Database, midnight: string | undefined, userId?: number): Day =>
  Number(midnight) ? Math.round(Number(midnight) / DAY) : today(db, userId)

/** When a day begins in China, for seeds. */
export const startOf = (day: Day) => day * DAY + CHINA

/** "2024-05-07". */
export const dateText = (day: Day) => new Date(day * DAY).toISOString().slice(0, 10)
/** 1 is Monday, 7 Sunday. */
export const weekdayOf = (day: Day) => new Date(day * DAY).getUTCDay() || 7
export const sameMonth = (one: Day, other: Day) => dateText(one).slice(0, 7) === dateText(other).slice(0, 7)

const sundayOf = (day: Day) => day - (weekdayOf(day) % 7)
const WEEK = '1'

/** What a calendar marks: those of the days that lie in the week, or else the month, of `around`. */
export function marksAmong(days: Day[], around: Day, type: string): string[] {
  const fits = (day: Day) => (type === WEEK ? sundayOf(day) === sundayOf(around) : sameMonth(day, around))
  return [...new Set(days)]
    .filter(fits)
    .sort((a, b) => a - b)
    .map(dateText)
}
