/** Adds up what rows are worth. */
export const sumOf = <T>(rows: readonly T[], worth: (row: T) => number) =>
  rows.reduce((sum, row) => sum + worth(row), 0)

/** What a map holds under a key; made and kept there when somebody first asks for it. */
export function keptIn<K, V>(all: Map<K, V>, key: K, make: () => NoInfer<V>): V {
  if (!all.has(key)) all.set(key, make())
  return all.get(key)!
}
