import { storage } from '@/platform/storage'

/** What was written into a form and isn't on the server yet. `owner` names the period, the writer and the content. */
export function localDraft<T>(form: 'homework' | 'questionnaire' | 'reframe', ...owner: unknown[]) {
  const key = `zarvic:${form}-draft:${owner.join(':')}`
  return {
    read: () => storage.get<T>(key),
    write: (draft: T) => storage.setDraft(key, draft),
    remove: () => storage.remove(key),
  }
}
