import {
  createSilentError,
  isHandledByApp,
  isRejection,
  mayHaveSucceeded,
  RequestError,
  toastIfNotShownYet,
} from '@/apis/http'
import { feedback } from '@/platform/feedback'
import type { Attempt } from '@/services/attempts'
import type { SubmissionOptions } from '../useSubmission'
import type { Cancellation } from './cancellation'
import { isSameContent } from './isSameContent'
import { fetchAttemptStatus, tryToTakeSnapshot } from './lostResponseCheck'
import { askToSendAnother, createMessages } from './messages'
import type { UnconfirmedAttemptStore } from './unconfirmedAttempts'

/** What the functions below need to know about one submission, from the user's tap until the result is known. */
export interface SubmissionContext<Content, Result, Snapshot> {
  /** `SubmissionOptions` explains them. */
  options: Pick<
    SubmissionOptions<Content, Result, Snapshot>,
    'send' | 'lostResponseCheck' | 'isSafeToResend' | 'getUnsentPart' | 'onRejected'
  >
  /** The Chinese word for the submission in messages to the user, such as "发布" (publish). */
  verb: string
  cancellation: Cancellation
  /** At first, this holds the attempt of an earlier submission whose result isn't known, if there is one. */
  attemptStore: UnconfirmedAttemptStore<Content, Snapshot>
  /** `deliverOnce` sets this when it sends the content, and removes it if that has certainly failed. */
  sentAttempt?: Attempt<Content, Snapshot>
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
export async function deliverOnce<Content, Result, Snapshot>(
  content: Content,
  context: SubmissionContext<Content, Result, Snapshot>,
): Promise<Result | undefined> {
  const previousAttempt = context.attemptStore.get()
  if (!previousAttempt) return sendContent(content, context)

  feedback.toast = undefined // It may still show the result of the previous submission.
  return isSameContent(previousAttempt.content, content)
    ? resendContent(content, previousAttempt, context)
    : sendOtherContent(content, previousAttempt, context)
}

/** Delivers content that the user submits again, because the app couldn't tell whether it had arrived. */
async function resendContent<Content, Result, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot>,
  context: SubmissionContext<Content, Result, Snapshot>,
): Promise<Result | undefined> {
  const { options, cancellation } = context
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, previousAttempt))
  if (status === 'received') return undefined
  if (status === 'notReceived' || canBeSentTwice(options)) return sendContent(content, context, { previousAttempt })
  return sendIfUserConfirms(content, previousAttempt, status, context)
}

/** Delivers new content, although it isn't known whether the previous one has arrived. */
async function sendOtherContent<Content, Result, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot>,
  context: SubmissionContext<Content, Result, Snapshot>,
): Promise<Result | undefined> {
  const { options, cancellation, attemptStore } = context
  // The new content replaces the previous one on the server, so it doesn't matter whether that has arrived.
  if (canBeSentTwice(options)) return sendContent(content, context, { previousAttempt })

  const status = await cancellation.runStep(() =>
    // Only the new content will be sent, so the previous one can't become a duplicate.
    fetchAttemptStatus(options.lostResponseCheck, previousAttempt, { willResend: false }),
  )
  if (status === 'notReceived') return sendContent(content, context, { previousAttempt })
  if (status === 'received' && options.getUnsentPart && attemptStore.isFormOpen()) {
    // The previous content has arrived, and the user has since changed it in the same form. So only the part that the
    // server doesn't have yet is sent, as a new submission without a previous attempt.
    attemptStore.markReceived(previousAttempt.content)
    const unsentPart = options.getUnsentPart(content)
    if (unsentPart === undefined) return undefined
    return sendContent(unsentPart, context)
  }
  return sendIfUserConfirms(content, previousAttempt, status, context)
}

async function sendIfUserConfirms<Content, Result, Snapshot>(
  content: Content,
  previousAttempt: Attempt<Content, Snapshot>,
  previousStatus: 'received' | 'unknown',
  context: SubmissionContext<Content, Result, Snapshot>,
): Promise<Result | undefined> {
  const { verb, cancellation } = context
  const isConfirmed = await cancellation.runStep(() => askToSendAnother(verb, previousStatus, cancellation.signal))
  if (!isConfirmed) throw createSilentError()
  // If the previous content may still arrive, a snapshot could not tell which of the two a new record belongs to.
  return sendContent(content, context, { previousAttempt, shouldTakeSnapshot: previousStatus === 'received' })
}

function canBeSentTwice({ isSafeToResend = false }: { isSafeToResend?: boolean | (() => boolean) }): boolean {
  return typeof isSafeToResend === 'function' ? isSafeToResend() : isSafeToResend
}

interface SendOptions<Content, Snapshot> {
  /** Stored again if the new attempt certainly fails, because the result of this one may still be unknown. */
  previousAttempt?: Attempt<Content, Snapshot>
  /**
   * Whether to take a snapshot. False if the previous attempt may still create a record, which would look like one of
   * the new attempt.
   */
  shouldTakeSnapshot?: boolean
}

/** Sends the content: steps 2 to 4 of `deliverOnce`, with the same result. */
async function sendContent<Content, Result, Snapshot>(
  content: Content,
  context: SubmissionContext<Content, Result, Snapshot>,
  { previousAttempt, shouldTakeSnapshot = true }: SendOptions<Content, Snapshot> = {},
): Promise<Result | undefined> {
  const { options, cancellation, attemptStore } = context
  const snapshot = shouldTakeSnapshot
    ? await cancellation.runStep(() => tryToTakeSnapshot(options.lostResponseCheck, content))
    : undefined
  const attempt: Attempt<Content, Snapshot> = { content, snapshot, sentAt: Date.now() }
  try {
    return await cancellation.runStep(() => {
      // After a cancellation, `runStep` skips this function. So an attempt is only stored if it is really sent.
      attemptStore.set(attempt)
      context.sentAttempt = attempt
      return options.send(content, cancellation.signal)
    })
  } catch (error) {
    if (mayHaveSucceeded(error)) {
      await throwUnlessReceived(attempt, error, context)
      return undefined
    }
    // This attempt has certainly failed, but the result of the previous one may still be unknown.
    context.sentAttempt = undefined
    if (previousAttempt) attemptStore.set(previousAttempt)
    else attemptStore.clear()

    if (!isRejection(error)) throw error
    await throwUnlessDuplicate(error, content, previousAttempt, context)
    return undefined
  }
}

/**
 * Throws unless the server has received the attempt although its response was lost: step 4 of `deliverOnce`. The
 * attempt stays in `attemptStore`, so that the next submission knows about it.
 */
async function throwUnlessReceived<Content, Result, Snapshot>(
  attempt: Attempt<Content, Snapshot>,
  error: unknown,
  { options, verb, cancellation }: SubmissionContext<Content, Result, Snapshot>,
) {
  // The app already shows its maintenance page, so asking the server now is pointless.
  if (isHandledByApp(error)) throw error
  const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, attempt))
  if (status === 'received') return
  const messages = createMessages(verb)
  throw new RequestError(status === 'notReceived' ? messages.notReceived : messages.unknown)
}

/**
 * Returns if the server has rejected the content only because it already has it from the previous attempt: for the user
 * this is a success. In all other cases, calls `onRejected`, and throws the rejection.
 */
async function throwUnlessDuplicate<Content, Result, Snapshot>(
  rejection: RequestError,
  content: Content,
  previousAttempt: Attempt<Content, Snapshot> | undefined,
  { options, cancellation, attemptStore }: SubmissionContext<Content, Result, Snapshot>,
) {
  if (previousAttempt && isSameContent(previousAttempt.content, content)) {
    const status = await cancellation.runStep(() => fetchAttemptStatus(options.lostResponseCheck, previousAttempt))
    if (status === 'received') {
      feedback.toast = undefined // It shows the rejection.
      return
    }
    if (status === 'notReceived') attemptStore.clear()
  }
  toastIfNotShownYet(rejection) // The user may have seen the server's message already.
  await cancellation.runStep(() => options.onRejected?.(rejection, content))
  throw rejection
}
