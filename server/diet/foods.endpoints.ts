/** The mock server's endpoints for the catalogue of foods, and for the user's favorites in it. */

import { FOOD_LIST_TYPE } from '../../src/apis/records/diet'
import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getFavoriteIds } from './favorites'
import { categories, foods, NUTRIENTS, STANDARD_AMOUNT, TRAFFIC_LIGHT_ADVICE, type Food } from './foods'
import { requireFood, toFoodItem } from './foodItem'

/** The `type` of a `getFoodCollect` request that adds a favorite. Any other type removes it. */
const ADD_FAVORITE = 1

export default defineEndpoints({
  /** The categories of the foods. */
  getFoodDataType: () => categories,

  /**
   * One page of a list of foods: the user's favorites, a category, or the whole catalogue. Only in the whole catalogue,
   * the user can search for a name.
   */
  getFoodList: ({ db, fields, user }) => {
    const favoriteIds = user ? getFavoriteIds(db, user.userId) : new Set<number>()
    const listType = Number(fields.type)
    const isInList = ({ id, name, categoryId }: Food) => {
      if (listType === FOOD_LIST_TYPE.FAVORITES) return favoriteIds.has(id)
      if (listType === FOOD_LIST_TYPE.CATEGORY) return categoryId === Number(fields.typeId)
      const searchedName = fields.foodName ?? ''
      return name.includes(searchedName)
    }
    const page = paginate(foods.filter(isInList), fields.currentPage, fields.pageSize)
    return page.map((food) => toFoodItem({ food, weight: STANDARD_AMOUNT }, { isFavorite: favoriteIds.has(food.id) }))
  },

  /** Adds a food to the user's favorites, or removes it. */
  getFoodCollect: ({ db, fields, requireUser }) => {
    const favoriteIds = getFavoriteIds(db, requireUser().userId)
    const food = requireFood(fields.id)
    if (Number(fields.type) === ADD_FAVORITE) favoriteIds.add(food.id)
    else favoriteIds.delete(food.id)
  },

  /** A food with all its nutrition values. */
  getFoodInfo: ({ fields }) => {
    const { name, image, unit, trafficLightId, nutrition } = requireFood(fields.id)
    const { edibleSuggestion, explain } = TRAFFIC_LIGHT_ADVICE[trafficLightId]
    return {
      name,
      image,
      unit,
      unitNum: STANDARD_AMOUNT,
      foodTrafficLightId: trafficLightId,
      edibleSuggestion,
      explain,
      foodNutritionVO: formatNutrition(nutrition),
    }
  },

  /** A picture that helps the user to estimate the weight of a portion. */
  foodGramCalculate: () => ({ image: '/static/diet/portions.png' }),
})

/** Returns texts such as "热量,52千卡", which the app splits at the comma. A value of 0 has no unit. */
function formatNutrition(nutrition: Food['nutrition']): Record<string, string> {
  const texts = NUTRIENTS.map(({ key, label, unit }) => {
    const amount = nutrition[key] === 0 ? '0' : `${nutrition[key]}${unit}`
    return [key, `${label},${amount}`]
  })
  return Object.fromEntries(texts)
}
