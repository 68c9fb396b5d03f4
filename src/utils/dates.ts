/** A point in time as a date, a number of seconds or milliseconds, or a string such as "2024-03-05 08:07". */
export type TimeValue = Date | number | string | null | undefined

/** The numbers by which callers of `formatTime` choose a format. */
const FORMATS: Record<number, string> = {
  1: 'YYYY-MM-DD HH:mm:ss',
  2: 'YYYY年MM月DD日 HH:mm:ss',
  3: 'HH小时mm分钟ss秒',
  4: 'HH:mm',
  5: 'MM月DD日 HH:mm',
  6: 'YYYY-MM-DD HH:mm',
  7: 'YYYY年MM月DD日 HH:mm',
  8: 'YYYY-MM',
  9: 'YYYY.MM.DD',
  10: 'YYYY年MM月DD日',
  11: 'YYYY年MM月',
}
const DAY_FORMAT = 'YYYY-MM-DD'

/** Adds a zero to numbers of one digit: `7` becomes `07`. */
export const padToTwoDigits = (value: number) => String(value).padStart(2, '0')

/** Larger numbers than this are milliseconds. As seconds, they would be after the year 2286. */
const MAX_SECONDS = 9_999_999_999

/**
 * Reads any time that the server sends. Some endpoints send seconds and others milliseconds, as numbers or as strings.
 * So a string of digits is never a date such as "20240305".
 *
 * Returns an invalid date for 0, for missing values and for strings that aren't a date. The functions below
 * format an invalid date as an empty string, and every comparison with it is false. Don't use this function for
 * birthdays, which may lie before 1970.
 */
export function parseTime(value: TimeValue): Date {
  if (value instanceof Date) return value
  const number = Number(value ?? 0)
  if (Number.isNaN(number)) return new Date(toPortableDate(String(value)))
  if (number <= 0) return new Date(NaN)
  return new Date(number > MAX_SECONDS ? number : number * 1000)
}

/** Writes a date so that every browser reads it as local time. */
function toPortableDate(date: string): string {
  // With dashes, a day alone would be UTC, and some phones reject a day and a time with a space between them.
  const dateWithSlashes = date.trim().replace(/^(\d{4})-(\d{1,2})-(\d{1,2})(?= |$)/, '$1/$2/$3')
  // With slashes, iPhones reject fractions of a second.
  return dateWithSlashes.replace(/(:\d\d)\.\d+$/, '$1')
}

/** Formats a date in local time. An invalid date becomes an empty string. */
function formatDate(date: Date, format: string): string {
  if (Number.isNaN(date.getTime())) return ''
  const fields: Record<string, string> = {
    YYYY: String(date.getFullYear()),
    MM: padToTwoDigits(date.getMonth() + 1),
    DD: padToTwoDigits(date.getDate()),
    HH: padToTwoDigits(date.getHours()),
    mm: padToTwoDigits(date.getMinutes()),
    ss: padToTwoDigits(date.getSeconds()),
    M: String(date.getMonth() + 1),
    D: String(date.getDate()),
  }
  return format.replace(/YYYY|MM|DD|HH|mm|ss|M|D/g, (field) => fields[field])
}

// The functions below accept every `TimeValue`. Their names are those of the previous app, even where they say little.
// It had several functions for the same format.

/**
 * Writes `2024-03-05`, or with `formatted` the format in `FORMATS` whose number is `format`: `formatTime(time, true,
 * 4)` writes `08:07`.
 */
export function formatTime(time: TimeValue, formatted = false, format = 1): string {
  const chosenFormat = formatted ? FORMATS[format] : undefined
  return formatDate(parseTime(time), chosenFormat ?? DAY_FORMAT)
}

/** Writes `2024-03-05`. */
export const formatDay = (time: TimeValue) => formatDate(parseTime(time), DAY_FORMAT)

/** Writes `2024-03-05 08:07:09`. */
export const formatDateTime = (time: TimeValue) => formatDate(parseTime(time), 'YYYY-MM-DD HH:mm:ss')

/** Writes `2024-03-05 08:07`. */
export const formatToMinute = (time: TimeValue) => formatDate(parseTime(time), 'YYYY-MM-DD HH:mm')

/** Writes `08:07`. */
export const formatTimeOfDay = (time: TimeValue) => formatDate(parseTime(time), 'HH:mm')

/** Writes `2024年03月05日 08:07:09`. */
export const formatChineseDateTime = (time: TimeValue) => formatDate(parseTime(time), 'YYYY年MM月DD日 HH:mm:ss')

/** Writes `2024年3月5日`, as first used on the wall of fame. */
export const formatFullDate = (time: TimeValue) => formatDate(parseTime(time), 'YYYY年M月D日')

/** Writes today's date as `2024-03-05`. */
export const getToday = () => formatDate(new Date(), DAY_FORMAT)

/** Writes 3700 seconds as `01:01:40`. The hours may exceed 24 and 99. */
export function formatDuration(seconds: number | string): string {
  const wholeSeconds = Math.floor(Number(seconds))
  // Players report NaN or Infinity as long as they don't know their duration.
  const total = Number.isFinite(wholeSeconds) ? Math.max(0, wholeSeconds) : 0
  const hours = Math.floor(total / 3600)
  const minutes = Math.floor(total / 60) % 60
  return [hours, minutes, total % 60].map(padToTwoDigits).join(':')
}

// The platform's names for these functions.
export {
  formatDay as getDateToDay,
  formatDay as farmat,
  getToday as getAllTime,
  padToTwoDigits as add0,
  formatTimeOfDay as commentTimeHours,
  formatFullDate as formatWallOfFame,
  formatDateTime as getDate,
  formatDateTime as myFormat,
  formatDateTime as commentTime,
  formatChineseDateTime as myFormatComment,
}
