/**
 * Conversions between a birthday such as `1985-03-07` and the server's timestamps in ms. Most endpoints expect midnight
 * in the phone's time zone, those of the volunteers' archives expect midnight in UTC.
 */
export const toLocalMidnight = (birthday: string) => new Date(`${birthday}T00:00:00`).getTime()
export const toUtcMidnight = (birthday: string) => Date.parse(`${birthday}T00:00:00Z`)

const HOUR_MS = 3_600_000
/**
 * Moves midnight of any time zone to a moment of the same calendar day in UTC. This works for all time zones from
 * UTC+13:45 (the Chatham Islands of New Zealand) to UTC-10 (Hawaii).
 */
const MIDNIGHT_OFFSET_MS = 13.75 * HOUR_MS

/**
 * Converts a birthday from the server. Returns an empty string if there is none.
 *
 * The timestamp is midnight in the time zone where the birthday was entered, which may not be that of this phone. Read
 * in the phone's time zone, it would be the day before for users who have moved west, and one more day would be lost
 * each time they save. So it is converted to a moment of the same day in UTC.
 */
export function toBirthday(midnight?: number): string {
  if (typeof midnight !== 'number') return ''
  const date = new Date(midnight + MIDNIGHT_OFFSET_MS)
  const isValid = !Number.isNaN(date.getTime())
  return isValid ? date.toISOString().slice(0, 10) : ''
}
