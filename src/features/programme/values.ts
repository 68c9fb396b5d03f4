/** Reads ids and texts from queries and responses, where they may be missing or have another type. */

/** The server stores ids as 32-bit integers. */
const MAX_SERVER_ID = 2 ** 31 - 1

/** Reads a positive whole number from a number or a string. Returns 0 for anything else. */
export function parseId(value: unknown): number {
  const id = Number(value)
  return Number.isInteger(id) && id > 0 ? id : 0
}

/** Whether `value` is a positive whole number. A string that contains one doesn't count. */
export const isNumericId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0

/** Compares two ids, each of which may be a number or a string. */
export const isSameId = (a: unknown, b: unknown) => String(a) === String(b)

/** Whether `value` is an id that the server can store. This applies to the ids of students and to all others. */
export const validStudentId = (value: unknown): value is number => isNumericId(value) && value <= MAX_SERVER_ID

/** Reads several ids from a query. Returns `null` if any of them is missing. */
export function parseIds<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = keys.map((key) => [key, parseId(query[key])] as const)
  return ids.every(([, id]) => id) ? (Object.fromEntries(ids) as Record<K, number>) : null
}

/** Like `parseIds`, but also returns `null` if the server can't store one of the ids. */
export function parseValidIds<K extends string>(
  query: Record<string, unknown>,
  ...keys: K[]
): Record<K, number> | null {
  const ids = parseIds(query, ...keys)
  return ids && Object.values(ids).every(validStudentId) ? ids : null
}

/** Removes the whitespace at both ends of a string. Returns an empty string for anything that isn't a string. */
export const toTrimmedText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** Whether `value` is a whole number in this range. Both limits are part of the range. */
export const isIntegerBetween = (value: unknown, min: number, max = Infinity): value is number =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max
