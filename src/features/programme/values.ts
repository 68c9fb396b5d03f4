/** How the programme reads what queries and answers hold. */

const LARGEST_ID = 2 ** 31 - 1

/** A whole number above 0, also where it came as text; 0 for anything else. */
export function idOf(value: unknown): number {
  const id = Number(value)
  return Number.isInteger(id) && id > 0 ? id : 0
}

/** A whole number above 0 that came as a number. */
export const isId = (value: unknown): value is number => Number.isInteger(value) && Number(value) > 0

/** Ids come as numbers and as texts. */
export const sameId = (a: unknown, b: unknown) => String(a) === String(b)

/** An id that the server can take. */
export const validStudentId = (value: unknown): value is number => isId(value) && value <= LARGEST_ID

/** The ids under these keys of a query; `null` unless every one is there. */
export function idsOf<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = keys.map((key) => [key, idOf(query[key])] as const)
  return ids.every(([, id]) => id) ? (Object.fromEntries(ids) as Record<K, number>) : null
}

/** The same where each has to be an id that the server can take. */
export function validIdsOf<K extends string>(query: Record<string, unknown>, ...keys: K[]): Record<K, number> | null {
  const ids = idsOf(query, ...keys)
  return ids && Object.values(ids).every(validStudentId) ? ids : null
}

/** Trimmed; what is no text counts as empty. */
export const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
