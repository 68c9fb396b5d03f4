/** Which foods a list shows. */
export const FOOD_LIST = { ALL: 1, CATEGORY: 2, FAVOURITES: 3 } as const

/** A food, with its values for `unitNum` of it: the standard amount in the catalogue, the weight in a cart or a day. */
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
  /** 1 among the member's favourites. */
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
  /** Each as "label,amount". */
  foodNutritionVO?: Record<string, string>
}

/** Shares of the day's energy, from 0 to 1. */
export interface DietSplit {
  protein?: number
  carbohydrate?: number
  fat?: number
}

/** How much of a day's need is met; 1 is all of it. */
export interface NutrientCoverage extends DietSplit {
  mineralSubstance?: number
  vitamin?: number
  dietaryFiber?: number
}

export interface DietLesson {
  id: number
  name?: string
  /** 1 audio lesson, 2 course. */
  type: number
  teacherId?: number
}

export interface DietWork {
  /** Its post in the circle. */
  id: number
  image?: string
}

export interface FoodDaySummary {
  dietaryPatternVO?: DietSplit
  nutrientElementVO?: NutrientCoverage
  relevanceContentVOList?: DietLesson[]
  worksVOList?: DietWork[]
}

export interface FoodDates {
  flagDateList?: Array<number | string>
}
