import { isHandledByApp } from '@/apis/http'
import type { Attempt } from '@/services/attempts'
import { withTimeout } from '@/utils/wait'

/** Finds out whether the server has received content although its response was lost. */
export interface LostResponseCheck<Content, Snapshot = undefined> {
  /**
   * Runs before the content is sent. Returns what `wasReceived` needs for a comparison, such as the newest id or a
   * balance. If this fails, the content is sent without a snapshot.
   */
  takeSnapshot?(content: Content): Snapshot | undefined | Promise<Snapshot | undefined>
  /**
   * Looks for the content in the server's records. Returns 'unknown' if they are inconclusive. An error counts as
   * 'unknown'. `sentAt` is in ms.
   */
  wasReceived(content: Content, snapshot: Snapshot | undefined, sentAt: number): Promise<boolean | 'unknown'>
}

/** What the app knows about content that it has sent. */
export type AttemptStatus = 'received' | 'notReceived' | 'unknown'

const CHECK_TIMEOUT_MS = 10_000

/** Short, because the snapshot is needed only if the response gets lost. */
const SNAPSHOT_TIMEOUT_MS = 3000

/**
 * How long after a cancellation the content may still reach a slow server. A request that has timed out instead has
 * already had this time.
 */
const MAX_SERVER_DELAY_MS = 60_000

/**
 * `wasReceived` usually looks at the first page of a list. After this time, newer rows may have moved the content to
 * another page.
 */
const MAX_FINDABLE_AGE_MS = 24 * 3600_000

/**
 * Asks the server whether it has received an earlier attempt.
 *
 * After 'notReceived', the caller may send the same content again. To avoid duplicates, the result is 'unknown' if the
 * content may still arrive, or if the attempt is so old that the check may have overlooked it. Pass `willResend: false`
 * if the same content won't be sent again: then the age doesn't matter.
 */
export async function fetchAttemptStatus<Content, Snapshot>(
  lostResponseCheck: LostResponseCheck<Content, Snapshot> | undefined,
  attempt: Attempt<Content, Snapshot>,
  { willResend = true } = {},
): Promise<AttemptStatus> {
  if (attempt.isReceived) return 'received'
  const status = await runCheck(lostResponseCheck, attempt)
  if (status !== 'notReceived') return status

  const { sentAt, canceledAt } = attempt
  const mayStillArrive = canceledAt !== undefined && Date.now() - canceledAt < MAX_SERVER_DELAY_MS
  const mayBeOverlooked = willResend && Date.now() - sentAt > MAX_FINDABLE_AGE_MS
  return mayStillArrive || mayBeOverlooked ? 'unknown' : 'notReceived'
}

/**
 * Runs `wasReceived`. Rejects only with errors that the app handles globally, such as an expired login, so that the
 * submission stops.
 */
async function runCheck<Content, Snapshot>(
  lostResponseCheck: LostResponseCheck<Content, Snapshot> | undefined,
  { content, snapshot, sentAt }: Attempt<Content, Snapshot>,
): Promise<AttemptStatus> {
  if (!lostResponseCheck) return 'unknown'
  try {
    const check = lostResponseCheck.wasReceived(content, snapshot, sentAt)
    const wasReceived = await withTimeout(check, CHECK_TIMEOUT_MS, new Error('wasReceived takes too long'))
    if (wasReceived === 'unknown') return 'unknown'
    return wasReceived ? 'received' : 'notReceived'
  } catch (error) {
    if (isHandledByApp(error)) throw error
    return 'unknown'
  }
}

/**
 * Runs `takeSnapshot`, if there is one. Resolves with `undefined` if it fails or takes too long. Even an expired login
 * needs no reaction here, because sending the content will fail for the same reason.
 */
export async function tryToTakeSnapshot<Content, Snapshot>(
  lostResponseCheck: LostResponseCheck<Content, Snapshot> | undefined,
  content: Content,
): Promise<Snapshot | undefined> {
  try {
    const snapshotPromise = Promise.resolve(lostResponseCheck?.takeSnapshot?.(content))
    return await withTimeout(snapshotPromise, SNAPSHOT_TIMEOUT_MS, new Error('takeSnapshot takes too long'))
  } catch {
    return undefined
  }
}
