import { watch } from 'vue'
import { RequestError } from '@/apis/http'
import type { Page } from '@/navigation'
import { getUserId } from '@/store/session'
import { confirmCancelOnBack } from '../useCancelableTask'

/** After a submission was canceled, the running step has this long to fail by itself. Its error tells best what was sent. */
const CANCEL_TIMEOUT_MS = 300

/** Lets the steps of a submission be canceled, by the back key or because another user has logged in. */
export interface Cancellation {
  signal: AbortSignal
  /**
   * Runs one step of the submission. After a cancellation, no further step starts, and the running one fails like a request
   * whose response was lost.
   */
  runStep<V>(step: () => V | Promise<V>): Promise<V>
  /** Another user is logged in than the one who has submitted the content. */
  hasOtherUser(): boolean
  /** The submission has ended, so it can't be canceled any more. */
  dispose(): void
}

/** `verb` says in Chinese what is being done. */
export function startCancellation(page: Page, verb: string): Cancellation {
  const abortController = new AbortController()
  const { signal } = abortController
  const stopConfirming = confirmCancelOnBack(page, verb, abortController)

  const authorId = getUserId()
  const hasOtherUser = () => authorId !== undefined && getUserId() !== undefined && getUserId() !== authorId
  // The remaining steps must not run in the name of another user.
  const stopWatchingUser = watch(
    getUserId,
    () => {
      if (hasOtherUser()) abortController.abort()
    },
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
    hasOtherUser,
    dispose() {
      stopConfirming()
      stopWatchingUser()
    },
  }
}
