import { ref, watch, type Ref } from 'vue'
import { today } from '@/store/today'

/** The day that a page shows, as the milliseconds of its midnight. It goes along with today until the member picks another. */
export function useDay(): Ref<number> {
  const day = ref(today.value)
  watch(today, (now, before) => {
    if (day.value === before) day.value = now
  })
  return day
}
