import { computed, shallowReactive, type Ref } from 'vue'
import { getMessageToShow, RequestError } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { openLoginOnError } from '@/store/loginPage'

export interface Action<A extends unknown[], R> {
  /** Resolves with `undefined` if the action failed, or if it was locked and didn't run. */
  (...args: A): Promise<R | undefined>
  /**
   * Whether a call is running, or has succeeded with `lockAfterSuccess`. With `getLockKey`, this is true as long as any
   * row of the list is locked.
   */
  isLocked: Readonly<Ref<boolean>>
}

export interface ActionOptions<A extends unknown[]> {
  /**
   * If true, the action stays locked after a success, until this page closes. For an action that leads to another page.
   */
  lockAfterSuccess?: boolean
  /** If true, neither a message nor the login page appears after a failure. */
  quiet?: boolean
  /**
   * Returns the key of the row that contains the button, so that each row has its own lock. For a button in every row
   * of a list.
   */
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
