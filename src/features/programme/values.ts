/** Checks and converts values whose type isn't certain, such as ids and texts from page queries and responses. */

/** Converts an id, which may be a number or a string, to a number. Returns 0 if it isn't a positive whole number. */
export function parseId(value: unknown): number {
  const id = Number(value)
  return Number.isInteger(id) && id > 0 ? id : 0
}

/** Whether a value is an integer in a range that includes both limits. Strings such as `'5'` aren't accepted. */
export const isIntegerBetween = (value: unknown, min: number, max = Infinity): value is number =>
  typeof value === 'number' && Number.isInteger(value) && value >= min && value <= max

export const isPositiveInteger = (value: unknown): value is number => isIntegerBetween(value, 1)

/** Compares two ids, each of which may be a number or a string. A missing id isn't the same as any other. */
export function isSameId(a: unknown, b: unknown): boolean {
  const isMissing = a === undefined || a === null
  return !isMissing && String(a) === String(b)
}

/** The server stores ids as 32-bit integers. */
const MAX_SERVER_ID = 2 ** 31 - 1

/** Whether the server can store this id. Despite the name, it may be the id of anything, not only of a student. */
export const isValidId = (value: unknown): value is number => isIntegerBetween(value, 1, MAX_SERVER_ID)

/**
 * Reads the ids that a page needs from its query. Returns `null` if any of them is missing or isn't an id that the
 * server can store, which means that the link is invalid.
 */
export function parseIds<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = {} as Record<K, number>
  for (const key of keys) {
    const id = parseId(query[key])
    if (!isValidId(id)) return null
    ids[key] = id
  }
  return ids
}

/** Removes the whitespace at both ends of a string. Returns an empty string for anything that isn't a string. */
export const toTrimmedText = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

// The platform's name for this function.
export { isValidId as validStudentId }
