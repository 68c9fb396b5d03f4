import { computed, shallowReactive, type Ref } from 'vue'
import { getMessageToShow, RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/loginPage'

export interface Action<A extends unknown[], R> {
  /** Resolves with `undefined` if the action failed, or if it was locked and didn't run. */
  (...args: A): Promise<R | undefined>
  /**
   * True while a call is running, and with `lockAfterSuccess` also after its success. With `getLockKey`, true as long
   * as any row of the list is locked.
   */
  isLocked: Readonly<Ref<boolean>>
}

export interface ActionOptions<A extends unknown[]> {
  /** For an action that leads to another page: after a success it stays locked until this page closes. */
  lockAfterSuccess?: boolean
  /** After a failure, neither a message nor the login page appears. */
  quiet?: boolean
  /** For a button in every row of a list: returns the row's key, so that each row has its own lock. */
  getLockKey?: (...args: A) => unknown
}

/**
 * Wraps an event handler so that only one call runs at a time: further taps are ignored until it has finished. If it
 * fails, the user sees why. Use it for what may safely be repeated, such as a like. For content that must reach the
 * server exactly once, use `useSubmission`.
 *
 *     const like = useAction((post: Post) => likePost({ postId: post.id }), { getLockKey: (post) => post.id })
 */
export function useAction<A extends unknown[], R>(
  run: (...args: A) => Promise<R> | R,
  { lockAfterSuccess = false, quiet = false, getLockKey = () => undefined }: ActionOptions<A> = {},
): Action<A, R> {
  const lockedKeys = shallowReactive(new Set<unknown>())

  async function action(...args: A): Promise<R | undefined> {
    const key = getLockKey(...args)
    if (lockedKeys.has(key)) return undefined
    lockedKeys.add(key)
    const startedAt = Date.now()
    let isLockKept = false
    try {
      const result = await run(...args)
      isLockKept = lockAfterSuccess
      return result
    } catch (error) {
      if (!quiet) showErrorOrOpenLogin(error, startedAt)
      if (!(error instanceof RequestError)) console.error(error) // A bug in the app, not a failed request.
      return undefined
    } finally {
      if (!isLockKept) lockedKeys.delete(key)
    }
  }

  return Object.assign(action, { isLocked: computed(() => lockedKeys.size > 0) })
}

function showErrorOrOpenLogin(error: unknown, startedAt: number) {
  toast(getMessageToShow(error)) // Shows nothing if the user has already seen the message.
  // If the user has closed the login page since the action started, it doesn't open again.
  openLoginOnError(error, startedAt)
}
