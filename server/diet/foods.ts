/** The catalogue of foods, from which users choose what they have eaten. */

import { FOOD_SEEDS, type FoodSeed } from './foodSeeds'

/** The nutrition values of a food are for this amount, in grams or milliliters. */
export const STANDARD_AMOUNT = 100

/** The app receives the values by these keys. The numbers in `FoodSeed.nutrition` have the same order. */
export const NUTRIENTS = [
  { key: 'cal', label: '热量', unit: '千卡' },
  { key: 'protein', label: '蛋白质', unit: '克' },
  { key: 'fat', label: '脂肪', unit: '克' },
  { key: 'carbohydrate', label: '碳水化合物', unit: '克' },
  { key: 'fiber', label: '膳食纤维', unit: '克' },
  { key: 'calcium', label: '钙', unit: '毫克' },
  { key: 'iron', label: '铁', unit: '毫克' },
  { key: 'vitaminC', label: '维生素C', unit: '毫克' },
  { key: 'vitaminA', label: '维生素A', unit: '微克' },
] as const
export type Nutrient = (typeof NUTRIENTS)[number]['key']

/** The advice for each color of the traffic light: 1 is green, 2 is yellow, and 3 is red. */
export const TRAFFIC_LIGHT_ADVICE = {
  1: { edibleSuggestion: '推荐食用', explain: '绿灯食物营养密度高、加工少，适合每天出现在餐桌上。' },
  2: { edibleSuggestion: '适量食用', explain: '黄灯食物有营养，但热量、脂肪或糖分偏高，注意份量就好。' },
  3: { edibleSuggestion: '尽量少吃', explain: '红灯食物高油、高糖或高盐，偶尔解馋可以，不宜常吃。' },
}

export interface Food {
  id: number
  categoryId: number
  name: string
  image: string
  trafficLightId: keyof typeof TRAFFIC_LIGHT_ADVICE
  unit: string
  /** The values for the standard amount, in the units of `NUTRIENTS`. */
  nutrition: Record<Nutrient, number>
}

export const categories = Object.keys(FOOD_SEEDS).map((name, index) => ({ id: index + 1, name }))

export const foods = categories.flatMap(({ id, name }) =>
  FOOD_SEEDS[name].map((seed, index) => createFood(seed, id, index)),
)

function createFood(seed: FoodSeed, categoryId: number, indexInCategory: number): Food {
  const { name, picture, light, nutrition, unit = '克' } = seed
  // The mock server draws the pictures. Their number selects the color of the background, and whether the food is
  // tilted: only multiples of 3 are upright.
  const pictureVariant = categoryId * 3
  return {
    id: categoryId * 100 + indexInCategory + 1,
    categoryId,
    name,
    image: `/static/goods/${picture}-${pictureVariant}.png`,
    trafficLightId: light,
    unit,
    nutrition: nameValues(nutrition),
  }
}

/** Returns the values of a seed by the keys of their nutrients. */
function nameValues(values: FoodSeed['nutrition']): Record<Nutrient, number> {
  const entries = NUTRIENTS.map(({ key }, index) => [key, values[index]])
  return Object.fromEntries(entries)
}

export const findFood = (id: number | string | undefined) => foods.find((food) => food.id === Number(id))

/** Returns the food with this name, for the seed data of other tables. */
export const getSeedFood = (name: string): Food => foods.find((food) => food.name === name)!
