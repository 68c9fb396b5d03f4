import { onScopeDispose } from 'vue'

/**
 * A burst of calls runs `run` once, `ms` after the last and with its arguments: for what follows typing.
 * Made in setup, it ends with its component. A tap that writes or leads on needs `useAction`, which doesn't wait.
 */
export function debounce<A extends unknown[]>(run: (...given: A) => unknown, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(timer)
  function call(...given: A) {
    cancel()
    timer = setTimeout(() => run(...given), ms)
  }
  onScopeDispose(cancel, true)
  return Object.assign(call, { cancel })
}
