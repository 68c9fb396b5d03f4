import { getCurrentScope } from 'vue'
import { storage } from '@/platform/storage'

/**
 * Reads drafts that earlier versions of the app have stored under other keys. The returned function removes the draft
 * from storage and returns it. If the page has been closed in the meantime, it leaves the draft in storage for the next
 * visit.
 */
export function useLegacyDrafts() {
  const pageScope = getCurrentScope()!
  return function takeLegacyDraft<T>(key: string): T | undefined {
    if (!pageScope.active) return undefined
    const draft = storage.get<T>(key)
    storage.remove(key)
    return draft
  }
}
