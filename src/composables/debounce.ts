import { onScopeDispose } from 'vue'

/**
 * Delays `callback` until there was no further call for `ms`, and runs it with the arguments of the last call. Use it for
 * what follows typing; for taps use `useAction`, which runs at once. If created during setup, it ends with the component.
 */
export function debounce<A extends unknown[]>(callback: (...args: A) => unknown, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(timer)
  function call(...args: A) {
    cancel()
    timer = setTimeout(() => callback(...args), ms)
  }
  onScopeDispose(cancel, true)
  return Object.assign(call, { cancel })
}
