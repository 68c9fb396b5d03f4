import { ref, watch, type Ref } from 'vue'
import { today } from '@/store/today'

/**
 * Returns the day that a page shows, as the timestamp of its midnight. If the day is today, it changes to the new day
 * at midnight. Another day, which the user has selected or for which the page was opened, stays.
 */
export function useSelectedDay(initialDay = today.value): Ref<number> {
  const selectedDay = ref(initialDay)
  watch(today, (newToday, previousToday) => {
    if (selectedDay.value === previousToday) selectedDay.value = newToday
  })
  return selectedDay
}
