const MAX_ENTRIES = 50

/** Puts a query first in the history, which contains each query only once. */
export function addToHistory(history: string[], query: string): string[] {
  if (!query) return history
  return [query, ...history.filter((other) => other !== query)].slice(0, MAX_ENTRIES)
}
