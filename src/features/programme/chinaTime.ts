/**
 * Dates and times of the class programme. Students abroad see the same dates and times as those in China, because the
 * programme's lessons open, and its meetings start, at the same moment everywhere.
 */

export const MINUTE_MS = 60_000
export const DAY_MS = 86_400_000
const CHINA_OFFSET_MS = 8 * 60 * MINUTE_MS

const STARTS_WITH_ISO_DATE = /^\d{4}-\d\d-\d\d/

/**
 * Parses an ISO time such as `2024-03-05T19:30:00+08:00`, which may have a space instead of the `T`. Returns NaN for
 * any other format, because browsers don't agree on what other formats mean.
 *
 * The server's times contain their time zone. Without one, `Date.parse` reads a time in the zone of the phone, and a
 * date without a time as midnight in UTC. For a date in China, use `parseChinaDate`.
 */
export function parseIsoTime(value: unknown): number {
  if (typeof value !== 'string' || !STARTS_WITH_ISO_DATE.test(value)) return NaN
  return Date.parse(value.replace(' ', 'T'))
}

/** Returns midnight in China at the start of a date such as `2024-03-05`. Ignores a time after the date. */
export const parseChinaDate = (date: unknown): number => parseIsoTime(`${String(date).slice(0, 10)}T00:00:00+08:00`)

/** Returns midnight in China at the start of the day that contains `timestamp`. */
export const startOfChinaDay = (timestamp: number) =>
  Math.floor((timestamp + CHINA_OFFSET_MS) / DAY_MS) * DAY_MS - CHINA_OFFSET_MS

interface ChinaDateTime {
  /** `3月5日` */
  monthAndDay: string
  /** `2024-03-05` */
  isoDate: string
  /** `19:30` */
  time: string
}

/** Formats the date and the time in China. Returns `null` if `timestamp` is NaN. */
export function formatInChina(timestamp: number): ChinaDateTime | null {
  if (!Number.isFinite(timestamp)) return null
  // After this shift, the UTC fields of the date show the time in China.
  const shifted = new Date(timestamp + CHINA_OFFSET_MS)
  const isoString = shifted.toISOString()
  return {
    monthAndDay: `${shifted.getUTCMonth() + 1}月${shifted.getUTCDate()}日`,
    isoDate: isoString.slice(0, 10),
    time: isoString.slice(11, 16),
  }
}

/** Reads the numbers in a date such as `2024-03-05`, without converting between time zones. Ignores a time after it. */
export function parseDateParts(date: string): [year: number, month: number, day: number] | null {
  const match = /^(\d+)-(\d+)-(\d+)$/.exec(date.slice(0, 10))
  return match && [Number(match[1]), Number(match[2]), Number(match[3])]
}
