/** Reads fields of the learning circle's responses whose type differs from one endpoint to the next. */

/** The server sends flags in several forms. */
const TRUE_VALUES: unknown[] = [true, 1, '1', 'true']
export const isFlagSet = (flag: unknown) => TRUE_VALUES.includes(flag)

/** Reads a count that may be missing or a string. */
export function toCount(value: unknown): number {
  const count = Number(value)
  return Number.isFinite(count) ? Math.max(0, count) : 0
}
