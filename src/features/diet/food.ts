import type { FoodItem } from '@/apis/records/diet'

/** A green, yellow or red light that rates a food. */
export interface TrafficLight {
  name: string
  color: string
}

const RED_LIGHT = { name: '红灯', color: '#FF5C56' }
/** By the server's `foodTrafficLightId`. */
const TRAFFIC_LIGHTS: Partial<Record<number, TrafficLight>> = {
  1: { name: '绿灯', color: '#00CF63' },
  2: { name: '黄灯', color: '#FAC506' },
  3: RED_LIGHT,
}

/** Use this in the catalogue of foods, which shows no traffic light if the id is unknown. */
export const findTrafficLight = (id = 0) => TRAFFIC_LIGHTS[id]
/** Use this everywhere else, where an unknown id counts as red. */
export const getTrafficLight = (id?: number) => findTrafficLight(id) ?? RED_LIGHT

/** The amount to which the values of a food refer, such as "100克". */
export const formatAmount = ({ unitNum, unit = '' }: Pick<FoodItem, 'unitNum' | 'unit'>) => `${unitNum ?? ''}${unit}`

/** Returns 52 as "52.0", and leaves 13.7 as it is. */
const withDecimal = (value: number) => (String(value).includes('.') ? value : `${value}.0`)

/** How each list of foods formats the nutrition values. */
const LIST_FORMATS = {
  day: { formatValue: (value: number) => `${value}`, separator: '｜' },
  cart: { formatValue: (value: number) => ` ${value}`, separator: ' | ' },
  catalogue: { formatValue: (value: number) => ` ${withDecimal(value)}`, separator: ' | ' },
}

/** Returns a text such as "热量 52.0千卡 | 碳水 13.7克 | 100克", without the values that are 0. */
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
