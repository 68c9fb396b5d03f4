import { watch, type Ref } from 'vue'
import { selectFood } from '@/apis/diet'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { createNewRowCheck, useLoadingOverlay, useRunWhenOnTop, useRowPrefetch, useSubmission } from '@/composables'
import { usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import { fetchEatenFoods } from './fetchEatenFoods'
import { createMeal, removeReceivedFoods, type Meal } from './meal'
import { getAttemptStorageKey } from './useStoredFoods'

/** The `source` that the server expects if the page was opened without one. */
const DEFAULT_SOURCE = 1

/** The `source` that the server expects if the user has opened the food diary with a shared link. */
const SHARED_LINK_SOURCE = 2

/**
 * Returns a function that adds all foods in the cart to the food diary, and removes them from the cart once the server
 * has them. The user can't remove a food from the diary, so no food may be sent twice.
 */
export function useMealSubmission(day: Readonly<Ref<Day>>, cart: Ref<FoodItem[]>) {
  // `promoteId` is the user who has shared the link.
  const { source = DEFAULT_SOURCE, promoteId } = usePage().query
  const showLoadingOverlay = useLoadingOverlay()
  const runWhenOnTop = useRunWhenOnTop()

  // After a lost response, the app looks for new rows in the diary. For that, it has to know the rows from before. They
  // are loaded in advance, so that the user needn't wait for them when submitting the cart.
  const diaryRows = useRowPrefetch(() => fetchEatenFoods(day.value))
  watch(day, () => diaryRows.prefetch(), { immediate: true })

  async function sendMeal({ day: mealDay, portions }: Meal, signal: AbortSignal) {
    const closeLoadingOverlay = showLoadingOverlay()
    const fields = {
      foodIds: portions.map(({ foodId }) => foodId).join(','),
      foodWeight: portions.map(({ unitNum }) => unitNum).join(','),
      addTime: mealDay,
      source: promoteId ? SHARED_LINK_SOURCE : source,
    }
    try {
      await selectFood(fields, { signal })
    } finally {
      closeLoadingOverlay()
    }
  }

  const lostResponseCheck = createNewRowCheck<Meal, FoodItem>({
    getRowsBefore: diaryRows.getRowsBefore,
    fetchRows: (meal) => fetchEatenFoods(meal.day),
    // The weights aren't compared: the server may add a portion to the row of an earlier one. That row then counts as
    // new, because its weight has changed. The server may send the ids as texts.
    matches: ({ foodId }, { portions }) => portions.some((portion) => String(portion.foodId) === String(foodId)),
  })

  /** Runs once the server has the meal, possibly long after it was sent. */
  function removeFromCart(meal: Meal) {
    cart.value = removeReceivedFoods(cart.value, meal, day.value)
    void diaryRows.prefetch()
  }

  /** Returns the cart as a meal, or `undefined` if it is empty. */
  const getMealFromCart = () => (cart.value.length ? createMeal(day.value, cart.value) : undefined)

  const submitMeal = useSubmission({
    verb: '添加',
    send: sendMeal,
    lostResponseCheck,
    // If the response is lost, the phone stores the meal by this key, until the app knows whether the server has it.
    draft: { getKey: () => getAttemptStorageKey(day.value), removeSent: removeFromCart },
    // Runs if an earlier meal turns out to have arrived when the user submits a changed cart. `removeFromCart` has
    // already removed that meal, so the cart contains only what is missing.
    getUnsentPart: getMealFromCart,
    lockAfterSuccess: true,
    onSuccess: () => runWhenOnTop(goBackOrHome),
  })

  return async () => {
    const meal = getMealFromCart()
    if (meal) await submitMeal(meal)
  }
}
