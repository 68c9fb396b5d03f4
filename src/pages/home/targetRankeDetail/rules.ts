import type { GoalProgress } from '@/apis/records/plans'
import { parseTime } from '@/utils/dates'

const CHINA_OFFSET_MS = 8 * 3_600_000
/** Higher ranks are shown as `500+`. */
const MAX_SHOWN_RANK = 500

/**
 * Whether the goal accepts a check-in now. The last minute is included. Without a time limit, or with one that extends past
 * midnight, the answer is always no.
 */
export function isGoalOpen({ timeLimit = '', startTime, endTime }: GoalProgress, now = new Date()): boolean {
  const [start, end] = timeLimit.split('-').map((time) => {
    const [hours, minutes] = time.split(':').map(Number)
    return toDecimalTime(hours, minutes)
  })
  const currentTime = toDecimalTime(now.getHours(), now.getMinutes())
  return (startTime ?? start) <= currentTime && currentTime <= (endTime ?? end)
}

/** The server writes 06:30 as the number 6.3. Such numbers can be compared. */
const toDecimalTime = (hours: number, minutes: number) => (hours * 100 + minutes) / 100

/** Formats the time of today's check-in as `06:42`, in Chinese time. */
export function formatCheckInTime({ updateTime, timeLimit }: GoalProgress): string {
  const time = parseTime(updateTime).getTime()
  if (!time || !timeLimit) return ''
  return new Date(time + CHINA_OFFSET_MS).toISOString().slice(11, 16)
}

export const formatRank = (rank: number) => `第${rank > MAX_SHOWN_RANK ? `${MAX_SHOWN_RANK}+` : rank}名`

/** Converts the server's 20240505 to the timestamp of that day's midnight. */
export function parseDayNumber(dayNumber: number | string): number {
  const digits = Number(dayNumber)
  const year = Math.floor(digits / 10_000)
  const month = Math.floor(digits / 100) % 100
  return new Date(year, month - 1, digits % 100).getTime()
}
