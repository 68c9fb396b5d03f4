import { isHandledByApp } from '@/apis/http'
import type { Attempt } from '@/services/attempts'
import { withTimeout } from '@/utils/wait'

/**
 * Finds out whether the server received content although its response was lost. `T`: the content, `S`: the snapshot.
 */
export interface LostResponseCheck<T, S = undefined> {
  /**
   * Runs before the content is sent. Returns what `wasReceived` needs for a comparison, such as the newest id or a
   * balance. If this fails, the content is sent without a snapshot.
   */
  takeSnapshot?(content: T): S | undefined | Promise<S | undefined>
  /**
   * Looks for the content in the server's records. Returns 'unknown' if they are inconclusive. An error counts as
   * 'unknown'.
   */
  wasReceived(content: T, snapshot: S | undefined, sentAt?: number): Promise<boolean | 'unknown'>
}

/** What the app knows about content that it has sent. */
export type AttemptStatus = 'received' | 'notReceived' | 'unknown'

const CHECK_TIMEOUT_MS = 10_000
/** Short, because the snapshot is needed only if the response gets lost. */
const SNAPSHOT_TIMEOUT_MS = 3000
/** For so long after the user has canceled, a slow server may still receive the content. */
const MAX_SERVER_DELAY_MS = 60_000
/**
 * `wasReceived` usually looks at the first page of a list. After this time, newer rows may have moved the content off
 * it.
 */
const MAX_FINDABLE_AGE_MS = 24 * 3600_000

/**
 * Asks the server whether it has received an earlier attempt. With `isRetry`, the same content is sent again after a
 * 'notReceived'. If that were wrong, the content would arrive twice, so an old attempt counts as 'unknown'.
 */
export async function fetchAttemptStatus<T, S>(
  lostResponseCheck: LostResponseCheck<T, S> | undefined,
  attempt: Attempt<T, S>,
  { isRetry = true } = {},
): Promise<AttemptStatus> {
  if (attempt.isReceived) return 'received'
  const status = await searchServer(lostResponseCheck, attempt)
  if (status !== 'notReceived') return status

  const { sentAt, canceledAt } = attempt
  const mayStillArrive = canceledAt !== undefined && Date.now() - canceledAt < MAX_SERVER_DELAY_MS
  const mayBeOverlooked = isRetry && Date.now() - sentAt > MAX_FINDABLE_AGE_MS
  return mayStillArrive || mayBeOverlooked ? 'unknown' : 'notReceived'
}

/** Runs `wasReceived`. Errors that the app as a whole reacts to are thrown, since it may be opening another page. */
async function searchServer<T, S>(
  lostResponseCheck: LostResponseCheck<T, S> | undefined,
  { content, snapshot, sentAt }: Attempt<T, S>,
): Promise<AttemptStatus> {
  if (!lostResponseCheck) return 'unknown'
  try {
    const search = lostResponseCheck.wasReceived(content, snapshot, sentAt)
    const wasReceived = await withTimeout(search, CHECK_TIMEOUT_MS, new Error('wasReceived takes too long'))
    if (wasReceived === 'unknown') return 'unknown'
    return wasReceived ? 'received' : 'notReceived'
  } catch (error) {
    if (isHandledByApp(error)) throw error
    return 'unknown'
  }
}

/** Resolves with `undefined` if there is no snapshot to take, or if taking it fails or lasts too long. */
export async function takeSnapshot<T, S>(
  lostResponseCheck: LostResponseCheck<T, S> | undefined,
  content: T,
): Promise<S | undefined> {
  try {
    const snapshot = Promise.resolve(lostResponseCheck?.takeSnapshot?.(content))
    return await withTimeout(snapshot, SNAPSHOT_TIMEOUT_MS, new Error('takeSnapshot takes too long'))
  } catch {
    return undefined
  }
}
