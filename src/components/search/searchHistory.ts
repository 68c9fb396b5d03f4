const MAX_QUERIES = 50

/** Returns the history with the query in front, and without its earlier occurrence. */
export function addToHistory(history: string[], query: string): string[] {
  if (!query) return history
  return [query, ...history.filter((other) => other !== query)].slice(0, MAX_QUERIES)
}
