import { shallowRef } from 'vue'
import { whileShown } from '@/habits'

/** The time, renewed every `ms` while the page is shown and at once when it is shown again. */
export function useClock(ms: number) {
  const now = shallowRef(Date.now())
  const tick = () => (now.value = Date.now())
  whileShown(() => {
    tick()
    const timer = setInterval(tick, ms)
    return () => clearInterval(timer)
  })
  return now
}
