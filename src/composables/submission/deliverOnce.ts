import { isHandledByApp, isRejection, mayHaveSucceeded, RequestError, toastIfMessageUnreadable } from '@/apis/http'
import { feedback } from '@/platform/feedback'
import type { Attempt } from '@/services/attempts'
import type { SubmissionOptions } from '../useSubmission'
import type { Cancellation } from './cancellation'
import { isSameContent } from './isSameContent'
import { askToSendAnother, createMessages } from './messages'
import { fetchAttemptStatus, takeSnapshot } from './lostResponseCheck'
import type { UnconfirmedAttempt } from './unconfirmedAttempts'

/**
 * One call of a submission, from the user's tap until the result is known. `T` is the type of the content, `R` that of
 * the server's response, and `S` that of the snapshot: see `LostResponseCheck`.
 */
export interface Delivery<T, R, S> {
  options: Pick<
    SubmissionOptions<T, R, S>,
    'send' | 'lostResponseCheck' | 'isIdempotent' | 'getUnsentPart' | 'onRejected'
  >
  /** The Chinese word for the submission in messages to the user, such as "发布". */
  verb: string
  cancellation: Cancellation
  /** Holds the latest attempt whose result isn't known. At first this is one of an earlier delivery, if any. */
  unconfirmed: UnconfirmedAttempt<T, S>
  /** What this delivery has sent, unless that has certainly failed. */
  sentAttempt?: Attempt<T, S>
}

/**
 * Sends content to the server, but not if an earlier attempt has already delivered it:
 * 1. If the result of an earlier attempt isn't known, the server is asked for it.
 * 2. The server's records are remembered as a snapshot.
 * 3. The content is sent.
 * 4. If the response is lost, the server's records are compared with the snapshot.
 *
 * Resolves if the server has the content, with its response unless that was lost. Rejects if the server doesn't have
 * the content, or if that is unknown.
 */
export async function deliverOnce<T, R, S>(content: T, delivery: Delivery<T, R, S>): Promise<R | undefined> {
  const { options, verb, cancellation, unconfirmed } = delivery
  const previous = unconfirmed.get()
  if (!previous) return sendContent(content, delivery)

  feedback.toast = undefined // It may still show what became of the previous submission.
  const isRetry = isSameContent(previous.content, content)
  const isIdempotent = typeof options.isIdempotent === 'function' ? options.isIdempotent() : options.isIdempotent
  // The new content replaces the previous one on the server, so it doesn't matter whether that has arrived.
  if (isIdempotent && !isRetry) return sendContent(content, delivery, { previous })

  const previousStatus = await cancellation.runStep(() =>
    fetchAttemptStatus(options.lostResponseCheck, previous, { isRetry }),
  )
  if (previousStatus === 'received') {
    if (isRetry) return undefined
    if (options.getUnsentPart && unconfirmed.isDraftOpen()) {
      await unconfirmed.settleReceived(previous.content)
      const unsentPart = options.getUnsentPart(content)
      return unsentPart === undefined ? undefined : deliverOnce(unsentPart, delivery)
    }
  }
  if (previousStatus === 'notReceived' || isIdempotent) return sendContent(content, delivery, { previous })

  await cancellation.runStep(() => askToSendAnother(verb, previousStatus, cancellation.signal))
  // If the previous content may still arrive, a snapshot could not tell which of the two a new record belongs to.
  return sendContent(content, delivery, { previous, withoutSnapshot: previousStatus === 'unknown' })
}

/** Steps 2 to 4 of `deliverOnce`, with the same result. `previous` is the earlier attempt that is still unconfirmed. */
async function sendContent<T, R, S>(
  content: T,
  delivery: Delivery<T, R, S>,
  { previous, withoutSnapshot = false }: { previous?: Attempt<T, S>; withoutSnapshot?: boolean } = {},
): Promise<R | undefined> {
  const { options, cancellation, unconfirmed } = delivery
  const { runStep, signal } = cancellation
  const snapshot = withoutSnapshot ? undefined : await runStep(() => takeSnapshot(options.lostResponseCheck, content))
  const attempt: Attempt<T, S> = { content, snapshot, sentAt: Date.now() }
  try {
    return await runStep(() => {
      unconfirmed.set(attempt)
      delivery.sentAttempt = attempt
      return options.send(content, signal)
    })
  } catch (error) {
    if (mayHaveSucceeded(error)) {
      await assertReceived(attempt, error, delivery)
      return undefined
    }

    // This attempt has certainly failed, so only the previous one is still unconfirmed.
    delivery.sentAttempt = undefined
    if (previous) unconfirmed.set(previous)
    else unconfirmed.clear()

    if (!isRejection(error)) throw error
    if (await wasRejectedAsDuplicate(content, previous, delivery)) return undefined
    toastIfMessageUnreadable(error)
    await runStep(() => options.onRejected?.(error, content))
    throw error
  }
}

/** Step 4 of `deliverOnce`: rejects unless the server has received the attempt although its response was lost. */
async function assertReceived<T, R, S>(
  attempt: Attempt<T, S>,
  error: unknown,
  { options, verb, cancellation }: Delivery<T, R, S>,
) {
  if (isHandledByApp(error)) throw error // The app leads the user elsewhere. The next submission checks this attempt.
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, attempt))
  if (status !== 'received') throw new RequestError(createMessages(verb)[status])
}

/**
 * Whether the server has rejected the content only because it had received the same content with the previous attempt.
 */
async function wasRejectedAsDuplicate<T, R, S>(
  content: T,
  previous: Attempt<T, S> | undefined,
  { options, cancellation, unconfirmed }: Delivery<T, R, S>,
): Promise<boolean> {
  if (!previous || !isSameContent(previous.content, content)) return false
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, previous))
  if (status === 'received') feedback.toast = undefined // It shows the rejection, but for the user this is a success.
  if (status === 'notReceived') unconfirmed.clear()
  return status === 'received'
}
