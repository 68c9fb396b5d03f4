/** Endpoints for the food diary. */

import { endpoint } from './endpoint'
import type { TextVerdict } from './records/common'
import type { FoodCategory, FoodDates, FoodDaySummary, FoodDetail, FoodItem } from './records/diet'

export const getFoodDataFlag = endpoint<FoodDates>('/vlmr/web/activity/4.0.500/food/getFoodDataFlag')
export const selectFood = endpoint('/vlmr/web/activity/4.0.500/food/selectFood')
export const publishWorks = endpoint<TextVerdict>('/vlmr/web/activity/4.0.500/food/publishWorks')
export const foodHomePage = endpoint<FoodDaySummary>('/vlmr/web/activity/4.0.500/food/foodHomePage')
export const foodHomePageList = endpoint<FoodItem[]>('/vlmr/web/activity/4.0.500/food/foodHomePageList')

export const getFoodCollect = endpoint('/vlmr/web/activity/4.0.500/food/getFoodCollect')
export const getFoodDataType = endpoint<FoodCategory[]>('/vlmr/web/activity/4.0.500/food/getFoodDataType')
export const getFoodInfo = endpoint<FoodDetail>('/vlmr/web/activity/4.0.500/food/getFoodInfo')
export const getFoodList = endpoint<FoodItem[]>('/vlmr/web/activity/4.0.500/food/getFoodList')
export const foodGramCalculate = endpoint<{ image?: string }>('/vlmr/web/activity/4.0.500/food/foodGramCalculate')
