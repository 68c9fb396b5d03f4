import { storage } from '@/platform/storage'

/** Older builds kept what was typed here under keys of their own. Each draft is handed over once. */
export function takeOldDraft<T>(key: string): T | undefined {
  const draft = storage.get<T>(key)
  storage.remove(key)
  return draft
}
