/** Endpoints for the food diary. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type { TextVerdict } from './records/common'
import type { FoodCategory, FoodDates, FoodDaySummary, FoodDetail, FoodItem } from './records/diet'

// The diary

/** The nutrients and the dishes of a day. */
export const foodHomePage = endpoint<FoodDaySummary>('/vlmr/web/activity/4.0.500/food/foodHomePage')
/** The foods that the user has eaten on a day. */
export const foodHomePageList = endpoint<FoodItem[]>('/vlmr/web/activity/4.0.500/food/foodHomePageList')
/** The days that have an entry. */
export const getFoodDataFlag = endpoint<FoodDates>('/vlmr/web/activity/4.0.500/food/getFoodDataFlag')
/** Adds foods to a day. */
export const selectFood = endpoint('/vlmr/web/activity/4.0.500/food/selectFood')
/** Publishes a photo of a meal in the learning circle. */
export const publishWorks = endpoint<TextVerdict>('/vlmr/web/activity/4.0.500/food/publishWorks')

// Foods

/** The foods of a category, the user's favorites, or the results of a search. */
export const getFoodList = endpoint<FoodItem[]>('/vlmr/web/activity/4.0.500/food/getFoodList')
/** The categories of foods. */
export const getFoodDataType = endpoint<FoodCategory[]>('/vlmr/web/activity/4.0.500/food/getFoodDataType')
export const getFoodInfo = endpoint<FoodDetail>('/vlmr/web/activity/4.0.500/food/getFoodInfo')
/** Adds a food to the user's favorites, or removes it. */
export const getFoodCollect = endpoint('/vlmr/web/activity/4.0.500/food/getFoodCollect')
/** A picture that helps to estimate portions. */
export const foodGramCalculate = endpoint<{ image?: string }>('/vlmr/web/activity/4.0.500/food/foodGramCalculate')
