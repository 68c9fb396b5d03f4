/** The programme uses China's time, whatever the time zone of the phone is. */

export const MINUTE_MS = 60_000
export const DAY_MS = 86_400_000
const CHINA_OFFSET_MS = 8 * 60 * MINUTE_MS

const STARTS_WITH_ISO_DATE = /^\d{4}-\d\d-\d\d/

/**
 * Parses an ISO date with or without a time. Returns NaN for other texts, which browsers would interpret differently.
 */
export function parseIsoTime(text: unknown): number {
  if (typeof text !== 'string' || !STARTS_WITH_ISO_DATE.test(text)) return NaN
  return Date.parse(text.replace(' ', 'T'))
}

/** Midnight in China at the start of a date such as `2024-03-05`. A time after the date is ignored. */
export const parseChinaDate = (date: unknown): number => parseIsoTime(`${String(date).slice(0, 10)}T00:00:00+08:00`)

/** Midnight in China at the start of the day that contains `time`. */
export const startOfChinaDay = (time: number) =>
  Math.floor((time + CHINA_OFFSET_MS) / DAY_MS) * DAY_MS - CHINA_OFFSET_MS

interface MeetingDateTime {
  /** `3月5日` */
  date: string
  /** `2024-03-05` */
  day: string
  /** `19:30` */
  time: string
}

export function formatInChina(time: number): MeetingDateTime | null {
  if (!Number.isFinite(time)) return null
  // The UTC fields of the shifted date are those of a clock in China.
  const shifted = new Date(time + CHINA_OFFSET_MS)
  const iso = shifted.toISOString()
  return {
    date: `${shifted.getUTCMonth() + 1}月${shifted.getUTCDate()}日`,
    day: iso.slice(0, 10),
    time: iso.slice(11, 16),
  }
}

/** Reads year, month and day as they are written, without converting between time zones. */
export function parseDateParts(date: string): [year: number, month: number, day: number] | null {
  const parts = String(date).slice(0, 10).split('-').map(Number)
  if (parts.length !== 3 || parts.some(Number.isNaN)) return null
  return [parts[0], parts[1], parts[2]]
}
