import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'

/**
 * Something that the user has sent, and for which no response has arrived yet. It is kept so that the form can find out
 * later whether the server has received it, and doesn't send it twice.
 */
export interface Attempt<Content = unknown, Snapshot = unknown> {
  content: Content
  /**
   * What the server had before the content was sent, such as the ids of the user's comments. It tells a new record from
   * an older one with the same text.
   */
  snapshot?: Snapshot
  /** Milliseconds since 1970, as in `canceledAt`. */
  sentAt: number
  /** When the user stopped waiting for the response. A slow server may still receive the content after that. */
  canceledAt?: number
  /**
   * Whether the response has arrived after the user had closed the form. The content is then still in the form's draft,
   * and the form removes it from there when it opens again.
   */
  isReceived?: boolean
}

/** Holds one attempt until the form knows its result and has updated the draft. */
export interface AttemptStore<Content, Snapshot> {
  get(): Attempt<Content, Snapshot> | undefined
  set(attempt: Attempt<Content, Snapshot>): void
  clear(): void
}

/**
 * Stores an attempt on the phone, so that it outlasts the page and the app. `key` says what it is about, such as
 * `comment:12`. The attempt belongs to the user who is logged in now, even if the login ends before the response
 * arrives.
 */
export function createAttemptStore<Content = unknown, Snapshot = unknown>(
  key: string,
): AttemptStore<Content, Snapshot> {
  const storageKey = `attempt:${getUserId() ?? ''}:${key}`
  return {
    get: () => storage.get<Attempt<Content, Snapshot>>(storageKey),
    set(attempt) {
      // Stored like a draft, because drafts stay when the server ends a login.
      storage.setDraft(storageKey, attempt)
    },
    clear: () => storage.remove(storageKey),
  }
}
