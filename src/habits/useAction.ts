import { computed, shallowReactive, type Ref } from 'vue'
import { untold } from '@/apis/http'
import { toast } from '@/platform/feedback'
import { openLoginAfter } from '@/store/gate'

export interface Action<A extends unknown[], R> {
  (...args: A): Promise<R | undefined>
  running: Readonly<Ref<boolean>>
  /** Opens an action that stays locked after success. */
  unlock(): void
}

export interface ActionOptions<A extends unknown[]> {
  /** Stays locked after a success that leads to another page, until `unlock`. */
  untilGone?: boolean
  /** Says nothing of a failure. */
  quiet?: boolean
  /** For a button in each row of a list: the row's key. One row never holds up another. */
  row?: (...args: A) => unknown
}

/**
 * One run at a time: a second tap does nothing until the first has settled. A failure that nobody has explained yet is told here.
 * What a member hands in needs `useHandIn`, which also knows what a lost answer means.
 */
export function useAction<A extends unknown[], R>(
  run: (...args: A) => Promise<R> | R,
  { untilGone = false, quiet = false, row = () => undefined }: ActionOptions<A> = {},
): Action<A, R> {
  const locked = shallowReactive(new Set<unknown>())
  const action = async (...args: A) => {
    const mine = row(...args)
    if (locked.has(mine)) return undefined
    locked.add(mine)
    const since = Date.now()
    let keep = false
    try {
      const result = await run(...args)
      keep = untilGone
      return result
    } catch (error) {
      const words = untold(error)
      if (words && !quiet) toast(words)
      if (!quiet) openLoginAfter(error, since)
      if (!(error instanceof Error && 'msg' in error)) console.error(error)
      return undefined
    } finally {
      if (!keep) locked.delete(mine)
    }
  }
  return Object.assign(action, { running: computed(() => locked.size > 0), unlock: () => locked.clear() })
}
