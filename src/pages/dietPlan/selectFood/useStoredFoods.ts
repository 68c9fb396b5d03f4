import { ref, watch, type Ref } from 'vue'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { useDraft } from '@/composables'
import { createAttemptStore } from '@/services/attempts'

/** The key under which an unconfirmed submission of the cart is stored. */
export const getAttemptStorageKey = (day: Day) => `foods:${day}`

/**
 * The foods in the cart. They are stored on the phone for each day. If the page is open at midnight, `day` changes, and
 * the foods move to the new day.
 */
export function useStoredFoods(day: Readonly<Ref<Day>>): Ref<FoodItem[]> {
  const storedDay = ref(day.value)
  const { content: foods, clear } = useDraft(
    () => `cart:${storedDay.value}`,
    (): FoodItem[] => [],
  )

  watch(day, (newDay, previousDay) => {
    const movedFoods = foods.value
    clear()
    storedDay.value = newDay
    foods.value = movedFoods
    moveAttempt(previousDay, newDay)
  })
  return foods
}

/** Moves a submission that isn't confirmed yet. It still contains the day for which it was sent. */
function moveAttempt(fromDay: Day, toDay: Day) {
  const previousAttempts = createAttemptStore(getAttemptStorageKey(fromDay))
  const attempt = previousAttempts.get()
  if (attempt) createAttemptStore(getAttemptStorageKey(toDay)).set(attempt)
  previousAttempts.clear()
}
