import { onScopeDispose } from 'vue'

/**
 * Delays `callback` until there was no further call for `ms`, and runs it with the arguments of the last call. Use it
 * for reactions to typing or scrolling. For taps use `useAction`, which runs at once.
 *
 * In the setup of a component, a call that is still waiting is canceled when the component is unmounted.
 */
export function debounce<A extends unknown[]>(callback: (...args: A) => unknown, ms: number) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(timer)
  function call(...args: A) {
    cancel()
    timer = setTimeout(() => callback(...args), ms)
  }
  const failSilently = true // so that a `debounce` outside a component causes no warning
  onScopeDispose(cancel, failSilently)
  return Object.assign(call, { cancel })
}
