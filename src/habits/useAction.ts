import { shallowRef, type ShallowRef } from 'vue'
import { untold } from '@/apis/http'
import { toast } from '@/platform/feedback'

export interface Action<A extends unknown[], R> {
  (...args: A): Promise<R | undefined>
  running: Readonly<ShallowRef<boolean>>
  /** Opens an action that stays locked after success. */
  unlock(): void
}

/**
 * One run at a time: a second tap does nothing until the first has settled. A failure that nobody has explained yet is told here.
 * `untilGone`: stays locked after a success that leads to another page, until `unlock`.
 */
export function useAction<A extends unknown[], R>(
  run: (...args: A) => Promise<R> | R,
  { untilGone = false, quiet = false } = {},
): Action<A, R> {
  const running = shallowRef(false)
  const action = async (...args: A) => {
    if (running.value) return undefined
    running.value = true
    let keep = false
    try {
      const result = await run(...args)
      keep = untilGone
      return result
    } catch (error) {
      const words = untold(error)
      if (words && !quiet) toast(words)
      if (!(error instanceof Error && 'msg' in error)) console.error(error)
      return undefined
    } finally {
      if (!keep) running.value = false
    }
  }
  return Object.assign(action, {
    running,
    unlock: () => {
      running.value = false
    },
  })
}
