/**
 * Returns the entry of an object whose key the app has sent. `entries[key]` would also return inherited properties,
 * such as `constructor`.
 */
export const findByKey = <T>(entries: Record<string, T>, key: string): T | undefined =>
  Object.hasOwn(entries, key) ? entries[key] : undefined

/** Returns the ids in a field. The app sends several ids as one text, with commas between them. */
export const parseIds = (field = '') => field.split(',').filter(Boolean).map(Number)

const DEFAULT_PAGE_SIZE = 10

/** The mock server never sends more rows at once, even if the app requests more. */
const MAX_PAGE_SIZE = 50

/** Returns how many rows a page has if the app has requested this size, or none. */
export const toPageSize = (requestedSize?: string | number) =>
  Math.min(Number(requestedSize) || DEFAULT_PAGE_SIZE, MAX_PAGE_SIZE)

/** Returns one page of a list. The first page has the number 1, which is also the default. */
export function paginate<T>(rows: T[], page: string | number | undefined, requestedSize?: string | number): T[] {
  const size = toPageSize(requestedSize)
  const pageNumber = Math.max(1, Number(page) || 1)
  const start = (pageNumber - 1) * size
  return rows.slice(start, start + size)
}

export const sumBy = <T>(rows: readonly T[], getValue: (row: T) => number) =>
  rows.reduce((sum, row) => sum + getValue(row), 0)

/** Returns the value of a key. If the map has none yet, adds the result of `create`. */
export function getOrCreate<K, V>(map: Map<K, V>, key: K, create: () => NoInfer<V>): V {
  if (!map.has(key)) map.set(key, create())
  return map.get(key)!
}

/** Returns the rows by their key. Both the keys and the rows of each key are in the order of `rows`. */
export function groupBy<K, T>(rows: readonly T[], getKey: (row: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>()
  for (const row of rows) getOrCreate(groups, getKey(row), () => []).push(row)
  return groups
}
