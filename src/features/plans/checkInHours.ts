/** Parses the hours between which a plan accepts check-ins. The server sends them as `signTime`, such as `8,20`. */

import { padToTwoDigits } from '@/utils/dates'

const parseHours = (signTime: string) => signTime.split(',').map(Number)

/** Formats 8 as `08:00`. */
export const formatHour = (hour: number) => `${padToTwoDigits(hour)}:00`

/** Formats `[8, 20]` as `08:00-20:00`. */
export const formatHourRange = (hours: number[]) => hours.map(formatHour).join('-')

/** Formats `8,20` as `08:00-20:00`. If the plan always accepts check-ins, the server sends no hours. */
export const formatCheckInHours = (signTime?: string) => (signTime ? formatHourRange(parseHours(signTime)) : '任意')

/** Whether a plan accepts check-ins at `hour`. With the hours `8,20`, check-ins are possible from 8:00 to 19:59. */
export function isCheckInTime(signTime: string | undefined, hour = new Date().getHours()): boolean {
  if (!signTime) return true
  const [start, end] = parseHours(signTime)
  return start <= hour && hour < end
}

/**
 * The phone's time zone, as UTC minus the local time. Every check-in sends it as `timeDifference`, so that the server
 * knows which day it is for the user.
 */
export const getTimeZoneOffsetMs = () => new Date().getTimezoneOffset() * 60_000
