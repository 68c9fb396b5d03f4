import { createAttemptStore, type Attempt, type AttemptStore } from '@/services/attempts'

/** The draft from which content is submitted. */
export interface SubmittedDraft<Content> {
  /** Identifies the draft, such as `comment:12`. Returns `undefined` while no form is open. */
  getKey(): string | undefined
  /** Removes the content from the draft, now that the server has it. What the user has typed since has to stay. */
  removeSent(content: Content): unknown
}

/** Holds the latest attempt to send something, until the server has confirmed or rejected it. */
export interface UnconfirmedAttemptStore<Content, Snapshot> extends AttemptStore<Content, Snapshot> {
  /** Whether the form with the draft of this content is open. Always true for content without a draft. */
  isDraftOpen(): boolean
  /**
   * Call this once the server has the content. Forgets the attempt, and removes the content from its draft. If the user
   * has closed the draft meanwhile, the attempt is only marked as received. Then `checkUnconfirmed` removes the content
   * when the draft opens again.
   */
  markReceived(content: Content): Promise<void>
}

/**
 * Creates the stores for the unconfirmed attempts of one `useSubmission`:
 * - Content from a draft: one attempt for each draft, stored on the phone.
 * - Other content: one attempt for each key that `getLockKey` returns, such as the id of the row whose button was
 *   tapped. These attempts are forgotten when the page closes.
 */
export function createUnconfirmedAttemptStores<Content, Snapshot>(
  draft: SubmittedDraft<Content> | undefined,
  getLockKey: (content: Content) => unknown = () => undefined,
) {
  const attemptsByLockKey = new Map<unknown, Attempt<Content, Snapshot>>()

  function createDraftStore(draftKey: string): UnconfirmedAttemptStore<Content, Snapshot> {
    const store = createAttemptStore<Content, Snapshot>(draftKey)
    const isDraftOpen = () => draft?.getKey() === draftKey
    return {
      ...store,
      isDraftOpen,
      async markReceived(content) {
        if (isDraftOpen()) {
          store.clear()
          await draft?.removeSent(content)
          return
        }
        const attempt = store.get()
        if (attempt) store.set({ ...attempt, isReceived: true })
      },
    }
  }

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
      isDraftOpen: () => true,
      markReceived: async () => clear(),
    }
  }

  return {
    /** Returns the store for an attempt to send `content`. It may hold an earlier attempt. */
    getStoreFor(content: Content): UnconfirmedAttemptStore<Content, Snapshot> {
      const draftKey = draft?.getKey()
      return draftKey === undefined ? createMemoryStore(getLockKey(content)) : createDraftStore(draftKey)
    },
    /** Returns the store of the open draft. If no draft is open, returns those of all attempts without a draft. */
    getStoresToCheck(): Array<UnconfirmedAttemptStore<Content, Snapshot>> {
      const draftKey = draft?.getKey()
      if (draftKey !== undefined) return [createDraftStore(draftKey)]
      return [...attemptsByLockKey.keys()].map(createMemoryStore)
    },
  }
}
