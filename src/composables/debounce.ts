import { onScopeDispose } from 'vue'

/**
 * Returns a function that runs `callback` only once there was no further call for `ms`, with the arguments of the last
 * call. Use it for reactions to typing or scrolling. For taps use `useAction`, which runs immediately.
 *
 * If a component calls `debounce` in its setup, a call that is still waiting is canceled when it is unmounted.
 */
export function debounce<A extends unknown[]>(callback: (...args: A) => unknown, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(timer)
  function call(...args: A) {
    cancel()
    timer = setTimeout(() => callback(...args), ms)
  }
  const failSilently = true // Without this, Vue warns if `debounce` is called outside a component.
  onScopeDispose(cancel, failSilently)
  return Object.assign(call, { cancel })
}
