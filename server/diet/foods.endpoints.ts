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

  getFoodList: ({ db, fields, user }) => {
    const favoriteIds = user ? getFavoriteIds(db, user.userId) : new Set<number>()
    const listType = Number(fields.type)
    const isInList = ({ id, name, categoryId }: Food) => {
      if (listType === FOOD_LIST_TYPE.FAVORITES) return favoriteIds.has(id)
      if (listType === FOOD_LIST_TYPE.CATEGORY) return categoryId === Number(fields.typeId)
      return name.includes(fields.foodName ?? '') // A search.
    }
    const page = paginate(foods.filter(isInList), fields.currentPage, fields.pageSize)
    return page.map((food) => toFoodItem({ food, weight: STANDARD_AMOUNT }, favoriteIds.has(food.id)))
  },

  /** Adds a food to the user's favorites, or removes it. */
  getFoodCollect: ({ db, fields, requireUser }) => {
    const favoriteIds = getFavoriteIds(db, requireUser().userId)
    const food = requireFood(fields.id)
    if (Number(fields.type) === ADD_FAVORITE) favoriteIds.add(food.id)
    else favoriteIds.delete(food.id)
  },

  getFoodInfo: ({ fields }) => {
    const { name, image, unit, trafficLightId, values } = requireFood(fields.id)
    // The app expects texts such as "热量,52千卡", and splits them at the comma. A value of 0 has no unit.
    const nutrients = NUTRIENTS.map(({ key, label, unit: nutrientUnit }) => {
      const amount = values[key] === 0 ? '0' : `${values[key]}${nutrientUnit}`
      return [key, `${label},${amount}`]
    })
    return {
      name,
      image,
      unit,
      unitNum: STANDARD_AMOUNT,
      foodTrafficLightId: trafficLightId,
      ...TRAFFIC_LIGHT_ADVICE[trafficLightId],
      foodNutritionVO: Object.fromEntries(nutrients),
    }
  },

  /** A picture that helps the user to estimate the weight of a portion. */
  foodGramCalculate: () => ({ image: '/static/diet/portions.png' }),
})
