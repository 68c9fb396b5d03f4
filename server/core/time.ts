/** Times and durations on the server are in ms. */
export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** The platform's server uses Chinese time (UTC+8), wherever the mock server runs. */
const CHINA_OFFSET = 8 * HOUR

export const startOfDay = (time: number) => Math.floor((time + CHINA_OFFSET) / DAY) * DAY - CHINA_OFFSET

/** Returns a text such as `2024-03-05 19:30:00`. */
export const formatChinaTime = (time: number) =>
  new Date(time + CHINA_OFFSET).toISOString().slice(0, 19).replace('T', ' ')

/** Returns `00:12:34` for 754 seconds. */
export const formatDuration = (seconds: number) => new Date(seconds * 1000).toISOString().slice(11, 19)

/** A date in 2001, in ms. Only times are as large as this: all ids, counts and prices in responses are smaller. */
const MIN_TIME = 1e12

/**
 * Converts all times in a response from ms to seconds, which most endpoints of the platform send. So handlers can
 * return times as they are in the database. For the few fields that are sent in ms, handlers use `sendAsMilliseconds`.
 */
export function convertTimes(response: unknown): unknown {
  if (typeof response === 'number') return response >= MIN_TIME ? Math.floor(response / 1000) : response
  if (response instanceof Number) return Number(response)
  if (Array.isArray(response)) return response.map(convertTimes)
  if (response === null || typeof response !== 'object') return response
  return Object.fromEntries(Object.entries(response).map(([name, value]) => [name, convertTimes(value)]))
}

/**
 * Marks a time that is sent in ms. The mark is a `Number` object instead of a number, which `convertTimes` doesn't
 * divide.
 */
export const sendAsMilliseconds = <T extends number | undefined>(time: T): T =>
  time === undefined ? time : (Object(time) as T)
