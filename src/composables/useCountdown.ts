import { computed, onScopeDispose, ref, watch } from 'vue'
import { add0 } from '@/utils/dates'

const SECOND_MS = 1000

/**
 * Counts down to `getEndsAt()`, a timestamp in ms. It follows the clock, so it is right again after the phone has
 * slept. Without a timestamp there is no countdown. `onEnd` runs once for each timestamp, also for one that has passed
 * already.
 */
export function useCountdown(getEndsAt: () => number | null | undefined, onEnd?: () => unknown) {
  const secondsLeft = ref(0)
  const isOver = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function updateTimeLeft(endsAt: number) {
    const msLeft = Math.max(0, endsAt - Date.now())
    secondsLeft.value = Math.ceil(msLeft / SECOND_MS)
    isOver.value = msLeft === 0
    if (isOver.value) {
      // Delayed, because this may run during setup, before the caller has declared what `onEnd` uses.
      timer = setTimeout(() => onEnd?.())
    } else {
      const msToNextSecond = msLeft % SECOND_MS || SECOND_MS
      timer = setTimeout(updateTimeLeft, msToNextSecond, endsAt)
    }
  }

  watch(
    getEndsAt,
    (endsAt) => {
      clearTimeout(timer)
      if (endsAt) {
        updateTimeLeft(endsAt)
      } else {
        secondsLeft.value = 0
        isOver.value = false
      }
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return {
    secondsLeft: computed(() => secondsLeft.value),
    isOver: computed(() => isOver.value),
    parts: computed(() => splitDuration(secondsLeft.value)),
    /** Empty if there is no countdown or it is over. */
    text: computed(() => (secondsLeft.value > 0 ? formatTimeLeft(secondsLeft.value) : '')),
  }
}

/** The timestamp at which the given time is over, for servers that send how many seconds are left. */
export const secondsFromNow = (seconds: number) => Date.now() + seconds * SECOND_MS

/** Such as `1天02:03:04`, or `02:03:04` for less than a day. */
export function formatTimeLeft(secondsLeft: number): string {
  const { days, hours, minutes, seconds } = splitDuration(secondsLeft)
  const time = `${hours}:${minutes}:${seconds}`
  return days ? `${days}天${time}` : time
}

/**
 * Splits a number of seconds. Days are a number. Hours, minutes and seconds are strings of two digits, such as `05`.
 */
export const splitDuration = (seconds: number) => ({
  days: Math.floor(seconds / 86_400),
  hours: add0(Math.floor(seconds / 3600) % 24),
  minutes: add0(Math.floor(seconds / 60) % 60),
  seconds: add0(seconds % 60),
})
