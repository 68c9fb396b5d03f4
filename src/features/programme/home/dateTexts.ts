/**
 * How the home page writes dates. A date in another format than the expected one is shown as the server has sent it.
 */

import { padToTwoDigits } from '@/utils/dates'
import { formatInChina, parseDateParts, parseIsoTime } from '../chinaTime'

/** `03月05日` */
export const formatShortDate = (date?: string) =>
  formatDate(date, (_, month, day) => `${padToTwoDigits(month)}月${padToTwoDigits(day)}日`)

/** `3月5日 周二` */
export const formatLongDate = (date?: string) =>
  formatDate(date, (year, month, day) => {
    const weekday = '日一二三四五六'[new Date(year, month - 1, day).getDay()]
    return `${month}月${day}日 周${weekday}`
  })

/** `3月5日 周二 19:30` */
export function formatDateAndTime(dateAndTime: string): string {
  const chinaTime = formatInChina(parseIsoTime(dateAndTime))
  return chinaTime ? `${formatLongDate(chinaTime.isoDate)} ${chinaTime.time}` : formatLongDate(dateAndTime)
}

/** `03月05日开放` */
export const formatOpeningDate = (opensAt: number) => `${formatShortDate(formatInChina(opensAt)?.isoDate)}开放`

function formatDate(date: string | undefined, format: (year: number, month: number, day: number) => string): string {
  if (!date) return '日期待确定'
  const parts = parseDateParts(date)
  return parts ? format(...parts) : date
}
