import { ref, watch, type Ref } from 'vue'
import { today } from '@/store/today'

/**
 * The day that a page shows or writes to, as the milliseconds of its midnight. It goes along with today until the member
 * picks another; a page that was opened for another day stays there.
 */
export function useDay(opened = today.value): Ref<number> {
  const day = ref(opened)
  watch(today, (now, before) => {
    if (day.value === before) day.value = now
  })
  return day
}
