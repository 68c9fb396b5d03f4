import Big from 'big.js'
import type { FoodItem } from '@/apis/records/diet'

/** The cart holds each food once, the newest first, with its values for the chosen weight. */

const MOST_ROWS = 99

/** Cut, not rounded, and in decimals: binary fractions would turn 2.1 into 2.0. */
const toTenths = (value: Big) => value.round(1, Big.roundDown).toNumber()

export function weighed(food: FoodItem, weight: number): FoodItem {
  const forWeight = (value = 0) => (food.unitNum ? toTenths(new Big(value).times(weight).div(food.unitNum)) : 0)
  return { ...food, unitNum: weight, cal: forWeight(food.cal), carbohydrate: forWeight(food.carbohydrate) }
}

export const without = (cart: FoodItem[], { foodId }: FoodItem) => cart.filter((row) => row.foodId !== foodId)

/** Nothing where the cart is full. */
export function withRow(cart: FoodItem[], row: FoodItem): FoodItem[] | undefined {
  const others = without(cart, row)
  return others.length < MOST_ROWS ? [row, ...others] : undefined
}

export const energyOf = (cart: FoodItem[]) => toTenths(cart.reduce((sum, { cal = 0 }) => sum.plus(cal), new Big(0)))
