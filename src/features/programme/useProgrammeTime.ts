import { computed, shallowRef } from 'vue'
import { runWhilePageVisible } from '@/composables'
import { getProgrammeTime } from './clock'

/** Returns the current time of the class programme. It is updated every `intervalMs` while the page is visible. */
export function useProgrammeTime(intervalMs: number) {
  const phoneTime = shallowRef(Date.now())
  function update() {
    phoneTime.value = Date.now()
  }
  runWhilePageVisible(() => {
    update()
    const timer = setInterval(update, intervalMs)
    return () => clearInterval(timer)
  })
  return computed(() => getProgrammeTime(phoneTime.value))
}
