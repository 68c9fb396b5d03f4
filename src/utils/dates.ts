/** What servers and pages give for a point in time: a date, milliseconds or a date text. */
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

export function readTime(value: TimeValue): Date {
  if (value === null || value === undefined) return new Date(NaN)
  // With dashes a bare day would count as UTC, and some phones refuse a day and a time joined by a blank.
  if (typeof value === 'string')
    return new Date(value.trim().replace(/^(\d{4})-(\d{1,2})-(\d{1,2})(?= |$)/, '$1/$2/$3'))
  return new Date(value)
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

const whole = (value: number | string) => Number.parseInt(String(value), 10)

/** Seconds as `2024-03-05 08:07:09`. */
export const myFormat = (seconds: number | string) => write(new Date(whole(seconds) * 1000), FORMATS[1])

/** Seconds as `2024年03月05日 08:07:09`. */
export const myFormatComment = (seconds: number | string) => write(new Date(whole(seconds) * 1000), FORMATS[2])

/** Milliseconds as `2024-03-05 08:07:09`. */
export const commentTime = (milliseconds: number | string) => write(new Date(whole(milliseconds)), FORMATS[1])

/** Milliseconds as `08:07`. */
export const commentTimeHours = (milliseconds: number | string) => write(new Date(whole(milliseconds)), FORMATS[4])

/** The day of a time in seconds (up to ten digits) or milliseconds (more). */
export function farmat(time: number | string): string {
  return write(new Date(whole(time) * (String(time).length <= 10 ? 1000 : 1)), DAY)
}

/** The day, or with `formatted` one of the numbered formats above. */
export function formatTime(time: TimeValue, formatted = false, format = 1): string {
  return write(readTime(time), (formatted && FORMATS[format]) || DAY)
}

/** `2024年3月5日`. */
export const formatWallOfFame = (time: TimeValue) => write(readTime(time), 'YYYY年M月D日')

export const toTheMinute = (time: TimeValue) => write(readTime(time), FORMATS[6])
export const getDateToDay = (time: TimeValue) => write(readTime(time), DAY)

export const getDate = (time: TimeValue) => write(readTime(time), FORMATS[1])

/** Today. */
export const getAllTime = () => write(new Date(), DAY)

/** A length in seconds as `01:01:40`; hours go on past 24 and 99. */
export function formatDuration(seconds: number): string {
  // A player that doesn't know its length yet says NaN or Infinity.
  const total = Number.isFinite(Number(seconds)) ? Math.max(0, Math.floor(seconds)) : 0
  return [Math.floor(total / 3600), Math.floor(total / 60) % 60, total % 60].map(add0).join(':')
}
