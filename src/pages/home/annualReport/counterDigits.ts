/** Shown if the server sends no number of users. */
const DEFAULT_USER_COUNT = 11_723_024

/** The digits from 0 to 9. */
const FULL_ROUND_LENGTH = 10

/**
 * Returns the numbers that roll by for each digit of the counter. Each digit shows 0 to 9 once, and then counts from 0
 * to its final value, so that larger digits roll longer.
 */
export const getCounterDigits = (userCount?: number) =>
  [...String(userCount || DEFAULT_USER_COUNT)].map((digit) => {
    const lastRoundLength = Number(digit) + 1
    return Array.from({ length: FULL_ROUND_LENGTH + lastRoundLength }, (_, step) => step % FULL_ROUND_LENGTH)
  })
