/** Checks and converts values whose type isn't certain, such as ids and texts from page queries and responses. */

/** Converts an id, which may be a number or a string, to a number. Returns 0 if it isn't a positive whole number. */
export function parseId(value: unknown): number {
  const id = Number(value)
  return Number.isInteger(id) && id > 0 ? id : 0
}

/** Only accepts numbers: the string `'5'` isn't a positive integer here. */
export const isPositiveInteger = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0

/** Only accepts numbers. Both limits are part of the range. */
export const isIntegerBetween = (value: unknown, min: number, max = Infinity): value is number =>
  Number.isInteger(value) && Number(value) >= min && Number(value) <= max

/**
 * Compares two ids, each of which may be a number or a string. Two ids that are both `undefined` count as the same, so
 * check first that they aren't missing.
 */
export const isSameId = (a: unknown, b: unknown) => String(a) === String(b)

/** The server stores ids as 32-bit integers. */
const MAX_SERVER_ID = 2 ** 31 - 1

/** Whether the server can store this id. It may be the id of anything, not only of a student. */
export const validStudentId = (value: unknown): value is number => isPositiveInteger(value) && value <= MAX_SERVER_ID

/** Reads several ids from a query. Returns `null` if any of them is missing or isn't a positive whole number. */
export function parseIds<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = {} as Record<K, number>
  for (const key of keys) {
    const id = parseId(query[key])
    if (id === 0) return null
    ids[key] = id
  }
  return ids
}

/**
 * Like `parseIds`, but also returns `null` if an id is too large for the server. Use this for ids that the page passes
 * to `sendValidatedRequest`, which would throw an error. This way, the page can say at once that its link is invalid.
 */
export function parseStorableIds<K extends string>(
  query: Record<string, unknown>,
  ...keys: K[]
): Record<K, number> | null {
  const ids = parseIds(query, ...keys)
  if (!ids) return null
  return Object.values(ids).every(validStudentId) ? ids : null
}

/** Removes the whitespace at both ends of a string. Returns an empty string for anything that isn't a string. */
export const toTrimmedText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
