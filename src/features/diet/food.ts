/** How the app shows a food: its traffic light, and the text with its nutrition values. */

import type { FoodItem } from '@/apis/records/diet'

/** The height of `FoodRow` in a list, in rpx. */
export const FOOD_ROW_HEIGHT = 136

/** A green, yellow or red light that rates a food. */
export interface TrafficLight {
  name: string
  color: string
}

const RED_LIGHT = { name: '红灯', color: '#FF5C56' }

/** The keys are the values of the server's `foodTrafficLightId`. */
const TRAFFIC_LIGHTS: Partial<Record<number, TrafficLight>> = {
  1: { name: '绿灯', color: '#00CF63' },
  2: { name: '黄灯', color: '#FAC506' },
  3: RED_LIGHT,
}

/** Returns the traffic light of a food, or `undefined` if the id is unknown. The catalogue then shows none. */
export const findTrafficLight = (id?: number) => (id === undefined ? undefined : TRAFFIC_LIGHTS[id])

/** Returns the traffic light of a food for the diary and the food's own page, where an unknown id counts as red. */
export const getTrafficLightOrRed = (id?: number) => findTrafficLight(id) ?? RED_LIGHT

/** The amount to which the values of a food refer, such as "100克". */
export const formatAmount = ({ unitNum, unit = '' }: Pick<FoodItem, 'unitNum' | 'unit'>) => `${unitNum ?? ''}${unit}`

/** Returns 52 as "52.0", and leaves 13.7 as it is. */
const withDecimal = (value: number) => (Number.isInteger(value) ? `${value}.0` : `${value}`)

/** The lists of foods were designed with different formats, which also differ in their spaces. */
const LIST_FORMATS = {
  // 热量52千卡｜100克
  diary: { formatValue: (value: number) => `${value}`, separator: '｜' },
  // 热量 52千卡 | 100克
  cart: { formatValue: (value: number) => ` ${value}`, separator: ' | ' },
  // 热量 52.0千卡 | 100克
  catalogue: { formatValue: (value: number) => ` ${withDecimal(value)}`, separator: ' | ' },
}

/**
 * Returns a food's energy, carbohydrates and amount in the format of the list. For the catalogue, this is a text like
 * "热量 52.0千卡 | 碳水 13.7克 | 100克". Leaves out values of 0.
 */
export function formatFoodFacts(food: FoodItem, list: keyof typeof LIST_FORMATS): string {
  const { cal, carbohydrate } = food
  const { formatValue, separator } = LIST_FORMATS[list]
  const facts = [
    cal && `热量${formatValue(cal)}千卡`,
    carbohydrate && `碳水${formatValue(carbohydrate)}克`,
    formatAmount(food),
  ]
  return facts.filter(Boolean).join(separator)
}
