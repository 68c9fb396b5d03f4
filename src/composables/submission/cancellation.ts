import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import type { Page } from '@/navigation'
import { getUserId } from '@/store/session'
import { confirmCancelOnBack } from '../useCancelableTask'

/**
 * After a submission was canceled, the running step has this long to fail by itself. Its own error may tell that
 * nothing was sent. Without such an error, the app has to assume that the server may receive the content.
 */
const CANCEL_TIMEOUT_MS = 300

/** Lets the steps of a submission be canceled, by the back key or because another user has logged in. */
export interface Cancellation {
  signal: AbortSignal
  /**
   * Runs one step of the submission. After a cancellation, no further step starts, and the running one fails like a
   * request whose response was lost.
   */
  runStep<V>(step: () => V | Promise<V>): Promise<V>
  /** Whether somebody else is logged in now than when the submission began. */
  hasUserChanged(): boolean
  /** Call this when the submission has ended and can't be canceled any more. */
  dispose(): void
}

/**
 * Call this when a submission begins. A dialog that opens on the back key tells the user what would be canceled: `verb`
 * is its Chinese word for the submission, such as "发布".
 */
export function allowCancellation(page: Page, verb: string): Cancellation {
  const abortController = new AbortController()
  const { signal } = abortController
  const stopConfirming = confirmCancelOnBack(page, verb, abortController)

  const authorId = getUserId()
  /** A logout alone is no change: usually the same user logs in again, and the submission goes on. */
  const hasUserChanged = () => authorId !== undefined && getUserId() !== undefined && getUserId() !== authorId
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
      const cancellation = new Promise<never>((_, reject) => {
        signal.addEventListener('abort', () => setTimeout(reject, CANCEL_TIMEOUT_MS, canceledError))
      })
      return Promise.race([step(), cancellation])
    },
    hasUserChanged,
    dispose() {
      stopConfirming()
      stopWatchingUser()
    },
  }
}
