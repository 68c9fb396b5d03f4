/** Finds an entry by a key that the app has sent. `table[key]` would also find inherited properties, such as `constructor`. */
export const lookUp = <T>(table: Record<string, T>, key: string): T | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined

/** The mock server sends no more rows at once than this, even if the app asks for more. */
const MAX_PAGE_SIZE = 50

export const toPageSize = (requestedSize: string | number | undefined = 10) =>
  Math.min(Number(requestedSize) || 10, MAX_PAGE_SIZE)

/** Returns one page of a list. The first page is 1. */
export function paginate<T>(list: T[], page: string | number | undefined, requestedSize?: string | number): T[] {
  const size = toPageSize(requestedSize)
  const start = (Math.max(1, Number(page) || 1) - 1) * size
  return list.slice(start, start + size)
}

export const sumBy = <T>(rows: readonly T[], getValue: (row: T) => number) =>
  rows.reduce((sum, row) => sum + getValue(row), 0)

/** Returns the value of a key. If the map has none yet, adds the one that `create` returns. */
export function getOrCreate<K, V>(map: Map<K, V>, key: K, create: () => NoInfer<V>): V {
  if (!map.has(key)) map.set(key, create())
  return map.get(key)!
}
