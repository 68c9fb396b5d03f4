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

/** `7` becomes `07`. */
export const add0 = (value: number) => String(value).padStart(2, '0')

/** Larger numbers are milliseconds: as seconds they would lie beyond the year 2286. */
const MAX_SECONDS = 9_999_999_999

/**
 * Reads any time that the server sends. Some endpoints send seconds and others milliseconds, as numbers or as strings.
 *
 * Returns an invalid date for 0, for missing values and for strings that aren't a date. The functions below
 * format an invalid date as an empty string, and every comparison with it is false. Don't use this function for
 * birthdays, which may lie before 1970.
 */
export function parseTime(value: TimeValue): Date {
  if (value instanceof Date) return value
  const number = Number(value ?? 0)
  if (number <= 0) return new Date(NaN)
  if (number > 0) return new Date(number > MAX_SECONDS ? number : number * 1000)
  return new Date(toPortableDate(String(value)))
}

/**
 * Writes a date so that every browser reads it as local time. With dashes, a day alone would be UTC, and some phones
 * reject a day and a time with a space between them. With slashes, iPhones reject fractions of a second.
 */
const toPortableDate = (date: string) =>
  date
    .trim()
    .replace(/^(\d{4})-(\d{1,2})-(\d{1,2})(?= |$)/, '$1/$2/$3')
    .replace(/(:\d\d)\.\d+$/, '$1')

/** Formats a date in local time. An invalid date becomes an empty string. */
function formatDate(date: Date, format: string): string {
  if (Number.isNaN(date.getTime())) return ''
  const fields: Record<string, string> = {
    YYYY: String(date.getFullYear()),
    MM: add0(date.getMonth() + 1),
    DD: add0(date.getDate()),
    HH: add0(date.getHours()),
    mm: add0(date.getMinutes()),
    ss: add0(date.getSeconds()),
    M: String(date.getMonth() + 1),
    D: String(date.getDate()),
  }
  return format.replace(/YYYY|MM|DD|HH|mm|ss|M|D/g, (field) => fields[field])
}

/** `2024-03-05`, or with `formatted` the format of this number in `FORMATS`. */
export function formatTime(time: TimeValue, formatted = false, format = 1): string {
  const chosenFormat = formatted ? FORMATS[format] : undefined
  return formatDate(parseTime(time), chosenFormat ?? DAY_FORMAT)
}

/** `2024年3月5日`, as first used on the wall of fame. */
export const formatWallOfFame = (time: TimeValue) => formatDate(parseTime(time), 'YYYY年M月D日')

/** `2024-03-05 08:07`. */
export const formatToMinute = (time: TimeValue) => formatDate(parseTime(time), FORMATS[6])

/** `2024-03-05`. */
export const getDateToDay = (time: TimeValue) => formatDate(parseTime(time), DAY_FORMAT)
/** The same under an older name. */
export const farmat = getDateToDay

/** `2024-03-05 08:07:09`. */
export const getDate = (time: TimeValue) => formatDate(parseTime(time), FORMATS[1])
/** The same under older names. */
export const myFormat = getDate
export const commentTime = getDate

/** `2024年03月05日 08:07:09`. */
export const myFormatComment = (time: TimeValue) => formatDate(parseTime(time), FORMATS[2])

/** `08:07`. */
export const commentTimeHours = (time: TimeValue) => formatDate(parseTime(time), FORMATS[4])

/** Today, as `2024-03-05`. */
export const getAllTime = () => formatDate(new Date(), DAY_FORMAT)

/** 3700 seconds become `01:01:40`. The hours may exceed 24 and 99. */
export function formatDuration(seconds: number): string {
  // Players report NaN or Infinity as long as they don't know their duration.
  const total = Number.isFinite(Number(seconds)) ? Math.max(0, Math.floor(seconds)) : 0
  const hours = Math.floor(total / 3600)
  const minutes = Math.floor(total / 60) % 60
  return [hours, minutes, total % 60].map(add0).join(':')
}
