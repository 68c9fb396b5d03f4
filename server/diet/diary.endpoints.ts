/** The endpoints for the user's food diary, and for the dishes that the user publishes for a day. */

import { MAX_PICTURES } from '../../src/apis/records/circle'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { getOrCreate, paginate } from '../core/lists'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { publishPost } from '../database/circle/posts'
import { getMarkedDates, getToday, parseDay, type Day } from '../database/plans/days'
import { getAllDiaryEntries, getDiaryEntries, type Portion } from './diary'
import { getDishes, setDishDay } from './dishes'
import { requireFood, toFoodItem } from './foodItem'
import { calculateCoverage, calculateEnergyShares } from './nutrition'
import { getRecommendedLessons } from './recommendedLessons'

const MAX_FOODS = 99

/** In grams or milliliters. */
const MAX_WEIGHT = 2000

export default defineEndpoints({
  /** The charts, dishes and recommended lessons of a day. */
  foodHomePage: (call) => {
    const portions = getRequestedPortions(call)
    const latestDishesFirst = getDishes(call.db, call.user?.userId, getRequestedDay(call)).reverse()
    const hasEaten = portions.length > 0
    return {
      worksVOList: latestDishesFirst.map(({ postId, images }) => ({ id: postId, image: images[0] })),
      // On a day without foods, the following fields are missing.
      dietaryPatternVO: calculateEnergyShares(portions),
      nutrientElementVO: hasEaten ? calculateCoverage(portions) : undefined,
      relevanceContentVOList: hasEaten ? getRecommendedLessons() : undefined,
    }
  },

  /** The foods that the user has eaten on a day. */
  foodHomePageList: (call) => {
    const portions = combinePortions(getRequestedPortions(call))
    return paginate(portions, call.fields.currentPage, call.fields.pageSize).map((portion) => toFoodItem(portion))
  },

  /** The days that the calendar marks, because the user has eaten something. */
  getFoodDataFlag: (call) => {
    const days = getDiaryEntries(call.db, call.user?.userId).map(({ day }) => day)
    return { flagDateList: getMarkedDates(days, getRequestedDay(call), call.fields.type) }
  },

  /** Adds foods to the diary. */
  selectFood: (call) => {
    const { foodIds = '', foodWeight = '' } = call.fields
    const { userId } = call.requireUser()
    const day = getEntryDay(call)
    const foods = foodIds.split(',').map(requireFood)
    const weights = foodWeight.split(',').map(Number)
    if (foods.length > MAX_FOODS) throwRejection('单次添加已达上限')
    const hasValidWeights = weights.every((weight) => weight > 0 && weight <= MAX_WEIGHT)
    if (weights.length !== foods.length || !hasValidWeights) throwRejection('食物重量有误')

    const entries = foods.map((food, index) => ({ food, weight: weights[index], userId, day }))
    // The app sends the newest food first, and the diary starts with the oldest one.
    getAllDiaryEntries(call.db).push(...entries.reverse())
  },

  /** Publishes a post with photos of a dish. */
  publishWorks: (call) => {
    const { content = '', imgList = '' } = call.fields
    const { userId } = requireWriter(call)
    const day = getEntryDay(call)
    const images = imgList.split(',').filter(Boolean)
    const hasValidImages = images.length > 0 && images.length <= MAX_PICTURES
    if (!content.trim() || !hasValidImages) throwRejection(`请填写心得，并上传1至${MAX_PICTURES}张图片`)
    const forbiddenWords = findForbiddenWords(content)
    if (forbiddenWords.length) return { state: false, sensitiveWord: forbiddenWords }
    const { postId } = publishPost(call.db, { userId, forumId: FORUM.DIET, content, images })
    setDishDay(call.db, postId, day)
    return { state: true, sensitiveWord: undefined }
  },
})

const getRequestedDay = ({ db, fields, user }: Call): Day => parseDay(db, fields.flagDate, user?.userId)

function getRequestedPortions(call: Call): Portion[] {
  const requestedDay = getRequestedDay(call)
  return getDiaryEntries(call.db, call.user?.userId).filter(({ day }) => day === requestedDay)
}

/** Combines all portions of the same food into one. */
function combinePortions(portions: Portion[]): Portion[] {
  const portionsByFoodId = new Map<number, Portion>()
  for (const { food, weight } of portions) {
    const combinedPortion = getOrCreate(portionsByFoodId, food.id, () => ({ food, weight: 0 }))
    combinedPortion.weight += weight
  }
  return [...portionsByFoodId.values()]
}

/** Returns the day to which the user adds something. Rejects the request if that day is in the future. */
function getEntryDay({ db, fields, requireUser }: Call): Day {
  const { userId } = requireUser()
  const day = parseDay(db, fields.addTime, userId)
  // Tomorrow is allowed: the user may be further east than the server assumes, where tomorrow has already begun.
  const latestDay = getToday(db, userId) + 1
  if (day > latestDay) throwRejection('不能记录未来的饮食')
  return day
}
