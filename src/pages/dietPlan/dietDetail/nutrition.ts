import type { FoodDetail } from '@/apis/records/diet'
import { formatAmount } from '@/features/diet/food'

/** Parses a nutrition value of the server, such as "热量,52千卡". */
function parseNutrient(text = '') {
  const [label, amount = ''] = text.split(',')
  const hasAmount = amount !== '' && amount !== '0'
  return { label, amount, hasAmount }
}

/** Returns the rows of the table with all nutrition values. A missing value becomes "-". */
export function getNutrients({ foodNutritionVO = {} }: FoodDetail) {
  const nutrients = Object.values(foodNutritionVO).map(parseNutrient)
  return nutrients.map(({ label, amount, hasAmount }) => ({ label, amount: hasAmount ? amount : '-' }))
}

/** Returns a text such as "热量 52千卡｜碳水 13.7克｜100克". Values of 0 are only part of it if `includesZeros` is set. */
export function formatNutritionSummary(food: FoodDetail, { includesZeros = false } = {}): string {
  const { cal, carbohydrate } = food.foodNutritionVO ?? {}
  const values = Object.entries({ 热量: parseNutrient(cal), 碳水: parseNutrient(carbohydrate) })
    .filter(([, { hasAmount }]) => hasAmount || includesZeros)
    .map(([name, { amount }]) => `${name} ${amount}`)
  return [...values, formatAmount(food)].join('｜')
}
