import { watch } from 'vue'
import {
  createSilentError,
  isHandledByApp,
  isRejection,
  mayHaveSucceeded,
  RequestError,
  toastIfMessageEmpty,
} from '@/apis/http'
import { onReturn, usePage } from '@/navigation'
import { feedback, showDialog, toast } from '@/platform/feedback'
import { createAttemptStore, type Attempt, type AttemptStore } from '@/services/attempts'
import { isLoggedIn, userId } from '@/store/session'
import { withTimeout } from '@/utils/wait'
import { useAction, type Action, type ActionOptions } from './useAction'
import { confirmCancelOnBack } from './useCancelableTask'

export interface ReceiptCheck<T, S = undefined> {
  /**
   * Runs before the content is sent. Returns what `wasReceived` needs for a comparison, such as the newest id or a balance. If
   * this fails, the content is sent without a snapshot.
   */
  takeSnapshot?(content: T): S | undefined | Promise<S | undefined>
  /** Looks for the content in the server's records. Returns 'unknown' if they are inconclusive. An error counts as 'unknown'. */
  wasReceived(content: T, snapshot: S | undefined, sentAt?: number): Promise<boolean | 'unknown'>
}

/** `T`: the content, `R`: the server's response, `S`: the snapshot. */
export interface SubmissionOptions<T, R, S> extends Pick<ActionOptions<[T]>, 'lockAfterSuccess' | 'lockKey'> {
  /**
   * Sends the content. Two submissions with equal content count as the same, so the content has to include everything that
   * is sent. `signal` aborts when the user cancels: pass it on to uploads and to the request.
   */
  send(content: T, signal: AbortSignal): Promise<R>
  /**
   * Finds out whether the server received the content after the response was lost. For content that becomes a row in a list,
   * use `detectNewRow`. Without this option, the app can't find out and asks the user before it sends anything again.
   */
  receiptCheck?: ReceiptCheck<T, S>
  /** The server has the content. `response` is missing if the response was lost and `wasReceived` returned true. */
  onSuccess(content: T, response?: R): unknown
  /** The server has rejected the content, and the user has seen its message. */
  onRejected?(rejection: RequestError, content: T): unknown
  /**
   * The server keeps only one of its kind, as with a profile: it replaces the earlier one or rejects the second. So nothing
   * can arrive twice, and the user isn't asked.
   */
  isUnique?: boolean | (() => boolean)
  /**
   * The user has changed the content after its response was lost, and the earlier content turns out to have arrived. Returns
   * what still has to be sent, if anything. Without this option, the user is asked whether to send the new content as well.
   */
  getUnsentPart?(content: T): T | undefined
  /**
   * The draft that contains the content. Then an unconfirmed submission is stored on the phone as well, so the content must
   * not include phone numbers or other private data.
   */
  draft?: SubmittedDraft<T>
  /** What the user calls it, in Chinese. "提交" by default. */
  verb?: string
}

interface SubmittedDraft<T> {
  /** Such as `comment:12`. Returns `undefined` while no form is open. */
  getKey(): string | undefined
  /** Removes the content from the draft, now that the server has it. What the user has typed since has to stay. */
  removeSent(content: T): unknown
}

/** Resolves with true if the server has the content, and otherwise with `undefined`. */
export type Submission<T> = Action<[void] extends [T] ? [content?: T] : [content: T], true> & {
  /**
   * Finds out whether an unconfirmed submission has arrived. If so, the next one counts as new, even with equal content. With
   * `draft` this runs by itself whenever the page or the draft opens. Without, call it before the same content can be meant
   * a second time.
   */
  checkUnconfirmed(): Promise<void>
}

/** What one run of a submission works with. */
interface Run<T, S> {
  /** Holds the content from when it is sent until the server has confirmed or rejected it. */
  attempts: AttemptStore<T, S>
  /** Aborts when the user cancels. */
  signal: AbortSignal
}

const CHECK_TIMEOUT_MS = 10_000
/** Short, because the snapshot is needed only if the response gets lost. */
const SNAPSHOT_TIMEOUT_MS = 3000
/** After the user has cancelled, `send` has this long to fail by itself. Its error tells best whether anything was sent. */
const CANCEL_TIMEOUT_MS = 300
/** For so long after the user has cancelled, a slow server may still receive the content. */
const MAX_SERVER_DELAY_MS = 60_000
/** `wasReceived` usually looks at the first page of a list. After this time, newer rows may have moved the content off it. */
const MAX_FINDABLE_AGE_MS = 24 * 3600_000

/**
 * Submits something that must reach the server exactly once, such as a comment or an order, even if a response gets lost.
 *
 *     const publish = useSubmission({
 *       send: (text: string, signal) => postComment({ postId, content: text }, { signal }),
 *       receiptCheck: detectNewRow({ getRowsBefore, fetchRows, key, matches: (row, text) => isSameText(row.text, text) }),
 *       draft: { getKey: () => `comment:${postId}`, removeSent },
 *       onSuccess: () => toast('发布成功'),
 *     })
 *     await publish('你好')
 *
 * The callbacks run in this order:
 * 1. `wasReceived` for the previous submission, if that is still unconfirmed. If it had equal content and has arrived, steps 2
 *    to 4 are skipped. With `isUnique`, only a previous submission with equal content is checked.
 * 2. `takeSnapshot`
 * 3. `send`
 * 4. `wasReceived`, if the response was lost
 * 5. `draft.removeSent` and `onSuccess` if the server has the content, or `onRejected` if it has rejected it. If that remains
 *    unknown, neither runs: the user is told so, and the submission stays unconfirmed until the next one.
 *
 * The user is asked in two cases:
 * - between 1 and 2, whether to send the content although the previous submission has arrived or may have arrived
 * - on a back press before 5, whether to cancel
 */
export function useSubmission<T = void, R = unknown, S = undefined>(
  options: SubmissionOptions<T, R, S>,
): Submission<T> {
  const { draft, lockKey, lockAfterSuccess, verb = '提交' } = options
  const page = usePage()
  const messages = createMessages(verb)

  const action = useAction(
    async (content: T) => {
      const abortController = new AbortController()
      const { signal } = abortController
      const stopConfirming = confirmCancelOnBack(page, verb, abortController)
      const run: Run<T, S> = { attempts: getAttemptStore(content), signal }

      // The rest must not be sent in the name of another user.
      const authorId = userId()
      const hasOtherUser = () => authorId !== undefined && userId() !== undefined && userId() !== authorId
      const abortForOtherUser = () => {
        if (hasOtherUser()) abortController.abort()
      }
      const stopWatchingUser = watch(userId, abortForOtherUser, { flush: 'sync' })

      let response: R | undefined
      try {
        response = await submit(content, run)
      } catch (error) {
        if (!signal.aborted) throw error
        const sentAttempt = run.attempts.get()
        if (sentAttempt) run.attempts.set({ ...sentAttempt, canceledAt: Date.now() })
        const message = sentAttempt ? messages.canceledAfterSending : messages.canceledBeforeSending
        throw hasOtherUser() ? createSilentError(message) : new RequestError(message)
      } finally {
        stopConfirming()
        stopWatchingUser()
      }
      await removeReceived(content, run.attempts)
      await options.onSuccess(content, response)
      return true
    },
    { lockAfterSuccess, lockKey },
  )

  /** Steps 1 to 4. Resolves if the server has the content, and rejects if it hasn't or if that is unknown. */
  async function submit(content: T, run: Run<T, S>): Promise<R | undefined> {
    const previous = run.attempts.get()
    if (!previous) return sendContent(content, run)

    feedback.toast = undefined // It may still show what became of the previous submission.
    const isRetry = isSameContent(previous.content, content)
    const isUnique = typeof options.isUnique === 'function' ? options.isUnique() : options.isUnique
    if (isUnique && !isRetry) return sendContent(content, run, { previous })

    const hasArrived = await runStep(run.signal, () => checkReceived(previous, isRetry))
    if (hasArrived && isRetry) return undefined
    if (hasArrived && options.getUnsentPart) {
      const isDraftOpen = await removeReceived(previous.content, run.attempts)
      if (isDraftOpen) {
        const unsentPart = options.getUnsentPart(content)
        return unsentPart === undefined ? undefined : submit(unsentPart, run)
      }
    }
    if (hasArrived === false || isUnique) return sendContent(content, run, { previous })

    await runStep(run.signal, () => askToSendAnother(hasArrived, run.signal))
    // If the previous content may still arrive, a snapshot could not tell which of the two a new record belongs to.
    return sendContent(content, run, { previous, withoutSnapshot: !hasArrived })
  }

  /** Steps 2 to 4, with the same result as `submit`. */
  async function sendContent(
    content: T,
    run: Run<T, S>,
    { previous, withoutSnapshot = false }: { previous?: Attempt<T, S>; withoutSnapshot?: boolean } = {},
  ): Promise<R | undefined> {
    const snapshot = withoutSnapshot ? undefined : await runStep(run.signal, () => takeSnapshot(content))
    const attempt: Attempt<T, S> = { content, snapshot, sentAt: Date.now() }
    try {
      return await runStep(run.signal, () => {
        run.attempts.set(attempt)
        return options.send(content, run.signal)
      })
    } catch (error) {
      if (mayHaveSucceeded(error)) await handleLostResponse(error, attempt, run)
      else await handleFailure(error, content, previous, run)
      return undefined
    }
  }

  /** Resolves if the server has received the content all the same. */
  async function handleLostResponse(error: unknown, attempt: Attempt<T, S>, run: Run<T, S>) {
    if (isHandledByApp(error)) throw error // The app leads the user elsewhere. The next submission checks this one.
    const hasArrived = await runStep(run.signal, () => checkReceived(attempt))
    if (hasArrived) return
    throw new RequestError(hasArrived === false ? messages.notReceived : messages.unknown)
  }

  /** Resolves if the server has rejected the content only because it had received the same before. */
  async function handleFailure(error: unknown, content: T, previous: Attempt<T, S> | undefined, run: Run<T, S>) {
    // This attempt has certainly failed, so only the previous one is still unconfirmed.
    if (previous) run.attempts.set(previous)
    else run.attempts.clear()
    if (!isRejection(error)) throw error

    if (previous && isSameContent(previous.content, content)) {
      const hasArrived = await runStep(run.signal, () => checkReceived(previous))
      if (hasArrived) {
        feedback.toast = undefined // It shows the rejection, but for the user this is a success.
        return
      }
      if (hasArrived === false) run.attempts.clear()
    }
    toastIfMessageEmpty(error)
    await runStep(run.signal, () => options.onRejected?.(error, content))
    throw error
  }

  /** Asks `wasReceived`. Resolves with `undefined` if the answer isn't certain. */
  async function checkReceived(attempt: Attempt<T, S>, isRetry = true): Promise<boolean | undefined> {
    const { content, snapshot, sentAt, canceledAt = 0 } = attempt
    let hasArrived: boolean | 'unknown' | undefined
    try {
      const check = Promise.resolve(options.receiptCheck?.wasReceived(content, snapshot, sentAt))
      hasArrived = await withTimeout(check, CHECK_TIMEOUT_MS, new Error(messages.unknown))
    } catch (error) {
      if (isHandledByApp(error)) throw error
      return undefined
    }
    if (hasArrived === 'unknown') return undefined
    if (hasArrived) return true
    const mayStillArrive = Date.now() - canceledAt < MAX_SERVER_DELAY_MS
    const mayBeOverlooked = isRetry && Date.now() - sentAt > MAX_FINDABLE_AGE_MS
    return mayStillArrive || mayBeOverlooked ? undefined : hasArrived
  }

  async function takeSnapshot(content: T): Promise<S | undefined> {
    try {
      const snapshot = Promise.resolve(options.receiptCheck?.takeSnapshot?.(content))
      return await withTimeout(snapshot, SNAPSHOT_TIMEOUT_MS, new Error(messages.unknown))
    } catch {
      return undefined
    }
  }

  /** Rejects unless the user confirms. */
  async function askToSendAnother(hasPreviousArrived: boolean | undefined, signal: AbortSignal) {
    const explanation = hasPreviousArrived ? messages.previousReceived : messages.previousMaybeReceived
    const { confirmed } = await showDialog({
      title: '温馨提示',
      text: `${explanation}。要再${verb}一次吗？`,
      confirmText: `再次${verb}`,
      showCancel: true,
      dismissWhen: new Promise((resolve) => signal.addEventListener('abort', resolve)),
    })
    if (!confirmed) throw createSilentError()
  }

  /**
   * Removes content that has arrived from its draft. If that draft isn't open any more, nothing happens and the result is
   * false: `checkUnconfirmed` removes the content when the draft opens again.
   */
  async function removeReceived(content: T, attempts: AttemptStore<T, S>): Promise<boolean> {
    if (draft?.getKey() !== attempts.key) return false
    attempts.clear()
    await draft?.removeSent(content)
    return true
  }

  /** Unconfirmed submissions without a draft, by their `lockKey`. They are forgotten when the page closes. */
  const attemptsWithoutDraft = new Map<unknown, Attempt<T, S>>()
  const createPageAttemptStore = (key: unknown): AttemptStore<T, S> => ({
    get: () => attemptsWithoutDraft.get(key),
    set: (attempt) => void attemptsWithoutDraft.set(key, attempt),
    clear: () => void attemptsWithoutDraft.delete(key),
  })
  function getAttemptStore(content: T): AttemptStore<T, S> {
    const draftKey = draft?.getKey()
    return draftKey === undefined ? createPageAttemptStore(lockKey?.(content)) : createAttemptStore(draftKey)
  }
  function getAllAttemptStores(): Array<AttemptStore<T, S>> {
    const draftKey = draft?.getKey()
    if (draftKey !== undefined) return [createAttemptStore(draftKey)]
    return [...attemptsWithoutDraft.keys()].map(createPageAttemptStore)
  }

  async function checkUnconfirmed() {
    await null // During setup, variables that `wasReceived` uses may not be declared yet.
    if (action.isRunning.value || !isLoggedIn()) return
    for (const attempts of getAllAttemptStores()) {
      const attempt = attempts.get()
      if (!attempt) continue
      const hasArrived = await checkReceived(attempt).catch(() => undefined)
      const hasChanged = attempts.get()?.sentAt !== attempt.sentAt
      if (!hasArrived || hasChanged || page.view.isClosed) continue
      const isDraftOpen = await removeReceived(attempt.content, attempts)
      if (isDraftOpen) toast(messages.previousReceived)
    }
  }
  if (draft) {
    watch(draft.getKey, checkUnconfirmed, { immediate: true })
    onReturn(checkUnconfirmed)
  }

  return Object.assign(action, { checkUnconfirmed }) as unknown as Submission<T>
}

export const isSameContent = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/**
 * Runs one step of a submission. After the user has cancelled, no further step starts, and the running one fails like a
 * request whose response was lost.
 */
async function runStep<V>(signal: AbortSignal, step: () => V | Promise<V>): Promise<V> {
  const canceledError = new RequestError('', 'responseLost')
  if (signal.aborted) throw canceledError
  const cancellation = new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => setTimeout(reject, CANCEL_TIMEOUT_MS, canceledError))
  })
  return Promise.race([step(), cancellation])
}

const createMessages = (verb: string) => ({
  notReceived: `网络异常，还没有${verb}成功，请再试一次`,
  unknown: `网络异常，暂时不知道是否${verb}成功，请稍后再试`,
  canceledBeforeSending: `已停止，还没有${verb}`,
  canceledAfterSending: `已停止等待，暂时还没有${verb}成功，请稍后再看看`,
  previousReceived: `上一次已经${verb}成功`,
  previousMaybeReceived: `上一次可能已经${verb}成功，请先查看一下`,
})
