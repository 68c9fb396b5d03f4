import { DAY, HOUR, MINUTE } from '../../core/time'
import { slice, type World } from '../../core/world'

/** A day is counted from 1970 on, in the member's own time zone. */
export type Day = number

/** As phones tell it: what has to be added to the local time to reach UTC. */
const CHINA = -8 * HOUR

const zones = slice(() => new Map<number, number>())
const zoneOf = (world: World, userId = 0) => zones(world).get(userId) ?? CHINA

/** A check-in says where its member is; their "today" follows it. */
export function noteZone(world: World, userId: number, timeDifference = '') {
  const zone = Number.parseInt(timeDifference)
  if (Math.abs(zone) <= 14 * HOUR) zones(world).set(userId, zone)
}

export const dayAt = (world: World, time: number, userId?: number): Day =>
  Math.floor((time - zoneOf(world, userId)) / DAY)
export const today = (world: World, userId?: number) => dayAt(world, world.now(), userId)
export const minuteOfDay = (world: World, userId: number) =>
  Math.floor(((world.now() - zoneOf(world, userId)) % DAY) / MINUTE)

/** The day whose local midnight a phone sends, wherever the phone is; today without one. */
export const dayOf = (world: World, midnight: string | undefined, userId?: number): Day =>
  Number(midnight) ? Math.round(Number(midnight) / DAY) : today(world, userId)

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
