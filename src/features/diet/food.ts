import type { FoodItem } from '@/apis/records/diet'

export interface Light {
  name: string
  colour: string
}

const RED = { name: '红灯', colour: '#FF5C56' }
const LIGHTS: Partial<Record<number, Light>> = {
  1: { name: '绿灯', colour: '#00CF63' },
  2: { name: '黄灯', colour: '#FAC506' },
  3: RED,
}

/** The catalogue shows no light for a value that it doesn't know. */
export const knownLight = (id = 0) => LIGHTS[id]
/** Everywhere else that counts as red. */
export const lightOf = (id?: number) => knownLight(id) ?? RED

export const amountOf = ({ unitNum, unit = '' }: Pick<FoodItem, 'unitNum' | 'unit'>) => `${unitNum ?? ''}${unit}`

const withDecimal = (value: number) => (String(value).includes('.') ? value : `${value}.0`)

/** How each list writes a food's values. */
const MANNERS = {
  day: { figure: (value: number) => `${value}`, between: '｜' },
  cart: { figure: (value: number) => ` ${value}`, between: ' | ' },
  catalogue: { figure: (value: number) => ` ${withDecimal(value)}`, between: ' | ' },
}

/** "热量 52.0千卡 | 碳水 13.7克 | 100克", without what is 0. */
export function factsOf(food: FoodItem, list: keyof typeof MANNERS): string {
  const { figure, between } = MANNERS[list]
  const { cal, carbohydrate } = food
  return [cal && `热量${figure(cal)}千卡`, carbohydrate && `碳水${figure(carbohydrate)}克`, amountOf(food)]
    .filter(Boolean)
    .join(between)
}
