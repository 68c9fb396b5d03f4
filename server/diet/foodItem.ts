import type { FoodItem } from '../../src/apis/records/diet'
import { throwRejection, type Complete } from '../core/endpoints'
import type { Portion } from './diary'
import { findFood, type Food } from './foods'
import { sumNutrient } from './nutrition'

export const requireFood = (id: string): Food => findFood(id) ?? throwRejection('食物不存在')

/** Returns a portion as the app receives it. Only the catalogue tells whether a food is one of the user's favorites. */
export function toFoodItem(portion: Portion, { isFavorite }: { isFavorite?: boolean } = {}): Complete<FoodItem> {
  const { food, weight } = portion
  return {
    foodId: food.id,
    foodName: food.name,
    foodImage: food.image,
    cal: cutToTenths(sumNutrient([portion], 'cal')),
    carbohydrate: cutToTenths(sumNutrient([portion], 'carbohydrate')),
    unitNum: weight,
    unit: food.unit,
    foodTrafficLightId: food.trafficLightId,
    collect: isFavorite === undefined ? undefined : Number(isFavorite),
  }
}

/** Cuts a number off after one decimal, like the app's cart. Without the small addition, 2.1 could become 2.0. */
const cutToTenths = (value: number) => Math.floor(value * 10 + 1e-6) / 10
