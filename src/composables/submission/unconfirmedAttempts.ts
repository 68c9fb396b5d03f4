import { createAttemptStore, type Attempt, type AttemptStore } from '@/services/attempts'
import type { SubmittedDraft } from '../useSubmission'

/**
 * Holds the content that was sent last, until the server has confirmed or rejected it. `T` is the type of the content,
 * and `S` that of the server's records from before it was sent.
 */
export interface UnconfirmedAttempt<T, S> extends AttemptStore<T, S> {
  /** Whether the form with the draft of this content is open. Always true for content without a draft. */
  isDraftOpen(): boolean
  /**
   * Call this when the server has the content: removes it from its draft. If the user has closed the draft meanwhile,
   * the attempt is marked as received, and `checkUnconfirmed` removes the content when the draft opens again.
   */
  settleReceived(content: T): Promise<void>
}

/**
 * The unconfirmed attempts of one `useSubmission`. If the content comes from a draft, the attempt is stored on the
 * phone, one for each draft. Otherwise it is forgotten when the page closes. Until then there is one for each key that
 * `getLockKey` returns, such as the id of the row whose button was tapped.
 */
export function createUnconfirmedAttempts<T, S>(
  draft: SubmittedDraft<T> | undefined,
  getLockKey: (content: T) => unknown = () => undefined,
) {
  function getByDraftKey(draftKey: string): UnconfirmedAttempt<T, S> {
    const store = createAttemptStore<T, S>(draftKey)
    const isDraftOpen = () => draft?.getKey() === draftKey
    return {
      ...store,
      isDraftOpen,
      async settleReceived(content) {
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

  const attemptsWithoutDraft = new Map<unknown, Attempt<T, S>>()
  function getByLockKey(lockKey: unknown): UnconfirmedAttempt<T, S> {
    const clear = () => void attemptsWithoutDraft.delete(lockKey)
    return {
      get: () => attemptsWithoutDraft.get(lockKey),
      set: (attempt) => void attemptsWithoutDraft.set(lockKey, attempt),
      clear,
      isDraftOpen: () => true,
      settleReceived: async () => clear(),
    }
  }

  return {
    /** Returns the place for an attempt to send `content`. It may hold an earlier attempt. */
    getFor(content: T): UnconfirmedAttempt<T, S> {
      const draftKey = draft?.getKey()
      return draftKey === undefined ? getByLockKey(getLockKey(content)) : getByDraftKey(draftKey)
    },
    /** Returns the attempt of the open draft, or all attempts without a draft if none is open. */
    getAll(): Array<UnconfirmedAttempt<T, S>> {
      const draftKey = draft?.getKey()
      return draftKey === undefined ? [...attemptsWithoutDraft.keys()].map(getByLockKey) : [getByDraftKey(draftKey)]
    },
  }
}
