/** The programme's calendar is China's, wherever the phone is. */

export const MINUTE = 60_000
export const DAY = 86_400_000
const OFFSET = 8 * 60 * MINUTE

/** An ISO text in milliseconds; NaN for anything else, which browsers would guess at. */
export const timeOf = (text: unknown): number =>
  typeof text === 'string' && /^\d{4}-\d\d-\d\d/.test(text) ? Date.parse(text.replace(' ', 'T')) : NaN

/** Midnight before this moment. */
export const dayStart = (time: number) => Math.floor((time + OFFSET) / DAY) * DAY - OFFSET

interface MeetingDateTime {
  /** `3月5日` */
  date: string
  /** `2024-03-05` */
  day: string
  /** `19:30` */
  time: string
}

export function inChina(time: number): MeetingDateTime | null {
  if (!Number.isFinite(time)) return null
  const shifted = new Date(time + OFFSET)
  const iso = shifted.toISOString()
  return {
    date: `${shifted.getUTCMonth() + 1}月${shifted.getUTCDate()}日`,
    day: iso.slice(0, 10),
    time: iso.slice(11, 16),
  }
}

/** Year, month and day as a date text writes them, in no time zone. */
export function calendarOf(date: string): [year: number, month: number, day: number] | null {
  const parts = String(date).slice(0, 10).split('-').map(Number)
  return parts.length === 3 && !parts.some(Number.isNaN) ? [parts[0], parts[1], parts[2]] : null
}
