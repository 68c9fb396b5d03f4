/**
 * Remembers what `useSubmission` has sent until the server has confirmed or rejected it. `Snapshot` is what the server
 * had before: see `Attempt`.
 */

import { createAttemptStore, type Attempt, type AttemptStore } from '@/services/attempts'

/** The draft from which content is submitted. */
export interface SubmittedDraft<Content> {
  /** Identifies the draft, such as `comment:12`. Returns `undefined` while no form is open. */
  getKey(): string | undefined
  /**
   * Removes the content from the draft, now that the server has it. What the user has typed since has to stay. May
   * return a promise.
   */
  removeSent(content: Content): unknown
}

/** Holds the latest attempt to send something, until the server has confirmed or rejected it. */
export interface UnconfirmedAttemptStore<Content, Snapshot> extends AttemptStore<Content, Snapshot> {
  /**
   * Whether the form from which the content was sent is still open. Content without a draft has no form of its own that
   * the user could close, so this is always true for it.
   */
  isFormOpen(): boolean
  /**
   * Call this once the server has the content. Forgets the attempt, and removes the content from its draft. If the user
   * has closed the form meanwhile, the attempt is only marked as received. Then `checkUnconfirmed` removes the content
   * when the form opens again.
   */
  markReceived(content: Content): Promise<void>
}

/**
 * Creates the stores for the unconfirmed attempts of one `useSubmission`:
 * - Content from a draft: one attempt for each draft, stored on the phone.
 * - Other content, and content that is sent while no form is open: one attempt for each key that `getLockKey` returns.
 *   `useAction` locks buttons by the same key, such as the id of the row whose button was tapped. These attempts are
 *   forgotten when the page closes.
 */
export function createUnconfirmedAttemptStores<Content, Snapshot>(
  draft: SubmittedDraft<Content> | undefined,
  getLockKey: (content: Content) => unknown = () => undefined,
) {
  const attemptsByLockKey = new Map<unknown, Attempt<Content, Snapshot>>()

  function createMemoryStore(lockKey: unknown): UnconfirmedAttemptStore<Content, Snapshot> {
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
      markReceived: async () => clear(),
    }
  }

  /** Returns `undefined` if there is no draft, or if its form is closed. */
  function createOpenDraftStore(): UnconfirmedAttemptStore<Content, Snapshot> | undefined {
    const draftKey = draft?.getKey()
    if (!draft || draftKey === undefined) return undefined
    return createDraftStore(draft, draftKey)
  }

  return {
    /** Returns the store for an attempt to send `content`. It may hold an earlier attempt. */
    getStoreFor(content: Content): UnconfirmedAttemptStore<Content, Snapshot> {
      return createOpenDraftStore() ?? createMemoryStore(getLockKey(content))
    },
    /** Returns the store of the open draft. If no draft is open, returns those of all attempts without a draft. */
    getStoresToCheck(): Array<UnconfirmedAttemptStore<Content, Snapshot>> {
      const draftStore = createOpenDraftStore()
      if (draftStore) return [draftStore]
      return [...attemptsByLockKey.keys()].map(createMemoryStore)
    },
  }
}

function createDraftStore<Content, Snapshot>(
  draft: SubmittedDraft<Content>,
  draftKey: string,
): UnconfirmedAttemptStore<Content, Snapshot> {
  const store = createAttemptStore<Content, Snapshot>(draftKey)
  // Another draft may be open by now, such as the comment on another post.
  const isFormOpen = () => draft.getKey() === draftKey
  return {
    ...store,
    isFormOpen,
    async markReceived(content) {
      if (isFormOpen()) {
        store.clear()
        await draft.removeSent(content)
        return
      }
      const attempt = store.get()
      if (attempt) store.set({ ...attempt, isReceived: true })
    },
  }
}
