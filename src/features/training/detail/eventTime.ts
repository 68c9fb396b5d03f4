import { formatTime, parseTime, type TimeValue } from '@/utils/dates'

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

/** Numbers of the formats in `formatTime`. */
const DAY_FORMAT = 9 // 2026.03.01
const CLOCK_FORMAT = 4 // 09:00
const formatDay = (time: Date) => formatTime(time, true, DAY_FORMAT)
const formatClock = (time: Date) => formatTime(time, true, CLOCK_FORMAT)

/**
 * Formats when an event begins and ends. Returns an empty string if there is no valid start. Examples:
 * - on one day: `2026.03.01 09:00 — 17:30`
 * - on several days: `2026.03.01 09:00 — 2026.03.03 12:00`
 * - without a valid end: `2026.03.01 09:00 周日`
 */
export function formatEventTime(startTime: TimeValue, endTime: TimeValue): string {
  const start = parseTime(startTime)
  const end = parseTime(endTime)
  const startDay = formatDay(start)
  if (!startTime || !startDay) return ''

  const startText = `${startDay} ${formatClock(start)}`
  const hasValidEnd = end > start
  if (!hasValidEnd) return `${startText} ${WEEKDAYS[start.getDay()]}`

  const endDay = formatDay(end)
  const endText = endDay === startDay ? formatClock(end) : `${endDay} ${formatClock(end)}`
  return `${startText} — ${endText}`
}
