import { getCurrentScope } from 'vue'
import { storage } from '@/platform/storage'

/**
 * Earlier versions of the app stored drafts under other keys. Returns a function that reads such a draft and removes
 * it. After the page has closed, that function does nothing, so that the draft remains for the next visit.
 */
export function useLegacyDrafts() {
  const scope = getCurrentScope()!
  return function takeLegacyDraft<T>(key: string): T | undefined {
    if (!scope.active) return undefined
    const draft = storage.get<T>(key)
    storage.remove(key)
    return draft
  }
}
