/** Checks and converts ids and texts from queries and responses, where they may be missing or have another type. */

/** The server stores ids as 32-bit integers. */
const MAX_SERVER_ID = 2 ** 31 - 1

/** Converts an id, which may be a number or a string, to a number. Returns 0 if it isn't a positive whole number. */
export function parseId(value: unknown): number {
  const id = Number(value)
  return Number.isInteger(id) && id > 0 ? id : 0
}

/** A string that contains a number doesn't count. */
export const isPositiveInteger = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0

/** Both limits are part of the range. */
export const isIntegerBetween = (value: unknown, min: number, max = Infinity): value is number =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max

/**
 * Compares two ids, each of which may be a number or a string. Two missing ids count as the same, so check first that
 * they aren't missing.
 */
export const isSameId = (a: unknown, b: unknown) => String(a) === String(b)

/** Whether `value` is an id that the server can store. Despite the name, this is for ids of every kind. */
export const validStudentId = (value: unknown): value is number => isPositiveInteger(value) && value <= MAX_SERVER_ID

/** Reads several ids from a query. Returns `null` if any of them is missing. */
export function parseIds<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = keys.map((key) => [key, parseId(query[key])] as const)
  return ids.every(([, id]) => id) ? (Object.fromEntries(ids) as Record<K, number>) : null
}

/**
 * Like `parseIds`, but also returns `null` if one of the ids is too large for the server. Use this for ids that are
 * passed to `sendValidatedRequest`. It throws for such ids, but the page can already say that its link is invalid.
 */
export function parseStorableIds<K extends string>(
  query: Record<string, unknown>,
  ...keys: K[]
): Record<K, number> | null {
  const ids = parseIds(query, ...keys)
  return ids && Object.values(ids).every(validStudentId) ? ids : null
}

/** Removes the whitespace at both ends of a string. Returns an empty string for anything that isn't a string. */
export const toTrimmedText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
