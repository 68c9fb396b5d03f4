import { shopSearchLexicon } from '@/apis/shop'
import { storage } from '@/platform/storage'

/** Popular search texts. The shop's home page fetches them, and its search page suggests them. */
const POPULAR_SEARCHES_KEY = 'vagueSearchList'

export async function refreshPopularSearches() {
  const searches = await shopSearchLexicon().catch(() => undefined)
  if (Array.isArray(searches)) storage.set(POPULAR_SEARCHES_KEY, searches)
}

export const getSuggestions = (query: string) =>
  readStoredTexts(POPULAR_SEARCHES_KEY).filter((search) => search.includes(query))

/** Reads a list of texts from storage. Skips anything else that an older version of the app may have stored there. */
export function readStoredTexts(key: string): string[] {
  const stored = storage.get(key)
  return Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : []
}
