import { computed, onScopeDispose, readonly, ref, watch } from 'vue'
import { padToTwoDigits } from '@/utils/dates'

const SECOND_MS = 1000

/**
 * Counts down to the end time that `getEndTime` returns, a timestamp in ms. Without a timestamp there is no countdown.
 * The time left is calculated from the clock at every tick, so it is right even after the phone has slept. `onEnd` runs
 * once for each timestamp, even if that has already passed.
 */
export function useCountdown(getEndTime: () => number | null | undefined, onEnd?: () => unknown) {
  const secondsLeft = ref(0)
  const isOver = ref(false)
  let timer: ReturnType<typeof setTimeout> | undefined

  function tick(endTime: number) {
    const msLeft = Math.max(0, endTime - Date.now())
    secondsLeft.value = Math.ceil(msLeft / SECOND_MS)
    isOver.value = msLeft === 0
    if (isOver.value) {
      // Delayed, because this may run during setup, before the caller has declared what `onEnd` uses.
      timer = setTimeout(() => onEnd?.())
    } else {
      // Ticks again exactly when `secondsLeft` changes: after the fraction of a second, or after a whole one.
      const msToNextSecond = msLeft % SECOND_MS || SECOND_MS
      timer = setTimeout(tick, msToNextSecond, endTime)
    }
  }

  watch(
    getEndTime,
    (endTime) => {
      clearTimeout(timer)
      if (endTime) {
        tick(endTime)
      } else {
        secondsLeft.value = 0
        isOver.value = false
      }
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))

  return {
    secondsLeft: readonly(secondsLeft),
    isOver: readonly(isOver),
    parts: computed(() => splitDuration(secondsLeft.value)),
    /** Empty if there is no countdown or it is over. */
    text: computed(() => (secondsLeft.value > 0 ? formatTimeLeft(secondsLeft.value) : '')),
  }
}

/**
 * Turns the number of seconds left, as some servers send it, into a timestamp for `useCountdown`. If `onEnd` loads that
 * number again, pass no timestamp to `useCountdown` when it is 0. A new countdown would end immediately and load the
 * number again, in an endless loop.
 */
export const secondsFromNow = (seconds: number) => Date.now() + seconds * SECOND_MS

/** Writes the time left as `1天02:03:04`, or as `02:03:04` for less than a day. */
export function formatTimeLeft(secondsLeft: number): string {
  const { days, hours, minutes, seconds } = splitDuration(secondsLeft)
  const time = `${hours}:${minutes}:${seconds}`
  return days ? `${days}天${time}` : time
}

/**
 * Splits a number of seconds, for display: `days` is a number, and the others are strings of two digits, such as `05`.
 */
export const splitDuration = (seconds: number) => ({
  days: Math.floor(seconds / 86_400),
  hours: padToTwoDigits(Math.floor(seconds / 3600) % 24),
  minutes: padToTwoDigits(Math.floor(seconds / 60) % 60),
  seconds: padToTwoDigits(seconds % 60),
})
