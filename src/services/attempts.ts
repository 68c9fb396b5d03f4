import { storage } from '@/platform/storage'
import { getUserId } from '@/store/session'

/** Something that was sent to the server, which hasn't confirmed it yet. The response may be on its way or lost. */
export interface Attempt<Content = unknown, Snapshot = unknown> {
  content: Content
  /**
   * What the server had before the content was sent. Shows whether a record with the same
   * text is the new one or an older one.
   */
  snapshot?: Snapshot
  /** In ms, like `canceledAt`. */
  sentAt: number
  /** When the user stopped waiting for the response. A slow server may still receive the content after that. */
  canceledAt?: number
  /**
   * The server has the content. The user had closed the form when this became known, so the stored draft still contains
   * the content. When the form opens again, it removes the content instead of offering to send it again.
   */
  isReceived?: boolean
}

/** Holds one attempt until the server has confirmed or rejected it. */
export interface AttemptStore<Content, Snapshot> {
  get(): Attempt<Content, Snapshot> | undefined
  set(attempt: Attempt<Content, Snapshot>): void
  clear(): void
}

/**
 * Stores an attempt on the phone, so that it outlasts the page and the app. `key` says what it is
 * about, such as `comment:12`. The attempt belongs to the user who is logged in now, even if that
 * login ends before the response comes.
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
