import { formatTime, readTime, type TimeValue } from '@/utils/dates'

const WEEKDAYS = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']
const dayOf = (time: Date) => formatTime(time, true, 9)
const clockOf = (time: Date) => formatTime(time, true, 4)

/** `2026.03.01 09:00 — 17:30`; a start without a later end has its weekday instead. */
export function eventTime(startTime: TimeValue, endTime: TimeValue): string {
  const start = readTime(startTime)
  const end = readTime(endTime)
  if (!startTime || !dayOf(start)) return ''
  const from = `${dayOf(start)} ${clockOf(start)}`
  if (!(end > start)) return `${from} ${WEEKDAYS[start.getDay()]}`
  return `${from} — ${dayOf(end) === dayOf(start) ? '' : `${dayOf(end)} `}${clockOf(end)}`
}
