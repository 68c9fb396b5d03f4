import { watch, type Ref } from 'vue'
import { selectFood } from '@/apis/diet'
import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { createNewRowCheck, useLoadingOverlay, useRunWhenOnTop, useRowPrefetch, useSubmission } from '@/composables'
import { usePage } from '@/navigation'
import { goBackOrHome } from '@/services/leavePage'
import { scaleToWeight } from './cart'
import { fetchEatenFoods } from './fetchEatenFoods'
import { getAttemptStorageKey } from './useStoredFoods'

/** What the server needs to know about a food in the cart. `unitNum` is the weight. */
type Portion = Pick<FoodItem, 'foodId' | 'unitNum'>
interface Meal {
  day: Day
  portions: Portion[]
}

/** The `source` that the server expects if the page was opened without one. */
const DEFAULT_SOURCE = 1
/** The `source` that the server expects if the user has opened the food diary with a shared link. */
const SHARED_LINK_SOURCE = 2

/**
 * Returns a function that adds all foods in the cart to the food diary, and removes them from the cart once the server
 * has them. The user can't remove a food from the diary, so no food may be sent twice.
 */
export function useMealSubmission(day: Readonly<Ref<Day>>, cart: Ref<FoodItem[]>) {
  const { source = DEFAULT_SOURCE, promoteId } = usePage().query
  const showLoadingOverlay = useLoadingOverlay()
  const runWhenOnTop = useRunWhenOnTop()

  const eatenFoods = useRowPrefetch(() => fetchEatenFoods(day.value))
  watch(day, () => eatenFoods.prefetch(), { immediate: true })

  /** Returns `undefined` if the cart is empty. */
  function getMealFromCart(): Meal | undefined {
    if (!cart.value.length) return undefined
    return { day: day.value, portions: cart.value.map(({ foodId, unitNum }) => ({ foodId, unitNum })) }
  }

  /** Returns the part of a food in the cart that the server doesn't have after it has received `meal`. */
  function getUnsentFood(food: FoodItem, meal: Meal): FoodItem | undefined {
    const sentPortion = meal.portions.find(({ foodId }) => foodId === food.foodId)
    if (!sentPortion) return food
    const { unitNum: weight = 0 } = food
    const { unitNum: sentWeight = 0 } = sentPortion
    if (weight === sentWeight) return undefined

    // The response was lost, and the user has weighed the food again before the app found out that the meal had
    // arrived. On the same day, this corrects the weight, so that only the difference is missing. On another day, it is
    // a new portion.
    if (meal.day !== day.value) return food
    return weight > sentWeight ? scaleToWeight(food, weight - sentWeight) : undefined
  }

  function removeFromCart(meal: Meal) {
    cart.value = cart.value.map((food) => getUnsentFood(food, meal)).filter((food) => food !== undefined)
    void eatenFoods.prefetch()
  }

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

  const submitMeal = useSubmission({
    verb: '添加',
    // If the response is lost, the phone stores the meal by this key, until the app knows whether the server has it.
    draft: { getKey: () => getAttemptStorageKey(day.value), removeSent: removeFromCart },
    send: sendMeal,
    lostResponseCheck: createNewRowCheck<Meal, FoodItem>({
      getRowsBefore: eatenFoods.getRowsBefore,
      fetchRows: (meal) => fetchEatenFoods(meal.day),
      // A row also counts as new if its weight has changed, because the server may combine two portions of a food. So
      // only the foods are compared here. The server may send their ids as texts.
      matches: ({ foodId }, { portions }) => portions.some((portion) => String(portion.foodId) === String(foodId)),
    }),
    // `removeFromCart` has already removed what the server has, so the cart contains only the rest.
    getUnsentPart: getMealFromCart,
    lockAfterSuccess: true,
    onSuccess: () => runWhenOnTop(goBackOrHome),
  })

  return async () => {
    const meal = getMealFromCart()
    if (meal) await submitMeal(meal)
  }
}
