import { onScopeDispose, type Ref } from 'vue'

const STEP = 3
const STEP_MS = 50
const PAUSE_MS = 500

/** Moves a text slowly to its end, until its reader takes over. */
export function useSelfScroll(area: Readonly<Ref<HTMLElement | null>>) {
  let timer: ReturnType<typeof setInterval> | undefined
  let last = 0
  let taken = false

  const stop = () => {
    taken = true
    clearInterval(timer)
  }
  onScopeDispose(stop)

  function step() {
    const box = area.value
    if (!box?.clientHeight) return // hidden with its page
    if (box.scrollTop + box.clientHeight >= box.scrollHeight - 5) return stop()
    last = box.scrollTop + STEP
    box.scrollTop = last
  }

  return {
    stop,
    start() {
      if (taken || matchMedia('(prefers-reduced-motion: reduce)').matches) return
      timer = setTimeout(() => {
        timer = setInterval(step, STEP_MS)
      }, PAUSE_MS)
    },
    /** Hears every scrolling; one that is no step of its own is the reader's. */
    moved() {
      if (area.value && Math.abs(area.value.scrollTop - last) > 2 * STEP) stop()
    },
  }
}
