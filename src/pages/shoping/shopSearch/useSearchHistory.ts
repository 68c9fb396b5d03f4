/*
 * Reads the stored queries once into a ref, from which each later change builds a new array that
 * `saveHistory` writes to both the ref and storage.
 */
import { shallowRef } from 'vue'
import { keepStrings } from '@/features/shop/popularSearches'
import { showModal } from '@/platform/feedback'
import { storage } from '@/platform/storage'

const HISTORY_KEY = 'shopHistory'
const MAX_ENTRIES = 10

/** The latest searches of the user, the newest first. A repeated search keeps its place in the list. */
export function useSearchHistory() {
  const pastQueries = shallowRef(keepStrings(storage.get(HISTORY_KEY)))

  function saveHistory(queries: string[]) {
    pastQueries.value = queries
    // Removing the only remaining query also arrives here with an empty list, which deletes the
    // key.
    if (queries.length) storage.set(HISTORY_KEY, queries)
    else storage.remove(HISTORY_KEY)
  }

  return {
    pastQueries,
    addToHistory(query: string) {
      if (!pastQueries.value.includes(query)) saveHistory([query, ...pastQueries.value].slice(0, MAX_ENTRIES))
    },
    removeFromHistory: (query: string) => saveHistory(pastQueries.value.filter((other) => other !== query)),
    async clearHistory() {
      const isConfirmed = await showModal({ texts: '是否删除全部历史记录' })
      // Without confirmation, the ref and storage stay as they are.
      if (isConfirmed) saveHistory([])
    },
  }
}
