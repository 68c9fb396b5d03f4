import { onScopeDispose } from 'vue'

const HOLD_MS = 500

/** Tells a long press from a tap: `down` and `up` follow the finger, and a tap counts only when `held` says no. */
export function useLongPress<T>(run: (what: T) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined, held = false
  const up = () => clearTimeout(timer)
  onScopeDispose(up)
  return {
    up,
    held: () => held,
    down(what: T) {
      up()
      held = false
      timer = setTimeout(() => {
        held = true
        run(what)
      }, HOLD_MS)
    },
  }
}
