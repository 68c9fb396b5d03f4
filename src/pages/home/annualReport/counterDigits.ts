const DEFAULT_USER_COUNT = 11_723_024

/**
 * Returns the numbers that roll by for each digit of the counter. Each digit shows 0 to 9 once, and then counts from 0
 * to its final value, so that larger digits roll longer.
 */
export const getCounterDigits = (userCount?: number) =>
  [...String(userCount || DEFAULT_USER_COUNT)].map((digit) =>
    Array.from({ length: 11 + Number(digit) }, (_, step) => step % 10),
  )
