/** In ms. */
export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** The platform's server runs on Chinese time, wherever the mock server runs. */
const CHINA_OFFSET = 8 * HOUR

export const startOfDay = (time: number) => Math.floor((time + CHINA_OFFSET) / DAY) * DAY - CHINA_OFFSET

/** `2024-03-05 19:30:00`. */
export const formatChinaTime = (time: number) =>
  new Date(time + CHINA_OFFSET).toISOString().slice(0, 19).replace('T', ' ')

/** 754 seconds become `00:12:34`. */
export const formatDuration = (seconds: number) => new Date(seconds * 1000).toISOString().slice(11, 19)

/** A date in 2001 in ms. No number in a response is as large, except for times. */
const MIN_TIME = 1e12

/**
 * Converts all times in a response from ms to seconds, which most endpoints send. So handlers can return the times of the
 * database as they are. For the endpoints that send ms, they use `inMilliseconds`.
 */
export function convertTimes(response: unknown): unknown {
  if (typeof response === 'number') return response >= MIN_TIME ? Math.floor(response / 1000) : response
  if (response instanceof Number) return Number(response)
  if (Array.isArray(response)) return response.map(convertTimes)
  if (response === null || typeof response !== 'object') return response
  return Object.fromEntries(Object.entries(response).map(([name, value]) => [name, convertTimes(value)]))
}

/** Marks a time that is sent in ms. The mark is a `Number` object, which `convertTimes` leaves as it is. */
export const inMilliseconds = <T extends number | undefined>(time: T): T =>
  time === undefined ? time : (Object(time) as T)
