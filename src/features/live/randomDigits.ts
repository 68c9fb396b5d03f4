/** Up to `count` digits of base 36, to tell ids of the same millisecond apart. No secret. */
export const randomDigits = (count: number) =>
  Math.random()
    .toString(36)
    .slice(2, 2 + count) || '0'
