import { formatTime, parseTime, type TimeValue } from '@/utils/dates'

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']

/** `2026.03.01`. */
const formatDay = (time: Date) => formatTime(time, true, 9)
/** `09:00`. */
const formatClock = (time: Date) => formatTime(time, true, 4)

/**
 * `2026.03.01 09:00 — 17:30`, or `2026.03.01 09:00 — 2026.03.03 12:00` for several days. Without a valid end the start is
 * followed by its weekday. Empty if there is no start.
 */
export function formatEventTime(startTime: TimeValue, endTime: TimeValue): string {
  const start = parseTime(startTime)
  const end = parseTime(endTime)
  const startDay = formatDay(start)
  if (!startTime || !startDay) return ''

  const startText = `${startDay} ${formatClock(start)}`
  const hasEnd = end > start
  if (!hasEnd) return `${startText} ${WEEKDAYS[start.getDay()]}`

  const endDay = formatDay(end)
  const endText = endDay === startDay ? formatClock(end) : `${endDay} ${formatClock(end)}`
  return `${startText} — ${endText}`
}
