import { computed, shallowRef } from 'vue'
import { whileShown } from '@/habits'
import { programmeTime } from './clock'

/** The programme's time, renewed every `ms` while the page is shown and at once when it is shown again. */
export function useClock(ms: number) {
  const phone = shallowRef(Date.now())
  const tick = () => (phone.value = Date.now())
  whileShown(() => {
    tick()
    const timer = setInterval(tick, ms)
    return () => clearInterval(timer)
  })
  return computed(() => programmeTime(phone.value))
}
