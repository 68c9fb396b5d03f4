import { onScopeDispose, type Ref } from 'vue'

const START_DELAY_MS = 500
const STEP_PX = 3
const STEP_INTERVAL_MS = 50
/** Browsers round scroll positions, so the last step may end a little above the end of the text. */
const END_TOLERANCE_PX = 5

/**
 * Slowly scrolls a text to its end, until the user scrolls it. It doesn't scroll if the phone is set to reduced motion.
 */
export function useAutoScroll(area: Readonly<Ref<HTMLElement | null>>) {
  /** The id of the delay at first, then that of the interval. `clearInterval` clears both. */
  let timer: ReturnType<typeof setInterval> | undefined
  let lastScrollTop = 0
  let isStopped = false

  function stop() {
    isStopped = true
    clearInterval(timer)
  }
  onScopeDispose(stop)

  function scrollOneStep() {
    const element = area.value
    const isVisible = Boolean(element?.clientHeight)
    if (!element || !isVisible) return
    const isAtEnd = element.scrollTop + element.clientHeight >= element.scrollHeight - END_TOLERANCE_PX
    if (isAtEnd) return stop()
    lastScrollTop = element.scrollTop + STEP_PX
    element.scrollTop = lastScrollTop
  }

  return {
    stop,
    start() {
      const prefersReducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches
      if (isStopped || prefersReducedMotion) return
      timer = setTimeout(() => {
        timer = setInterval(scrollOneStep, STEP_INTERVAL_MS)
      }, START_DELAY_MS)
    },
    /** For the element's `scroll` event. If the text has moved further than one step, the user has scrolled it. */
    onScroll() {
      if (!area.value) return
      const distance = Math.abs(area.value.scrollTop - lastScrollTop)
      if (distance > 2 * STEP_PX) stop()
    },
  }
}
