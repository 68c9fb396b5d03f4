import { watch } from 'vue'
import { createSilentError, RequestError } from '@/apis/http'
import { onReturn, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isLoggedIn } from '@/store/session'
import { allowCancellation } from './submission/cancellation'
import { deliverOnce, type Delivery } from './submission/deliverOnce'
import { isSameContent } from './submission/isSameContent'
import { createMessages } from './submission/messages'
import { fetchAttemptStatus, type LostResponseCheck } from './submission/lostResponseCheck'
import { createUnconfirmedAttempts } from './submission/unconfirmedAttempts'
import { useAction, type Action, type ActionOptions } from './useAction'

/** `T`: the content, `R`: the server's response, `S`: the snapshot of `lostResponseCheck`. */
export interface SubmissionOptions<T, R, S> extends Pick<ActionOptions<[T]>, 'lockAfterSuccess' | 'getLockKey'> {
  /**
   * Sends the content. Two submissions with equal content count as the same, so the content has to include everything
   * that is sent. `signal` aborts when the user cancels: pass it on to uploads and to the request.
   */
  send(content: T, signal: AbortSignal): Promise<R>
  /**
   * Finds out whether the server received the content after the response was lost. For content that becomes a row in a
   * list, use `createNewRowCheck`. Without this option, the app can't find out and asks the user before it sends anything
   * again.
   */
  lostResponseCheck?: LostResponseCheck<T, S>
  /** The server has the content. `response` is missing if it was lost, and `lostResponseCheck` has found the content. */
  onSuccess(content: T, response?: R): unknown
  /** The server has rejected the content, and the user has seen its message. */
  onRejected?(rejection: RequestError, content: T): unknown
  /**
   * Sending it twice has the same effect as sending it once: the server replaces the earlier content, as with a profile, or
   * rejects the second. So the user is never asked before another attempt.
   */
  isIdempotent?: boolean | (() => boolean)
  /**
   * The user has changed the content after its response was lost, and the earlier content turns out to have arrived.
   * Returns what still has to be sent, if anything. Without this option, the user is asked whether to send the new
   * content as well.
   */
  getUnsentPart?(content: T): T | undefined
  /**
   * The draft that contains the content. Then an unconfirmed submission is stored on the phone as well, so the content
   * must not include phone numbers or other private data.
   */
  draft?: SubmittedDraft<T>
  /** The Chinese word for the submission in messages to the user. "提交" by default. */
  verb?: string
}

export interface SubmittedDraft<T> {
  /** Such as `comment:12`. Returns `undefined` while no form is open. */
  getKey(): string | undefined
  /** Removes the content from the draft, now that the server has it. What the user has typed since has to stay. */
  removeSent(content: T): unknown
}

/** Resolves with true if the server has the content, and otherwise with `undefined`. */
export type Submission<T> = Action<SubmissionArguments<T>, true> & {
  /**
   * Finds out whether an unconfirmed submission has arrived. If so, the next one counts as new, even with equal
   * content. With `draft` this runs by itself whenever the page or the draft opens. Without, call it before the same
   * content can be meant a second time.
   */
  checkUnconfirmed(): Promise<void>
}

/** A submission without content, such as a deletion, is called without arguments. */
type SubmissionArguments<T> = [void] extends [T] ? [content?: T] : [content: T]

/**
 * Submits something that must reach the server exactly once, such as a comment or an order, even if a response gets
 * lost.
 *
 *     const publish = useSubmission({
 *       send: (text: string, signal) => postComment({ postId, content: text }, { signal }),
 *       lostResponseCheck: createNewRowCheck({ getRowsBefore, fetchRows, getKey, matches: (row, text) => isSameText(row.text, text) }),
 *       draft: { getKey: () => `comment:${postId}`, removeSent },
 *       onSuccess: () => toast('发布成功'),
 *     })
 *     await publish('你好')
 *
 * The callbacks run in this order:
 * 1. `wasReceived` for the previous submission, if that is still unconfirmed. If it had equal content and has arrived,
 *    steps 2 to 4 are skipped. With `isIdempotent`, only a previous submission with equal content is checked.
 * 2. `takeSnapshot`
 * 3. `send`
 * 4. `wasReceived`, if the response was lost
 * 5. `draft.removeSent` and `onSuccess` if the server has the content, or `onRejected` if it has rejected it. If that
 *    remains unknown, neither runs: the user is told so, and the submission stays unconfirmed until the next one.
 *
 * The user is asked in two cases:
 * - between 1 and 2, whether to send the content although the previous submission has arrived or may have arrived
 * - on a back press before 5, whether to cancel
 */
export function useSubmission<T = void, R = unknown, S = undefined>(
  options: SubmissionOptions<T, R, S>,
): Submission<T> {
  const { lostResponseCheck, draft, getLockKey, lockAfterSuccess, verb = '提交' } = options
  const page = usePage()
  const messages = createMessages(verb)
  const unconfirmedAttempts = createUnconfirmedAttempts<T, S>(draft, getLockKey)

  const action = useAction(
    async (content: T) => {
      const unconfirmed = unconfirmedAttempts.getFor(content)
      const cancellation = allowCancellation(page, verb)
      const delivery: Delivery<T, R, S> = { options, verb, cancellation, unconfirmed }
      let response: R | undefined
      try {
        response = await deliverOnce(content, delivery)
      } catch (error) {
        throw cancellation.signal.aborted ? recordCancellation(content, delivery) : error
      } finally {
        cancellation.dispose()
      }
      await unconfirmed.settleReceived(content)
      await options.onSuccess(content, response)
      return true as const
    },
    { lockAfterSuccess, getLockKey },
  )

  /** Notes when the user has canceled. Returns the error that tells the user whether the content may have arrived. */
  function recordCancellation(content: T, { unconfirmed, sentAttempt, cancellation }: Delivery<T, R, S>): RequestError {
    if (sentAttempt) unconfirmed.set({ ...sentAttempt, canceledAt: Date.now() })
    // The content may also have arrived with the previous attempt, which was still being checked.
    const previous = unconfirmed.get()
    const isRetry = previous !== undefined && isSameContent(previous.content, content)
    const mayHaveArrived = sentAttempt !== undefined || isRetry
    const message = mayHaveArrived ? messages.canceledAfterSending : messages.canceledBeforeSending
    // The message is meant for the user who has submitted the content, not for the one who is logged in now.
    return cancellation.hasUserChanged() ? createSilentError(message) : new RequestError(message)
  }

  async function checkUnconfirmed() {
    await null // During setup, variables that `lostResponseCheck` uses may not be declared yet.
    if (action.isRunning.value || !isLoggedIn()) return
    for (const unconfirmed of unconfirmedAttempts.getAll()) {
      const attempt = unconfirmed.get()
      if (!attempt) continue
      const status = await fetchAttemptStatus(lostResponseCheck, attempt).catch(() => 'unknown')
      const hasChanged = unconfirmed.get()?.sentAt !== attempt.sentAt
      const isStillOpen = !page.view.isClosed && unconfirmed.isDraftOpen()
      if (status !== 'received' || hasChanged || !isStillOpen) continue
      await unconfirmed.settleReceived(attempt.content)
      toast(messages.previousReceived)
    }
  }
  if (draft) {
    watch(draft.getKey, checkUnconfirmed, { immediate: true })
    onReturn(checkUnconfirmed)
  }

  return Object.assign(action, { checkUnconfirmed }) as Submission<T>
}
