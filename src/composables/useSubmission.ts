import { watch } from 'vue'
import { createSilentError, RequestError } from '@/apis/http'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isLoggedIn } from '@/store/session'
import { createCancellation } from './submission/cancellation'
import { deliverOnce, type SubmissionContext } from './submission/deliverOnce'
import { isSameContent } from './submission/isSameContent'
import { fetchAttemptStatus, type LostResponseCheck } from './submission/lostResponseCheck'
import { createMessages } from './submission/messages'
import { createUnconfirmedAttemptStores, type SourceDraft } from './submission/unconfirmedAttempts'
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
   * content. If this rejects, the user sees the message of the error, and can submit again. So let it reject only with
   * `isSafeToResend`.
   */
  onSuccess(content: Content, response?: Result): unknown
  /** Called after the server has rejected the content and the user has seen its message. */
  onRejected?(rejection: RequestError, content: Content): unknown
  /**
   * If true, the user is never asked before another attempt. Set this if sending the content twice does no harm,
   * because the server replaces the earlier content, as with a profile, or rejects the second.
   */
  isSafeToResend?: boolean | (() => boolean)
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
  draft?: SourceDraft<Content>
  /** The Chinese word for what the user does, for messages such as "提交失败". By default "提交" (submit). */
  verb?: string
}

/** The function that submits. Resolves with true if the server has the content, and otherwise with `undefined`. */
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
 * The next submission then begins with `lostResponseCheck.wasReceived` for the unconfirmed attempt:
 * - If the attempt hasn't arrived, the new content is sent.
 * - If it has arrived and had equal content, steps 1 and 2 are skipped.
 * - If it has arrived with other content, `getUnsentPart` returns what still has to be sent. Without that option, the
 *   user is asked whether to send the new content as well.
 * - If the result is still unknown, the user is asked, too.
 *
 * With `isSafeToResend`, the user is never asked, and other content is sent without a check.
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
      const context: SubmissionContext<Content, Result, Snapshot> = { options, verb, cancellation, attemptStore }
      let response: Result | undefined
      try {
        // Throws unless the server has the content, for example if the server or the user has rejected the submission.
        response = await deliverOnce(content, context)
      } catch (error) {
        if (!cancellation.signal.aborted) throw error
        const mayHaveArrived = recordCancellation(content, context)
        const message = mayHaveArrived ? messages.canceledAfterSending : messages.canceledBeforeSending
        // The message is meant for the user who has submitted the content, not for the one who is logged in now.
        throw cancellation.hasUserChanged() ? createSilentError(message) : new RequestError(message)
      } finally {
        cancellation.dispose()
      }
      attemptStore.markReceived(content) // Also removes the content from the draft.
      await options.onSuccess(content, response)
      return true as const
    },
    { lockAfterSuccess, getLockKey },
  )

  /** Stores the time of the cancellation if the content was already sent. Returns whether it may have arrived. */
  function recordCancellation(
    content: Content,
    { sentAttempt, attemptStore }: SubmissionContext<Content, Result, Snapshot>,
  ): boolean {
    if (sentAttempt) {
      attemptStore.set({ ...sentAttempt, canceledAt: Date.now() })
      return true
    }
    // The content may also have arrived with the previous attempt, which was still being checked.
    const previousAttempt = attemptStore.get()
    return previousAttempt !== undefined && isSameContent(previousAttempt.content, content)
  }

  /** See `Submission`. */
  async function checkUnconfirmed() {
    // `watch` calls this during setup, when variables that `lostResponseCheck` uses may not be declared yet.
    await Promise.resolve()
    if (action.isLocked.value || !isLoggedIn()) return

    for (const attemptStore of attemptStores.getStoresToCheck()) {
      const attempt = attemptStore.get()
      if (!attempt) continue
      const status = await fetchAttemptStatus(lostResponseCheck, attempt).catch(() => 'unknown')
      // A submission that has begun meanwhile checks the attempt itself.
      const hasNewSubmission = action.isLocked.value || attemptStore.get()?.sentAt !== attempt.sentAt
      const isStillOpen = !page.view.isClosed && attemptStore.isFormOpen()
      if (status === 'received' && !hasNewSubmission && isStillOpen) {
        attemptStore.markReceived(attempt.content)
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
