/** A meal is what the app sends to the server when the user submits the cart. */

import type { FoodItem } from '@/apis/records/diet'
import type { Day } from '@/components/calendar/days'
import { scaleToWeight } from './cart'

/** `unitNum` is the weight. The phone stores unconfirmed meals, so the fields have to keep their names. */
type Portion = Pick<FoodItem, 'foodId' | 'unitNum'>
export interface Meal {
  day: Day
  portions: Portion[]
}

export const createMeal = (day: Day, cart: FoodItem[]): Meal => ({
  day,
  portions: cart.map(({ foodId, unitNum }) => ({ foodId, unitNum })),
})

/**
 * Returns what is left of the cart once the server has received a meal. Usually, that is nothing. But after a lost
 * response, the user may have changed the cart before the app found out that the meal had arrived.
 */
export const removeReceivedFoods = (cart: FoodItem[], meal: Meal, currentDay: Day): FoodItem[] =>
  cart.map((food) => getUnsentFood(food, meal, currentDay)).filter((food) => food !== undefined)

/** Returns the part of a food that still has to be sent, or `undefined` if there is none. */
function getUnsentFood(food: FoodItem, { day: mealDay, portions }: Meal, currentDay: Day): FoodItem | undefined {
  const receivedPortion = portions.find(({ foodId }) => foodId === food.foodId)
  if (!receivedPortion) return food

  const { unitNum: weight = 0 } = food
  const { unitNum: receivedWeight = 0 } = receivedPortion
  // The user hasn't changed this food. After midnight, it is still in the cart, which has moved to the new day.
  if (weight === receivedWeight) return undefined
  // The user has weighed the food again on another day, so this is another portion.
  if (mealDay !== currentDay) return food
  // The user has corrected the weight. The diary can't be corrected downward, because nothing can be removed from it.
  return weight > receivedWeight ? scaleToWeight(food, weight - receivedWeight) : undefined
}
