/** Dates and times of the class programme, which uses China's time zone on every phone. */

export const MINUTE_MS = 60_000
export const DAY_MS = 86_400_000
const CHINA_OFFSET_MS = 8 * 60 * MINUTE_MS

const STARTS_WITH_ISO_DATE = /^\d{4}-\d\d-\d\d/

/**
 * Parses an ISO date such as `2024-03-05`, with or without a time. Returns NaN for any other format, because browsers
 * don't agree on what other formats mean.
 */
export function parseIsoTime(value: unknown): number {
  if (typeof value !== 'string' || !STARTS_WITH_ISO_DATE.test(value)) return NaN
  return Date.parse(value.replace(' ', 'T'))
}

/** Returns midnight in China at the start of a date such as `2024-03-05`. Ignores a time after the date. */
export const parseChinaDate = (date: unknown): number => parseIsoTime(`${String(date).slice(0, 10)}T00:00:00+08:00`)

/** Returns midnight in China at the start of the day that contains `time`. */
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
  // After this shift, the UTC fields of the date show the time in China.
  const shifted = new Date(time + CHINA_OFFSET_MS)
  const isoString = shifted.toISOString()
  return {
    date: `${shifted.getUTCMonth() + 1}月${shifted.getUTCDate()}日`,
    day: isoString.slice(0, 10),
    time: isoString.slice(11, 16),
  }
}

/** Reads the numbers in a date such as `2024-03-05`, without converting between time zones. */
export function parseDateParts(date: string): [year: number, month: number, day: number] | null {
  const parts = String(date).slice(0, 10).split('-').map(Number)
  if (parts.length !== 3 || parts.some(Number.isNaN)) return null
  return [parts[0], parts[1], parts[2]]
}
