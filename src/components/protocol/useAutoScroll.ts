import { onScopeDispose, type Ref } from 'vue'

const START_DELAY_MS = 500
const STEP_PX = 3
const STEP_INTERVAL_MS = 50

/** Browsers round scroll positions, so the last step may end a little above the end of the text. */
const END_TOLERANCE_PX = 5

/**
 * Browsers also send `scroll` events for the automatic steps. If the text is farther than this from where the last step
 * has put it, the user has scrolled it.
 */
const USER_SCROLL_THRESHOLD_PX = 2 * STEP_PX

/**
 * Slowly scrolls the text in `scroller` to its end, until the user scrolls it. Doesn't scroll if the phone is set to
 * reduced motion.
 */
export function useAutoScroll(scroller: Readonly<Ref<HTMLElement | null>>) {
  let startTimer: ReturnType<typeof setTimeout> | undefined
  let stepTimer: ReturnType<typeof setInterval> | undefined
  let lastScrollTop = 0
  let isStopped = false

  /** Stops for good: a later `start` does nothing. Call this when the user moves a finger on the text. */
  function stop() {
    isStopped = true
    clearTimeout(startTimer)
    clearInterval(stepTimer)
  }
  onScopeDispose(stop)

  function scrollOneStep() {
    const element = scroller.value
    if (!element?.clientHeight) return // Not laid out yet. It would seem to be at its end.
    const isAtEnd = element.scrollTop + element.clientHeight >= element.scrollHeight - END_TOLERANCE_PX
    if (isAtEnd) return stop()
    lastScrollTop = element.scrollTop + STEP_PX
    element.scrollTop = lastScrollTop
  }

  return {
    /** Call this once, when the text is in the element. */
    start() {
      const prefersReducedMotion = matchMedia('(prefers-reduced-motion: reduce)').matches
      if (isStopped || prefersReducedMotion) return
      startTimer = setTimeout(() => {
        stepTimer = setInterval(scrollOneStep, STEP_INTERVAL_MS)
      }, START_DELAY_MS)
    },
    stop,
    /**
     * Stops if the user has scrolled the text. For the element's `scroll` event, which also reports scrolling with a
     * mouse wheel or the keyboard.
     */
    onScroll() {
      if (!scroller.value) return
      const distance = Math.abs(scroller.value.scrollTop - lastScrollTop)
      if (distance > USER_SCROLL_THRESHOLD_PX) stop()
    },
  }
}
