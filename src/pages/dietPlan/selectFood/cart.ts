/**
 * The cart is a list of foods with their nutrition values for the chosen weight. It contains each food only once, and
 * the newest food comes first.
 */

import Big from 'big.js'
import type { FoodItem } from '@/apis/records/diet'

/** The user can add this many foods to the diary at once. */
export const MAX_FOODS = 99

/** Cuts off after one decimal. `Big` is needed, because with plain numbers 2.1 could become 2.0. */
const cutToTenths = (value: Big) => value.round(1, Big.roundDown).toNumber()

/** Converts the values of a food from its standard amount to a weight. */
export function scaleToWeight(food: FoodItem, weight: number): FoodItem {
  const scale = (value = 0) => (food.unitNum ? cutToTenths(new Big(value).times(weight).div(food.unitNum)) : 0)
  return { ...food, unitNum: weight, cal: scale(food.cal), carbohydrate: scale(food.carbohydrate) }
}

export const removeFromCart = (cart: FoodItem[], { foodId }: FoodItem) => cart.filter((row) => row.foodId !== foodId)

/** Adds a food, or replaces it if the cart already contains it. Returns `undefined` if the cart is full. */
export function addToCart(cart: FoodItem[], food: FoodItem): FoodItem[] | undefined {
  const otherFoods = removeFromCart(cart, food)
  return otherFoods.length < MAX_FOODS ? [food, ...otherFoods] : undefined
}

export function sumCalories(cart: FoodItem[]): number {
  const sum = cart.reduce((total, { cal = 0 }) => total.plus(cal), new Big(0))
  return cutToTenths(sum)
}
