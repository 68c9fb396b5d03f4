import { storage } from '@/platform/storage'
import { isRecord } from '@/utils/json'

/** What the phone stores for a form that the user hasn't sent yet. `useDraft` reads and writes it. */
export interface StoredDraft<T = unknown> {
  value: T
  /** What the server had when the user began to type. */
  serverVersion: T
  /**
   * A second draft that the user has begun for the same form, for example before a login. The form lets them choose
   * between the two.
   */
  otherDraft?: T
}

export function readStoredDraft<T>(storageKey: string, createBlank: () => T): StoredDraft<T> | undefined {
  const stored = storage.get<StoredDraft<T>>(storageKey)
  if (!stored) return undefined
  // A later version of the app may have added fields to the form since the draft was stored.
  const addMissingFields = (draft: T): T => (isRecord(draft) ? { ...createBlank(), ...draft } : draft)
  const { value, serverVersion, otherDraft } = stored
  return {
    value: addMissingFields(value),
    serverVersion: addMissingFields(serverVersion),
    otherDraft: otherDraft === undefined ? undefined : addMissingFields(otherDraft),
  }
}
