/** The `type` of a request for foods. */
export const FOOD_LIST = { ALL: 1, CATEGORY: 2, FAVOURITES: 3 } as const

/**
 * A food. Its values are for the amount `unitNum`. In the catalogue that is a standard amount, and in the cart or the diary
 * what the user has eaten.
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
  unit?: string
  /** 1 green, 2 yellow, 3 red. */
  foodTrafficLightId?: number
  /** 1 if the food is one of the user's favourites. */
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
  edibleSuggestion?: string
  explain?: string
  /** Each value has the form "label,amount", such as "热量,52千卡". */
  foodNutritionVO?: Record<string, string>
}

/** How the energy of a day divides into the nutrients, as shares from 0 to 1. */
export interface DietSplit {
  protein?: number
  carbohydrate?: number
  fat?: number
}

/** How much of the daily need is covered. 1 means all of it. */
export interface NutrientCoverage extends DietSplit {
  mineralSubstance?: number
  vitamin?: number
  dietaryFiber?: number
}

export interface DietLesson {
  id: number
  name?: string
  /** 1: audio lesson, 2: course. */
  type: number
  teacherId?: number
}

/** A dish that the user has published. */
export interface DietWork {
  /** The id of its post in the learning circle. */
  id: number
  image?: string
}

export interface FoodDaySummary {
  dietaryPatternVO?: DietSplit
  nutrientElementVO?: NutrientCoverage
  relevanceContentVOList?: DietLesson[]
  worksVOList?: DietWork[]
}

/** The days on which the user has eaten something. */
export interface FoodDates {
  flagDateList?: Array<number | string>
}
