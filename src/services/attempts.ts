import { storage } from '@/platform/storage'
import { userId } from '@/store/session'

/** What was handed in and has had no answer yet. */
export interface Attempt<T = unknown, B = unknown> {
  what: T
  /** What stood there before, by which the new one is told from an older twin. */
  before?: B
  since: number
  /** When its author gave up waiting; a slow server may still take it in. */
  stopped?: number
}

/** Where an attempt stands as long as it is in doubt. */
export interface Doubt<T, B> {
  /** The box that it is about, if there is one. */
  name?: string
  get(): Attempt<T, B> | undefined
  set(attempt: Attempt<T, B>): void
  clear(): void
}

/**
 * The doubt about something that has a name, such as `comment:12`. It stays on the phone past page and app until it is
 * cleared up, since an unsent text waits there as long. It belongs to whoever is logged in now, also when that login has
 * ended by the time of the answer.
 */
export function doubtAbout<T = unknown, B = unknown>(name: string): Doubt<T, B> {
  const key = `attempt:${userId() ?? ''}:${name}`
  return {
    name,
    get: () => storage.get(key),
    set: (attempt) => void storage.setDraft(key, attempt), // like an unsent text it outlives a login that the server ended
    clear: () => storage.remove(key),
  }
}
