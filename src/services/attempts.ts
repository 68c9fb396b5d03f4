import { storage } from '@/platform/storage'
import { userId } from '@/store/session'

/** What was handed in and has had no answer yet. */
export interface Attempt<T = unknown, B = unknown> {
  what: T
  /** What stood there before, by which the new one is told from an older twin. */
  before?: B
  since: number
}

/** Where an attempt stands as long as it is in doubt. */
export interface Doubt<T, B> {
  get(): Attempt<T, B> | undefined
  set(attempt: Attempt<T, B>): void
  clear(): void
}

/** By then its author has seen for themselves what became of it. */
const LASTS_MS = 30 * 24 * 3600_000

/**
 * The doubt about something that has a name, such as `comment:12`. It stays on the phone past page and app, and belongs
 * to whoever is logged in now, also when that login has ended by the time of the answer.
 */
export function doubtAbout<T = unknown, B = unknown>(name: string): Doubt<T, B> {
  const key = `attempt:${userId() ?? ''}:${name}`
  const clear = () => storage.remove(key)
  return {
    get() {
      const found = storage.get<Attempt<T, B>>(key)
      if (!found || Date.now() - found.since < LASTS_MS) return found
      clear()
      return undefined
    },
    set: (attempt) => void storage.setDraft(key, attempt), // like an unsent text it outlives a login that the server ended
    clear,
  }
}
