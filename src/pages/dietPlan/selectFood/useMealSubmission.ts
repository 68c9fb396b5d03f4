import { watch, type Ref } from 'vue'
import { selectFood } from '@/apis/diet'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { createNewRowCheck, useLoadingOverlay, useRunWhenOnTop, useRowPrefetch, useSubmission } from '@/composables'
import { usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import { fetchEatenFoods } from './fetchEatenFoods'
import { getAttemptKey } from './useStoredRows'

/** What is sent of each food. */
type Portion = Pick<FoodItem, 'foodId' | 'unitNum'>
interface Meal {
  day: Day
  portions: Portion[]
}

/** The `source` that the server expects if the user has opened the food diary with a shared link. */
const SHARED_LINK_SOURCE = 2

/**
 * Returns a function that adds all foods in the cart to the food diary. Foods that have arrived disappear from the
 * cart. The user can't remove a food from the diary, so no food may be sent twice.
 */
export function useMealSubmission(day: Readonly<Ref<Day>>, rows: Ref<FoodItem[]>) {
  const { source = 1, promoteId } = usePage().query
  const showLoadingOverlay = useLoadingOverlay()
  const runWhenOnTop = useRunWhenOnTop()

  const eatenFoods = useRowPrefetch(() => fetchEatenFoods(day.value))
  watch(day, eatenFoods.prefetch, { immediate: true })

  function toMeal(): Meal | undefined {
    if (!rows.value.length) return undefined
    return { day: day.value, portions: rows.value.map(({ foodId, unitNum }) => ({ foodId, unitNum })) }
  }

  function removeSent({ portions }: Meal) {
    const wasSent = (row: FoodItem) =>
      portions.some(({ foodId, unitNum }) => row.foodId === foodId && row.unitNum === unitNum)
    rows.value = rows.value.filter((row) => !wasSent(row))
    void eatenFoods.prefetch()
  }

  async function sendMeal({ day: addTime, portions }: Meal, signal: AbortSignal) {
    const closeLoadingOverlay = showLoadingOverlay()
    const fields = {
      foodIds: portions.map(({ foodId }) => foodId).join(','),
      foodWeight: portions.map(({ unitNum }) => unitNum).join(','),
      addTime,
      source: promoteId ? SHARED_LINK_SOURCE : source,
    }
    try {
      await selectFood(fields, { signal })
    } finally {
      closeLoadingOverlay()
    }
  }

  const submitMeal = useSubmission({
    verb: '添加',
    draft: { getKey: () => getAttemptKey(day.value), removeSent },
    send: sendMeal,
    lostResponseCheck: createNewRowCheck<Meal, FoodItem>({
      getRowsBefore: eatenFoods.getRowsBefore,
      fetchRows: (meal) => fetchEatenFoods(meal.day),
      // Compares only the food, because the server may combine two portions of it into one row with another weight.
      matches: ({ foodId }, { portions }) => portions.some((portion) => String(portion.foodId) === String(foodId)),
    }),
    // `removeSent` has already removed what has arrived, so the cart contains only the rest.
    getUnsentPart: toMeal,
    lockAfterSuccess: true,
    onSuccess: () => runWhenOnTop(goBackOrHome),
  })

  return async () => {
    const meal = toMeal()
    if (meal) await submitMeal(meal)
  }
}
