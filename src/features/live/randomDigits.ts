/**
 * Returns up to `count` random characters from 0-9 and a-z, so that ids differ that are created in the same millisecond. Don't
 * use them for secrets.
 */
export const randomDigits = (count: number) =>
  Math.random()
    .toString(36)
    .slice(2, 2 + count) || '0'
