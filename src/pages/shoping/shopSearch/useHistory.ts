/*
 * Keeps search queries in a ref and in storage; `add`, `remove` and `clear` all write through
 * `saveHistory`, so that both change together.
 */
import { shallowRef } from 'vue'
import { keepTexts } from '@/features/shop/popularSearches'
import { showModal } from '@/platform/feedback'
import { storage } from '@/platform/storage'

const HISTORY_KEY = 'shopHistory'
const MAX_ENTRIES = 10

/** The latest searches of the user, the newest first. A repeated search keeps its place. */
export function useHistory() {
  const queries = shallowRef(keepTexts(storage.get(HISTORY_KEY)))

  function saveHistory(newQueries: string[]) {
    // A shallow ref reacts only to a new array, not to a `push`.
    queries.value = newQueries
    if (newQueries.length) storage.set(HISTORY_KEY, newQueries)
    else storage.remove(HISTORY_KEY)
  }

  return {
    queries,
    add(query: string) {
      // With 10 entries, a new query makes 11, and `slice` drops the last, the oldest.
      if (!queries.value.includes(query)) saveHistory([query, ...queries.value].slice(0, MAX_ENTRIES))
    },
    remove: (query: string) => saveHistory(queries.value.filter((other) => other !== query)),
    async clear() {
      const isConfirmed = await showModal({ texts: '是否删除全部历史记录' })
      if (isConfirmed) saveHistory([])
    },
  }
}
