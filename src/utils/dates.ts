/** What servers and pages give for a point in time: a date, seconds, milliseconds or a date text. */
export type TimeValue = Date | number | string | null | undefined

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
const DAY = 'YYYY-MM-DD'

/** `07`. */
export const add0 = (value: number) => String(value).padStart(2, '0')

/** Milliseconds have more digits ever since April 1970. */
const LARGEST_IN_SECONDS = 9_999_999_999

/**
 * The one reader of the server's times, which come in seconds here and in milliseconds there, perhaps as text. 0 is no
 * time, as is what can't be read: an invalid date, which is written as an empty text and compares as false. Birthdays
 * may lie before 1970 and have a reader of their own.
 */
export function readTime(value: TimeValue): Date {
  if (value instanceof Date) return value
  const number = Number(value ?? 0)
  if (number <= 0) return new Date(NaN)
  if (number > 0) return new Date(number > LARGEST_IN_SECONDS ? number : number * 1000)
  // With dashes a bare day would count as UTC, and some phones refuse a day and a time joined by a blank. iPhones refuse
  // slashes with a fraction of a second.
  return new Date(
    String(value)
      .trim()
      .replace(/^(\d{4})-(\d{1,2})-(\d{1,2})(?= |$)/, '$1/$2/$3')
      .replace(/(:\d\d)\.\d+$/, '$1'),
  )
}

/** Writes the local calendar fields into a pattern; a value that is no time gives the empty text. */
function write(date: Date, pattern: string): string {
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
  return pattern.replace(/YYYY|MM|DD|HH|mm|ss|M|D/g, (field) => fields[field])
}

/** The day, or with `formatted` one of the numbered formats above. */
export function formatTime(time: TimeValue, formatted = false, format = 1): string {
  return write(readTime(time), (formatted && FORMATS[format]) || DAY)
}

/** `2024年3月5日`. */
export const formatWallOfFame = (time: TimeValue) => write(readTime(time), 'YYYY年M月D日')

export const toTheMinute = (time: TimeValue) => write(readTime(time), FORMATS[6])
export const getDateToDay = (time: TimeValue) => write(readTime(time), DAY)
export const farmat = getDateToDay

/** `2024-03-05 08:07:09`. */
export const getDate = (time: TimeValue) => write(readTime(time), FORMATS[1])
export const myFormat = getDate
export const commentTime = getDate

/** `2024年03月05日 08:07:09`. */
export const myFormatComment = (time: TimeValue) => write(readTime(time), FORMATS[2])

/** `08:07`. */
export const commentTimeHours = (time: TimeValue) => write(readTime(time), FORMATS[4])

/** Today. */
export const getAllTime = () => write(new Date(), DAY)

/** A length in seconds as `01:01:40`; hours go on past 24 and 99. */
export function formatDuration(seconds: number): string {
  // A player that doesn't know its length yet says NaN or Infinity.
  const total = Number.isFinite(Number(seconds)) ? Math.max(0, Math.floor(seconds)) : 0
  return [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60].map(add0).join(':')
}
