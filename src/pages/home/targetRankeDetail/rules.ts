import type { GoalProgress } from '@/apis/records/goals'
import type { Day } from '@/components/calendar/days'
import { parseTime } from '@/utils/dates'

const CHINA_OFFSET_MS = 8 * 3_600_000

/** Higher ranks are shown as `500+`. */
const MAX_SHOWN_RANK = 500

/**
 * Whether the goal accepts a check-in now, by the phone's clock. With the limit `06:30-08:05`, check-ins are possible
 * from 6:30 until the end of the minute 8:05. A limit that extends past midnight, such as `22:00-02:00`, isn't
 * supported: such a goal accepts no check-ins.
 */
export function isGoalOpen({ timeLimit, startTime, endTime }: GoalProgress, now = new Date()): boolean {
  if (!timeLimit) return false
  const [limitStart, limitEnd] = timeLimit.split('-').map(parseClockTime)
  // The server doesn't send `startTime` and `endTime` for every goal. If it does, they replace the limit.
  const start = startTime ?? limitStart
  const end = endTime ?? limitEnd
  const currentTime = toClockNumber(now.getHours(), now.getMinutes())
  return start <= currentTime && currentTime <= end
}

/** Converts `06:30` to 6.3. */
function parseClockTime(time: string): number {
  const [hours, minutes] = time.split(':').map(Number)
  return toClockNumber(hours, minutes)
}

/** Returns 6.3 for 06:30 and 6.05 for 06:05, like the server's `startTime`. Later times have higher numbers. */
const toClockNumber = (hours: number, minutes: number) => (hours * 100 + minutes) / 100

/**
 * Formats the time of today's check-in as `06:42`. The result is Chinese time, wherever the phone is. Empty for a goal
 * without a time limit.
 */
export function formatCheckInTime({ updateTime, timeLimit }: GoalProgress): string {
  const time = parseTime(updateTime).getTime()
  if (!time || !timeLimit) return ''
  // `toISOString` writes UTC, such as `2024-05-05T06:42:00.000Z`. After the shift, that is the Chinese time.
  const isoTime = new Date(time + CHINA_OFFSET_MS).toISOString()
  const [, timeOfDay] = isoTime.split('T')
  return timeOfDay.slice(0, 'hh:mm'.length)
}

export function formatRank(rank: number): string {
  const shownRank = rank > MAX_SHOWN_RANK ? `${MAX_SHOWN_RANK}+` : rank
  return `第${shownRank}名`
}

/** Converts a date such as 20240505, which the server sends, to the midnight of that day in the phone's time zone. */
export function parseServerDate(serverDate: number | string): Day {
  const digits = String(serverDate)
  const year = Number(digits.slice(0, 4))
  const month = Number(digits.slice(4, 6))
  const day = Number(digits.slice(6, 8))
  return new Date(year, month - 1, day).getTime()
}
