import { computed, ref } from 'vue'
import { useTicker } from '@/habits'

const SECOND = 1000
const two = (value: number) => String(value).padStart(2, '0')

/** `1天02:03:04`, without the days where there are none. */
export function timeLeft(seconds: number): string {
  const days = Math.floor(seconds / 86_400)
  const parts = [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60, seconds % 60]
  return `${days ? `${days}天` : ''}${parts.map(two).join(':')}`
}

/** Counts down to the end of an offer, also while the phone sleeps. */
export function useCountdown(over: () => unknown) {
  const left = ref(-1)
  const tick = useTicker()
  let stop = () => {}
  return {
    /** Nothing while there is no such offer. */
    text: computed(() => (left.value < 0 ? '' : timeLeft(left.value))),
    start(seconds: number) {
      stop()
      left.value = seconds > 0 ? Math.ceil(seconds) : -1
      if (left.value < 0) return
      const end = Date.now() + left.value * SECOND
      stop = tick(SECOND, () => {
        left.value = Math.round((end - Date.now()) / SECOND)
        if (left.value >= 0) return
        stop()
        over()
      })
    },
  }
}
