/** Reads ids and texts from queries and server responses, where they may be missing or of another type. */

/** The server stores ids as 32-bit integers. */
const MAX_SERVER_ID = 2 ** 31 - 1

/** Reads a whole number above 0 from a number or a text. Returns 0 for anything else. */
export function parseId(value: unknown): number {
  const id = Number(value)
  return Number.isInteger(id) && id > 0 ? id : 0
}

/** Whether `value` is an id already, and not just a text that contains one. */
export const isNumericId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0

/** Compares two ids. Each may be a number or a text. */
export const isSameId = (a: unknown, b: unknown) => String(a) === String(b)

/** Whether `value` is an id that the server can store. */
export const validStudentId = (value: unknown): value is number => isNumericId(value) && value <= MAX_SERVER_ID

/** Reads several ids from a query. Returns `null` if any of them is missing. */
export function parseIds<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = keys.map((key) => [key, parseId(query[key])] as const)
  return ids.every(([, id]) => id) ? (Object.fromEntries(ids) as Record<K, number>) : null
}

/** Like `parseIds`, but also returns `null` if the server couldn't store one of the ids. */
export function parseValidIds<K extends string>(
  query: Record<string, unknown>,
  ...keys: K[]
): Record<K, number> | null {
  const ids = parseIds(query, ...keys)
  return ids && Object.values(ids).every(validStudentId) ? ids : null
}

/** Removes the whitespace around a text. Returns an empty text for anything that isn't a text. */
export const toTrimmedText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
