import type { GoalStanding } from '@/apis/records/plans'
import { readTime } from '@/utils/dates'

/** 06:30 is 6.3: such numbers keep the order of the times. */
const asNumber = (hours: number, minutes: number) => (hours * 100 + minutes) / 100

/** A goal's window holds both of its minutes. One over midnight, or none, allows no time. */
export function isInWindow({ timeLimit = '', startTime, endTime }: GoalStanding, now = new Date()): boolean {
  const [start, end] = timeLimit.split('-').map((time) => {
    const [hours, minutes] = time.split(':').map(Number)
    return asNumber(hours, minutes)
  })
  const time = asNumber(now.getHours(), now.getMinutes())
  return (startTime ?? start) <= time && time <= (endTime ?? end)
}

const CHINA_MS = 8 * 3_600_000

/** When today's check-in was made, by China's clock. */
export function clockedAt({ updateTime, timeLimit }: GoalStanding): string {
  const time = readTime(updateTime).getTime()
  return time && timeLimit ? new Date(time + CHINA_MS).toISOString().slice(11, 16) : ''
}

const LAST_RANK = 500
export const rankText = (rank: number) => `第${rank > LAST_RANK ? `${LAST_RANK}+` : rank}名`

/** 20240505 as its local midnight. */
export function dayOfDigits(digits: number | string): number {
  const date = Number(digits)
  return new Date(Math.floor(date / 10_000), (Math.floor(date / 100) % 100) - 1, date % 100).getTime()
}
