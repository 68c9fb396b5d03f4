/** Lengths of time, in ms. */
export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** The platform's clocks stand in China, wherever this server runs. */
const CHINA = 8 * HOUR
export const midnightBefore = (time: number) => Math.floor((time + CHINA) / DAY) * DAY - CHINA
/** `2024-03-05 19:30:00`, in China. */
export const chinaTime = (time: number) => new Date(time + CHINA).toISOString().slice(0, 19).replace('T', ' ')

/** A length in seconds as `00:12:34`. */
export const clock = (seconds: number) => new Date(seconds * 1000).toISOString().slice(11, 19)

/** A number as large as a date of 2001 in ms. Nothing but times comes near it. */
const IN_MS = 1e12

/**
 * An answer as it leaves: with its times in seconds, of which no handler has to think. The world counts in ms, and where
 * the platform promises them, the handler says so with `inMs`.
 */
export function asSent(answer: unknown): unknown {
  if (typeof answer === 'number') return answer >= IN_MS ? Math.floor(answer / 1000) : answer
  if (answer instanceof Number) return Number(answer)
  if (Array.isArray(answer)) return answer.map(asSent)
  if (answer === null || typeof answer !== 'object') return answer
  return Object.fromEntries(Object.entries(answer).map(([name, value]) => [name, asSent(value)]))
}

/** A time that is promised in ms. It leaves as it is, since `asSent` knows it by its box. */
export const inMs = <T extends number | undefined>(time: T): T => (time === undefined ? time : (Object(time) as T))
