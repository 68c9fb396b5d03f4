import { watch } from 'vue'
import { createSilentError, RequestError } from '@/apis/http'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { Attempt } from '@/services/attempts'
import { isLoggedIn } from '@/store/session'
import { createCancellation } from './submission/cancellation'
import { deliverOnce } from './submission/deliverOnce'
import { isSameContent } from './submission/isSameContent'
import { fetchAttemptStatus, type LostResponseCheck } from './submission/lostResponseCheck'
import { createMessages } from './submission/messages'
import {
  createUnconfirmedAttemptStores,
  type SubmittedDraft,
  type UnconfirmedAttemptStore,
} from './submission/unconfirmedAttempts'
import { useAction, type Action, type ActionOptions } from './useAction'

/** `ActionOptions` explains `lockAfterSuccess` and `getLockKey`. */
export interface SubmissionOptions<Content, Result, Snapshot> extends Pick<
  ActionOptions<[Content]>,
  'lockAfterSuccess' | 'getLockKey'
> {
  /**
   * Sends the content. Two submissions with equal content count as the same, so the content has to include everything
   * that is sent. `signal` aborts when the user cancels: pass it on to uploads and to the request.
   */
  send(content: Content, signal: AbortSignal): Promise<Result>
  /**
   * Finds out whether the server received the content after the response was lost. For content that becomes a row in a
   * list, use `createNewRowCheck`. Without this option, the app can't find out and asks the user before it sends
   * anything again.
   */
  lostResponseCheck?: LostResponseCheck<Content, Snapshot>
  /**
   * Called once the server has the content. `response` is missing if it was lost and `lostResponseCheck` has found the
   * content. If this rejects, the user sees the message of the error.
   */
  onSuccess(content: Content, response?: Result): unknown
  /** Called after the server has rejected the content and the user has seen its message. */
  onRejected?(rejection: RequestError, content: Content): unknown
  /**
   * Set this if sending the content twice does no harm, because the server replaces the earlier content, as with a
   * profile, or rejects the second. The user is then never asked before another attempt.
   */
  isIdempotent?: boolean | (() => boolean)
  /**
   * Called if the user has changed the content after a lost response, and the earlier content turns out to have
   * arrived. Returns the part that still has to be sent, or `undefined` if there is none. Without this option, the user
   * is asked whether to send the new content as well.
   */
  getUnsentPart?(content: Content): Content | undefined
  /**
   * The draft from which the content comes. Unconfirmed content is then also stored on the phone, so it must not
   * include phone numbers or other private data.
   */
  draft?: SubmittedDraft<Content>
  /** The Chinese word for what the user does, for messages such as "提交失败". By default "提交" (submit). */
  verb?: string
}

/** Resolves with true if the server has the content, and otherwise with `undefined`. */
export type Submission<Content> = Action<SubmissionArguments<Content>, true> & {
  /**
   * Finds out whether an unconfirmed attempt has arrived. If so, the next submission counts as new, even with equal
   * content. With the option `draft`, this runs by itself whenever the page or the draft opens. Without that option,
   * call it before the user may submit the same content a second time on purpose.
   */
  checkUnconfirmed(): Promise<void>
}

/**
 * Lets a submission without content, such as a deletion, be called without arguments: `remove()`. The brackets keep
 * TypeScript from checking each member of a union separately.
 */
type SubmissionArguments<Content> = [void] extends [Content] ? [content?: Content] : [content: Content]

/**
 * Submits something that must reach the server exactly once, such as a comment or an order, even if a response gets
 * lost.
 *
 *     const publish = useSubmission({
 *       send: (text: string, signal) => postComment({ postId, content: text }, { signal }),
 *       lostResponseCheck: createNewRowCheck({ getRowsBefore, fetchRows, getKey, matches }),
 *       draft: { getKey: () => `comment:${postId}`, removeSent },
 *       onSuccess: () => toast('发布成功'),
 *     })
 *     await publish('你好')
 *
 * Normally, the callbacks run in this order:
 * 1. `lostResponseCheck.takeSnapshot`
 * 2. `send`
 * 3. `draft.removeSent`
 * 4. `onSuccess`
 *
 * If the server rejects the content, `onRejected` runs in place of steps 3 and 4.
 *
 * If the response is lost, `lostResponseCheck.wasReceived` runs after step 2. Unless it finds the content, the
 * submission ends there with a message to the user, and this attempt to send the content remains unconfirmed.
 *
 * The next submission then begins with `lostResponseCheck.wasReceived` for the unconfirmed attempt. If that had equal
 * content and has arrived, steps 1 and 2 are skipped. Otherwise, if it has arrived or may have arrived, the user is
 * asked whether to send the new content as well. With `isIdempotent`, the user is never asked, and only an attempt with
 * equal content is checked.
 *
 * If the user presses back before step 3, the app asks whether to cancel.
 */
export function useSubmission<Content = void, Result = unknown, Snapshot = undefined>(
  options: SubmissionOptions<Content, Result, Snapshot>,
): Submission<Content> {
  const { lostResponseCheck, draft, getLockKey, lockAfterSuccess, verb = '提交' } = options
  const page = usePage()
  const messages = createMessages(verb)
  const attemptStores = createUnconfirmedAttemptStores<Content, Snapshot>(draft, getLockKey)

  const action = useAction(
    async (content: Content) => {
      const attemptStore = attemptStores.getStoreFor(content)
      const cancellation = createCancellation(page, verb)
      /** Set while the server may have the content, so that a cancellation can say so. */
      let sentAttempt: Attempt<Content, Snapshot> | undefined
      function onAttemptChange(attempt?: Attempt<Content, Snapshot>) {
        sentAttempt = attempt
      }

      let response: Result | undefined
      try {
        // Asks the user if necessary, sends the content, and calls `onRejected` if the server rejects it.
        response = await deliverOnce(content, { options, verb, cancellation, attemptStore, onAttemptChange })
      } catch (error) {
        if (!cancellation.signal.aborted) throw error
        const message = recordCancellation(content, sentAttempt, attemptStore)
        // The message is meant for the user who has submitted the content, not for the one who is logged in now.
        throw cancellation.hasUserChanged() ? createSilentError(message) : new RequestError(message)
      } finally {
        cancellation.dispose()
      }
      await attemptStore.markReceived(content) // Also removes the content from the draft.
      await options.onSuccess(content, response)
      return true as const
    },
    { lockAfterSuccess, getLockKey },
  )

  /**
   * Stores the time of the cancellation if the content was already sent. Returns the message that tells the user
   * whether the content may have arrived.
   */
  function recordCancellation(
    content: Content,
    sentAttempt: Attempt<Content, Snapshot> | undefined,
    attemptStore: UnconfirmedAttemptStore<Content, Snapshot>,
  ): string {
    if (sentAttempt) {
      attemptStore.set({ ...sentAttempt, canceledAt: Date.now() })
      return messages.canceledAfterSending
    }
    // The content may also have arrived with the previous attempt, which was still being checked.
    const previousAttempt = attemptStore.get()
    const wasSentBefore = previousAttempt !== undefined && isSameContent(previousAttempt.content, content)
    return wasSentBefore ? messages.canceledAfterSending : messages.canceledBeforeSending
  }

  /** See `Submission`. */
  async function checkUnconfirmed() {
    // `watch` calls this during setup, when variables that `lostResponseCheck` uses may not be declared yet.
    await Promise.resolve()
    if (action.isRunning.value || !isLoggedIn()) return

    for (const attemptStore of attemptStores.getStoresToCheck()) {
      const attempt = attemptStore.get()
      if (!attempt) continue
      const status = await fetchAttemptStatus(lostResponseCheck, attempt).catch(() => 'unknown')
      // A submission that began meanwhile checks the attempt itself.
      const wasCheckedMeanwhile = action.isRunning.value || attemptStore.get()?.sentAt !== attempt.sentAt
      const isStillOpen = !page.view.isClosed && attemptStore.isFormOpen()
      if (status === 'received' && !wasCheckedMeanwhile && isStillOpen) {
        await attemptStore.markReceived(attempt.content)
        toast(messages.previousReceived)
      }
    }
  }
  if (draft) {
    watch(draft.getKey, checkUnconfirmed, { immediate: true })
    onReturn(checkUnconfirmed)
  }

  return Object.assign(action, { checkUnconfirmed }) as Submission<Content>
}
