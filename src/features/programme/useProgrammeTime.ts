import { computed, shallowRef } from 'vue'
import { whilePageVisible } from '@/composables'
import { getProgrammeTime } from './clock'

/** The current time of the programme. While the page is visible, it is updated every `intervalMs`. */
export function useProgrammeTime(intervalMs: number) {
  const phoneTime = shallowRef(Date.now())
  const update = () => (phoneTime.value = Date.now())
  whilePageVisible(() => {
    update()
    const timer = setInterval(update, intervalMs)
    return () => clearInterval(timer)
  })
  return computed(() => getProgrammeTime(phoneTime.value))
}
