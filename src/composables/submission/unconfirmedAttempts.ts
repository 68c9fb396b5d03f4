/**
 * Remembers what `useSubmission` has sent until the server has confirmed or rejected it. `Snapshot` describes what the
 * server had before the content was sent: see `Attempt`.
 */

import { createAttemptStore, type Attempt, type AttemptStore } from '@/services/attempts'

/** The draft from which the content of a submission comes. */
export interface SourceDraft<Content> {
  /** Identifies the draft, such as `comment:12`. Returns `undefined` while no form is open. */
  getKey(): string | undefined
  /** Removes the content from the draft, now that the server has it. What the user has typed since has to stay. */
  removeSent(content: Content): void
}

/** Holds the latest attempt to send something, until the server has confirmed or rejected it. */
export interface UnconfirmedAttemptStore<Content, Snapshot> extends AttemptStore<Content, Snapshot> {
  /**
   * Whether the form from which the content was sent is still open. Content without a draft has no form of its own that
   * the user could close, so this is always true for it.
   */
  isFormOpen(): boolean
  /**
   * Call this once the server has the content. Removes the content from its draft, and forgets the attempt. If the user
   * has closed the form meanwhile, the attempt is only marked as received. Then `checkUnconfirmed` removes the content
   * when the form opens again.
   */
  markReceived(content: Content): void
}

/**
 * Creates the stores for the unconfirmed attempts of one `useSubmission`:
 * - Content from the draft of an open form: one attempt for each draft, stored on the phone.
 * - All other content: one attempt for each key that `getLockKey` returns, forgotten when the page closes.
 */
export function createUnconfirmedAttemptStores<Content, Snapshot>(
  draft: SourceDraft<Content> | undefined,
  getLockKey: (content: Content) => unknown = () => undefined,
) {
  const attemptsByLockKey = new Map<unknown, Attempt<Content, Snapshot>>()

  function getMemoryStore(lockKey: unknown): UnconfirmedAttemptStore<Content, Snapshot> {
    function clear() {
      attemptsByLockKey.delete(lockKey)
    }
    return {
      get: () => attemptsByLockKey.get(lockKey),
      set(attempt) {
        attemptsByLockKey.set(lockKey, attempt)
      },
      clear,
      isFormOpen: () => true,
      markReceived: clear,
    }
  }

  /** Returns `undefined` if there is no draft, or if its form is closed. */
  function getOpenDraftStore(): UnconfirmedAttemptStore<Content, Snapshot> | undefined {
    const draftKey = draft?.getKey()
    if (!draft || draftKey === undefined) return undefined
    return getDraftStore(draft, draftKey)
  }

  return {
    /** Returns the store for an attempt to send `content`. It may hold an earlier attempt. */
    getStoreFor(content: Content): UnconfirmedAttemptStore<Content, Snapshot> {
      return getOpenDraftStore() ?? getMemoryStore(getLockKey(content))
    },
    /**
     * Returns the store for the draft of the open form. If no form is open, returns those of all attempts in memory.
     */
    getStoresToCheck(): Array<UnconfirmedAttemptStore<Content, Snapshot>> {
      const draftStore = getOpenDraftStore()
      if (draftStore) return [draftStore]
      return [...attemptsByLockKey.keys()].map(getMemoryStore)
    },
  }
}

function getDraftStore<Content, Snapshot>(
  draft: SourceDraft<Content>,
  draftKey: string,
): UnconfirmedAttemptStore<Content, Snapshot> {
  const store = createAttemptStore<Content, Snapshot>(draftKey)
  // The form of another draft may be open by now, such as the comment on another post.
  const isFormOpen = () => draft.getKey() === draftKey
  return {
    ...store,
    isFormOpen,
    markReceived(content) {
      if (isFormOpen()) {
        // In this order, so that the content can't be sent again if the app ends in between.
        draft.removeSent(content)
        store.clear()
        return
      }
      const attempt = store.get()
      if (attempt) store.set({ ...attempt, isReceived: true })
    },
  }
}
