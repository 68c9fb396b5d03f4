import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import type { Page } from '@/navigation'
import { getUserId } from '@/store/session'
import { confirmCancelOnBack } from './confirmCancelOnBack'

/**
 * How long a canceled step may take to fail by itself. Its own error may show that nothing was sent. After this time,
 * the app has to assume that the content may still reach the server.
 */
const CANCEL_TIMEOUT_MS = 300

/** Lets the steps of a submission be canceled, by the back key or because another user has logged in. */
export interface Cancellation {
  signal: AbortSignal
  /**
   * Runs one step of the submission. After a cancellation, no further step starts, and a running one has 300 ms to end
   * by itself. Both then reject with a `responseLost` error, which doesn't tell whether anything was sent.
   */
  runStep<V>(step: () => V | Promise<V>): Promise<V>
  /** Whether another user is logged in than when the submission began. */
  hasUserChanged(): boolean
  /** Stops listening to the back key and to changes of the user. Call this when the submission has ended. */
  dispose(): void
}

/**
 * Makes a submission cancelable. Call this when it begins: from then on, the back key opens a dialog in which the user
 * can cancel it. `verb` is the Chinese word for the submission in this dialog, such as "发布" (publish).
 */
export function createCancellation(page: Page, verb: string): Cancellation {
  const abortController = new AbortController()
  const { signal } = abortController
  const removeBackHandler = confirmCancelOnBack(page, verb, abortController)

  const authorId = getUserId()
  function hasUserChanged() {
    const currentUserId = getUserId()
    // After a logout, usually the same user logs in again. So the submission goes on while nobody is logged in.
    if (authorId === undefined || currentUserId === undefined) return false
    return currentUserId !== authorId
  }
  const stopWatchingUser = watch(
    getUserId,
    () => {
      if (hasUserChanged()) abortController.abort()
    },
    // Synchronous, because no further request may be sent in the name of the new user.
    { flush: 'sync' },
  )

  return {
    signal,
    async runStep(step) {
      const canceledError = new RequestError('', 'responseLost')
      if (signal.aborted) throw canceledError
      const timeoutAfterAbort = new Promise<never>((_, reject) => {
        signal.addEventListener('abort', () => {
          setTimeout(() => reject(canceledError), CANCEL_TIMEOUT_MS)
        })
      })
      return Promise.race([step(), timeoutAfterAbort])
    },
    hasUserChanged,
    dispose() {
      removeBackHandler()
      stopWatchingUser()
    },
  }
}
