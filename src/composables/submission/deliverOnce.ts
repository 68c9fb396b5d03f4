import { isHandledByApp, isRejection, mayHaveSucceeded, RequestError, toastIfMessageUnreadable } from '@/apis/http'
import { feedback } from '@/platform/feedback'
import type { Attempt } from '@/services/attempts'
import type { SubmissionOptions } from '../useSubmission'
import type { Cancellation } from './cancellation'
import { isSameContent } from './isSameContent'
import { fetchAttemptStatus, takeSnapshot } from './lostResponseCheck'
import { askToSendAnother, createMessages } from './messages'
import type { UnconfirmedAttemptStore } from './unconfirmedAttempts'

/** What the functions below need to know about one submission, from the user's tap until the result is known. */
interface Delivery<Content, Response, Snapshot> {
  /** `SubmissionOptions` explains them. */
  options: Pick<
    SubmissionOptions<Content, Response, Snapshot>,
    'send' | 'lostResponseCheck' | 'isIdempotent' | 'getUnsentPart' | 'onRejected'
  >
  /** The Chinese word for the submission in messages to the user, such as "发布" (publish). */
  verb: string
  cancellation: Cancellation
  /** At first, this holds the attempt of an earlier submission whose result isn't known, if there is one. */
  attemptStore: UnconfirmedAttemptStore<Content, Snapshot>
  /** Called when content is sent, and again without an attempt if that has certainly failed. */
  onAttemptChange(attempt?: Attempt<Content, Snapshot>): void
}

/**
 * Sends content to the server, but not if an earlier attempt has already delivered it:
 * 1. If the result of an earlier attempt isn't known, the server is asked for it.
 * 2. The server's records are remembered as a snapshot.
 * 3. The content is sent.
 * 4. If the response is lost, the server's records are compared with the snapshot.
 *
 * Resolves if the server has the content, with its response unless that was lost. The caller then removes the attempt
 * from `attemptStore`. Rejects if the server doesn't have the content, or if that is unknown.
 */
export async function deliverOnce<Content, Response, Snapshot>(
  content: Content,
  delivery: Delivery<Content, Response, Snapshot>,
): Promise<Response | undefined> {
  const previousAttempt = delivery.attemptStore.get()
  if (!previousAttempt) return sendContent(content, delivery)

  feedback.toast = undefined // It may still show the result of the previous submission.
  return isSameContent(previousAttempt.content, content)
    ? resendContent(content, previousAttempt, delivery)
    : sendOtherContent(content, previousAttempt, delivery)
}

/** The user submits the same content again, because the app couldn't tell whether it had arrived. */
async function resendContent<Content, Response, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot>,
  delivery: Delivery<Content, Response, Snapshot>,
): Promise<Response | undefined> {
  const { options, cancellation } = delivery
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, previousAttempt))
  if (status === 'received') return undefined
  if (status === 'notReceived' || isIdempotent(options)) return sendContent(content, delivery, { previousAttempt })
  return sendIfUserConfirms(content, previousAttempt, status, delivery)
}

/** The user submits something else, although it isn't known whether the previous content has arrived. */
async function sendOtherContent<Content, Response, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot>,
  delivery: Delivery<Content, Response, Snapshot>,
): Promise<Response | undefined> {
  const { options, cancellation, attemptStore } = delivery
  // The new content replaces the previous one on the server, so it doesn't matter whether that has arrived.
  if (isIdempotent(options)) return sendContent(content, delivery, { previousAttempt })

  const status = await cancellation.runStep(() =>
    // `willResend` is about the previous content, which isn't sent again.
    fetchAttemptStatus(options.lostResponseCheck, previousAttempt, { willResend: false }),
  )
  if (status === 'notReceived') return sendContent(content, delivery, { previousAttempt })
  if (status === 'received' && options.getUnsentPart && attemptStore.isFormOpen()) {
    // The previous content has arrived, and the user has since changed it in the same form. So only the part that the
    // server doesn't have yet is sent, as a new submission without a previous attempt.
    await attemptStore.markReceived(previousAttempt.content)
    const unsentPart = options.getUnsentPart(content)
    if (unsentPart === undefined) return undefined
    return sendContent(unsentPart, delivery)
  }
  return sendIfUserConfirms(content, previousAttempt, status, delivery)
}

async function sendIfUserConfirms<Content, Response, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot>,
  previousStatus: 'received' | 'unknown',
  delivery: Delivery<Content, Response, Snapshot>,
): Promise<Response | undefined> {
  const { verb, cancellation } = delivery
  // Rejects if the user decides not to send the content.
  await cancellation.runStep(() => askToSendAnother(verb, previousStatus, cancellation.signal))
  // If the previous content may still arrive, a snapshot could not tell which of the two a new record belongs to.
  return sendContent(content, delivery, { previousAttempt, usesSnapshot: previousStatus === 'received' })
}

/** Whether sending the content twice does no harm. */
const isIdempotent = ({ isIdempotent: option }: { isIdempotent?: boolean | (() => boolean) }) =>
  typeof option === 'function' ? option() : option

interface SendOptions<Content, Snapshot> {
  /** Stored again if the new attempt certainly fails, because the result of this one may still be unknown. */
  previousAttempt?: Attempt<Content, Snapshot>
  /** False if the previous attempt may still create a record, which would look like one of the new attempt. */
  usesSnapshot?: boolean
}

/** Steps 2 to 4 of `deliverOnce`, with the same result. */
async function sendContent<Content, Response, Snapshot>(
  content: Content,
  delivery: Delivery<Content, Response, Snapshot>,
  { previousAttempt, usesSnapshot = true }: SendOptions<Content, Snapshot> = {},
): Promise<Response | undefined> {
  const { options, cancellation, attemptStore, onAttemptChange } = delivery
  const snapshot = usesSnapshot
    ? await cancellation.runStep(() => takeSnapshot(options.lostResponseCheck, content))
    : undefined
  const attempt: Attempt<Content, Snapshot> = { content, snapshot, sentAt: Date.now() }
  try {
    return await cancellation.runStep(() => {
      // After a cancellation, `runStep` skips this function. So an attempt is only stored if it is really sent.
      attemptStore.set(attempt)
      onAttemptChange(attempt)
      return options.send(content, cancellation.signal)
    })
  } catch (error) {
    if (mayHaveSucceeded(error)) {
      await confirmReceived(attempt, error, delivery)
      return undefined
    }

    // This attempt has certainly failed.
    onAttemptChange(undefined)
    if (previousAttempt) attemptStore.set(previousAttempt)
    else attemptStore.clear()

    if (!isRejection(error)) throw error
    const isDuplicate = await wasRejectedAsDuplicate(content, previousAttempt, delivery)
    if (isDuplicate) {
      feedback.toast = undefined // It shows the rejection, but for the user this is a success.
      return undefined
    }
    toastIfMessageUnreadable(error) // Otherwise the user has already seen the server's message.
    await cancellation.runStep(() => options.onRejected?.(error, content))
    throw error
  }
}

/**
 * After a rejection: whether the previous attempt had the same content and has arrived in the meantime, so that the
 * server has rejected the new one as a duplicate. Forgets the previous attempt if it hasn't arrived.
 */
async function wasRejectedAsDuplicate<Content, Response, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot> | undefined,
  { options, cancellation, attemptStore }: Delivery<Content, Response, Snapshot>,
): Promise<boolean> {
  if (!previousAttempt || !isSameContent(previousAttempt.content, content)) return false
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, previousAttempt))
  if (status === 'notReceived') attemptStore.clear()
  return status === 'received'
}

/**
 * Step 4 of `deliverOnce`: rejects unless the server has received the attempt although its response was lost. The
 * attempt stays in `attemptStore`, so that the next submission knows about it.
 */
async function confirmReceived<Content, Response, Snapshot>(
  attempt: Attempt<Content, Snapshot>,
  error: unknown,
  { options, verb, cancellation }: Delivery<Content, Response, Snapshot>,
) {
  // The app already shows its maintenance page, so asking the server now is pointless.
  if (isHandledByApp(error)) throw error
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, attempt))
  if (status !== 'received') throw new RequestError(createMessages(verb)[status])
}
