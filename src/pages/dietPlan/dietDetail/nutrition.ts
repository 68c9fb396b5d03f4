import type { FoodDetail } from '@/apis/records/diet'
import { amountOf } from '@/features/diet/food'

/** "热量,52千卡". An amount of nothing is none. */
function entryOf(text = '') {
  const [label, amount = ''] = text.split(',')
  return { label, amount, given: amount !== '' && amount !== '0' }
}

export const nutrientsOf = ({ foodNutritionVO = {} }: FoodDetail) =>
  Object.values(foodNutritionVO)
    .map(entryOf)
    .map(({ label, amount, given }) => ({ label, amount: given ? amount : '-' }))

/** "热量 52千卡｜碳水 13.7克｜100克"; only `inFull` names what is 0. */
export function headlineOf(food: FoodDetail, { inFull = false } = {}): string {
  const { cal, carbohydrate } = food.foodNutritionVO ?? {}
  const values = Object.entries({ 热量: entryOf(cal), 碳水: entryOf(carbohydrate) })
    .filter(([, { given }]) => given || inFull)
    .map(([name, { amount }]) => `${name} ${amount}`)
  return [...values, amountOf(food)].join('｜')
}
