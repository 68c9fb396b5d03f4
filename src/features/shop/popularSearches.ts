import { shopSearchLexicon } from '@/apis/shop'
import { popularSearches } from '@/services/handovers'

export async function refreshPopularSearches() {
  const searches = await shopSearchLexicon().catch(() => undefined)
  if (Array.isArray(searches)) popularSearches.set(searches)
}

export const getSuggestions = (query: string) =>
  keepTexts(popularSearches.get()).filter((search) => search.includes(query))

/** Returns the texts of a stored list. Skips anything else that an older version of the app may have stored there. */
export const keepTexts = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : []
