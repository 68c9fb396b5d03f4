import { shopSearchLexicon } from '@/apis/shop'
import { storage } from '@/platform/storage'

/** The shop's hot words: its home fetches them, its search suggests them. */
const KEY = 'vagueSearchList'

export async function refreshLexicon() {
  const words = await shopSearchLexicon().catch(() => undefined)
  if (Array.isArray(words)) storage.set(KEY, words)
}

/** The texts that are stored under a key, whatever else an older build left there. */
export function storedWords(key: string): string[] {
  const found = storage.get(key)
  return Array.isArray(found) ? found.filter((word) => typeof word === 'string') : []
}

export const suggestionsFor = (text: string) => storedWords(KEY).filter((word) => word.includes(text))
