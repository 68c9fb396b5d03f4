/**
 * The food diary: users record what they have eaten, and see how it covers their daily needs. Field names are the
 * server's.
 */

import type { CodeOf } from '@/utils/codes'
import type { ServerTime } from './common'

/** The `type` of a request for foods: from which list they come. */
export const FOOD_LIST_TYPE = { ALL: 1, CATEGORY: 2, FAVORITES: 3 } as const

/**
 * A food, with its nutrition values for the amount `unitNum`. In the catalogue, this is a standard amount. In the cart
 * and in the diary, it is the amount that the user has eaten.
 */
export interface FoodItem {
  foodId: number
  foodName?: string
  foodImage?: string
  /** In kilocalories. */
  cal?: number
  /** In grams. */
  carbohydrate?: number
  unitNum?: number
  /** The unit of the amount, such as "克". */
  unit?: string
  /** How healthy the food is: 1 for a green traffic light, 2 for yellow, 3 for red. */
  foodTrafficLightId?: number
  /** 1 if the food is one of the user's favorites. */
  collect?: number
}

export interface FoodCategory {
  id: number
  name?: string
}

export interface FoodDetail {
  name?: string
  image?: string
  unitNum?: number
  unit?: string
  foodTrafficLightId?: number
  /** What the color of the traffic light means, such as "适量食用". */
  edibleSuggestion?: string
  explain?: string
  /** Each value has the form "label,amount", such as "热量,52千卡". */
  foodNutritionVO?: Record<string, string>
}

/** How much of a day's energy comes from each nutrient, as shares from 0 to 1. */
export interface EnergyShares {
  protein?: number
  carbohydrate?: number
  fat?: number
}

/** How much of the daily need the user has covered. 1 means all of it. */
export interface NutrientCoverage {
  protein?: number
  carbohydrate?: number
  fat?: number
  mineralSubstance?: number
  vitamin?: number
  dietaryFiber?: number
}

/** The `type` of a recommended lesson. */
export const DIET_LESSON_TYPE = { AUDIO: 1, COURSE: 2 } as const

/** A lesson about nutrition that the diary recommends. */
export interface DietLesson {
  id: number
  name?: string
  type: CodeOf<typeof DIET_LESSON_TYPE>
  teacherId?: number
}

/** A photo of a dish (作品) that the user has published for a day. The server calls it a work. */
export interface DietDish {
  /** The id of the post in the learning circle that contains the photo. */
  id: number
  image?: string
}

export interface FoodDaySummary {
  /** Missing if the user has eaten nothing on this day. */
  dietaryPatternVO?: EnergyShares
  /** Missing if the user has eaten nothing on this day. */
  nutrientElementVO?: NutrientCoverage
  relevanceContentVOList?: DietLesson[]
  worksVOList?: DietDish[]
}

/** The days on which the user has eaten something. */
export interface FoodDates {
  flagDateList?: ServerTime[]
}
