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
