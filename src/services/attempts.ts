import { storage } from '@/platform/storage'
import { userId } from '@/store/session'

/** What was handed in and has had no answer yet. It stays on the phone, with its owner, past its page and the app. */
export interface Attempt<T = unknown, B = unknown> {
  what: T
  /** What stood there before, by which the new one is told from an older twin. */
  before?: B
  since: number
}

/** By then its author has seen for themselves what became of it. */
const LASTS_MS = 24 * 3600_000

const keyOf = (about: string) => `attempt:${userId() ?? ''}:${about}`

export function attemptAt<T, B>(about: string): Attempt<T, B> | undefined {
  const found = storage.get<Attempt<T, B>>(keyOf(about))
  return found && Date.now() - found.since < LASTS_MS ? found : undefined
}
/** Like an unsent text it outlives a login that the server ended. Answers how to forget it, for which that login needn't last. */
export function noteAttempt(about: string, attempt: Attempt): () => void {
  const key = keyOf(about)
  storage.setDraft(key, attempt)
  return () => storage.remove(key)
}
export const endAttempt = (about: string) => storage.remove(keyOf(about))
