import { computed, onScopeDispose, ref, watch } from 'vue'
import { add0 } from '@/utils/dates'

const SECOND = 1000

/** The days as a number, the rest with two digits each. */
export const timeParts = (seconds: number) => ({
  days: Math.floor(seconds / 86_400),
  hours: add0(Math.floor(seconds / 3600) % 24),
  minutes: add0(Math.floor(seconds / 60) % 60),
  seconds: add0(seconds % 60),
})

/** `1天02:03:04`, without the days where there are none. */
export function timeLeft(left: number): string {
  const { days, hours, minutes, seconds } = timeParts(left)
  return `${days ? `${days}天` : ''}${hours}:${minutes}:${seconds}`
}

/** The moment at which a time left, as the server has just told it, runs out. */
export const inSeconds = (seconds: number) => Date.now() + seconds * SECOND

/**
 * Counts down to a moment in ms, by the clock, so a sleeping phone loses nothing. No moment, no countdown.
 * `onOver` runs once for each moment, also for one that has passed already.
 */
export function useCountdown(moment: () => number | null | undefined, onOver?: () => unknown) {
  const left = ref(0)
  const over = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function tick(end: number) {
    const ms = Math.max(0, end - Date.now())
    left.value = Math.ceil(ms / SECOND)
    timer = ms ? setTimeout(tick, ms % SECOND || SECOND, end) : setTimeout(() => onOver?.())
    over.value = !ms
  }
  watch(
    moment,
    (end) => {
      clearTimeout(timer)
      if (end) return tick(end)
      left.value = 0
      over.value = false
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return {
    /** Whole seconds. */
    left: computed(() => left.value),
    over: computed(() => over.value),
    parts: computed(() => timeParts(left.value)),
    /** Empty unless it is running. */
    text: computed(() => (left.value ? timeLeft(left.value) : '')),
  }
}
