import { getSuggestedSearches } from '@/apis/shop'
import { popularSearches } from '@/services/handovers/shop'

/** Loads the popular searches and stores them for the search page. If that fails, the earlier ones stay. */
export async function refreshPopularSearches() {
  const searches = await getSuggestedSearches().catch(() => undefined)
  if (Array.isArray(searches)) popularSearches.set(searches)
}

/** Returns the popular searches that contain what the user has typed. */
export const getSuggestions = (query: string) =>
  keepStrings(popularSearches.get()).filter((search) => search.includes(query))

/** Returns the strings of a stored list. Older versions of the app may have stored something else. */
export const keepStrings = (stored: unknown): string[] =>
  Array.isArray(stored) ? stored.filter((entry) => typeof entry === 'string') : []
