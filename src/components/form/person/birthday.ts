/**
 * Conversions between a birthday such as `1985-03-07` and the server's timestamps in ms. A form without a birthday can't
 * be submitted, or sends an empty text, so `toLocalMidnight` and `toUtcMidnight` always get a date.
 */

/** Midnight in the phone's time zone, which most endpoints expect. */
export const toLocalMidnight = (birthday: string) => Date.parse(`${birthday}T00:00:00`)

/** Midnight in UTC, which the endpoints of the volunteers' archives expect. */
export const toUtcMidnight = (birthday: string) => Date.parse(`${birthday}T00:00:00Z`)

const HOUR_MS = 3_600_000

/**
 * Added to midnight in the time zone of a birthday, this gives a moment of the same calendar day in UTC: 00:00 for
 * UTC+13:45 (the Chatham Islands), and 23:45 for UTC-10 (Hawaii). No offset works for all time zones. With this one,
 * only birthdays from the few zones beyond these two are a day off.
 */
const MIDNIGHT_OFFSET_MS = 13.75 * HOUR_MS

/**
 * Converts a birthday from the server. Returns an empty string if there is none.
 *
 * The timestamp is midnight in the time zone where the birthday was entered. On a phone further west, that is still the
 * day before, and another day would be lost each time the user saves. So the day is read in UTC, after an offset is
 * added.
 */
export function toBirthday(timestamp?: number): string {
  if (typeof timestamp !== 'number') return ''
  const date = new Date(timestamp + MIDNIGHT_OFFSET_MS)
  const isValid = !Number.isNaN(date.getTime())
  return isValid ? date.toISOString().slice(0, 10) : ''
}
