import type { GoalProgress } from '@/apis/records/goals'
import { parseTime } from '@/utils/dates'

const CHINA_OFFSET_MS = 8 * 3_600_000
/** Higher ranks are shown as `500+`. */
const MAX_SHOWN_RANK = 500

/**
 * Whether the goal accepts a check-in now. With the limit `06:30-08:05`, check-ins are possible from 6:30 until the end
 * of the minute 8:05. Without a limit, or with one that extends past midnight, the app never accepts one.
 */
export function isGoalOpen({ timeLimit = '', startTime, endTime }: GoalProgress, now = new Date()): boolean {
  const [start, end] = timeLimit.split('-').map((time) => {
    const [hours, minutes] = time.split(':').map(Number)
    return toDecimalTime(hours, minutes)
  })
  const currentTime = toDecimalTime(now.getHours(), now.getMinutes())
  return (startTime ?? start) <= currentTime && currentTime <= (endTime ?? end)
}

/** Converts the time 06:30 to 6.3. The server also sends times in this format, and such numbers can be compared. */
const toDecimalTime = (hours: number, minutes: number) => (hours * 100 + minutes) / 100

/** Formats the time of today's check-in as `06:42`. The result is Chinese time, wherever the phone is. */
export function formatCheckInTime({ updateTime, timeLimit }: GoalProgress): string {
  const time = parseTime(updateTime).getTime()
  if (!time || !timeLimit) return ''
  return new Date(time + CHINA_OFFSET_MS).toISOString().slice(11, 16)
}

export function formatRank(rank: number): string {
  const shownRank = rank > MAX_SHOWN_RANK ? `${MAX_SHOWN_RANK}+` : rank
  return `第${shownRank}名`
}

/** Converts the server's 20240505 to the timestamp of that day's midnight. */
export function parseDayNumber(dayNumber: number | string): number {
  const digits = Number(dayNumber)
  const year = Math.floor(digits / 10_000)
  const month = Math.floor(digits / 100) % 100
  return new Date(year, month - 1, digits % 100).getTime()
}
