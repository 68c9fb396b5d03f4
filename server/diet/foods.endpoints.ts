/** The catalogue of foods, and the user's favorites in it. */

import { FOOD_LIST_TYPE } from '../../src/apis/records/diet'
import { defineEndpoints } from '../core/endpoints'
import { getOrCreate, paginate } from '../core/lists'
import { getFavoriteFoods } from './diary'
import { categories, foods, NUTRIENTS, STANDARD_AMOUNT, TRAFFIC_LIGHTS, type Food } from './foods'
import { requireFood, toFoodItem } from './foodItem'

const ADD_FAVORITE = '1'

export default defineEndpoints({
  getFoodDataType: () => categories,

  getFoodList: ({ db, fields, user }) => {
    const favoriteIds = (user && getFavoriteFoods(db).get(user.userId)) ?? new Set()
    const isInList = ({ id, name, categoryId }: Food) => {
      if (Number(fields.type) === FOOD_LIST_TYPE.FAVORITES) return favoriteIds.has(id)
      if (Number(fields.type) === FOOD_LIST_TYPE.CATEGORY) return categoryId === Number(fields.typeId)
      return name.includes(fields.foodName ?? '')
    }
    const page = paginate(foods.filter(isInList), fields.currentPage, fields.pageSize)
    return page.map((food) => toFoodItem({ food, weight: STANDARD_AMOUNT }, favoriteIds.has(food.id)))
  },

  getFoodCollect: ({ db, fields, requireUser }) => {
    const favoriteIds = getOrCreate(getFavoriteFoods(db), requireUser().userId, () => new Set<number>())
    const food = requireFood(fields.id)
    if (fields.type === ADD_FAVORITE) favoriteIds.add(food.id)
    else favoriteIds.delete(food.id)
  },

  getFoodInfo: ({ fields }) => {
    const { name, image, unit, trafficLightId, values } = requireFood(fields.id)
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
      ...TRAFFIC_LIGHTS[trafficLightId],
      foodNutritionVO: Object.fromEntries(nutrients),
    }
  },

  foodGramCalculate: () => ({ image: '/static/diet/portions.png' }),
})
