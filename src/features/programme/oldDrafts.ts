import { getCurrentScope } from 'vue'
import { storage } from '@/platform/storage'

/** Older builds kept what was typed here under keys of their own. Each is handed over once, and not to a page that was left. */
export function useOldDrafts() {
  const scope = getCurrentScope()!
  return <T>(key: string): T | undefined => {
    if (!scope.active) return undefined
    const draft = storage.get<T>(key)
    storage.remove(key)
    return draft
  }
}
