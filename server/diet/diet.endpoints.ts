/*
 * Serves the food diary: what a user ate on a day, the charts and lessons for it, the food
 * catalogue with favourites, dish posts and a guideline page. Reading handlers also work without a
 * user, while the ones that change something require one. The state lives in `diary(db)`, which
 * holds the eaten portions, the favourites and the day of each published dish. Handlers that write
 * check their input first and store last, so a rejected request adds no portions and no post.
 */
import { FOOD_LIST, type DietLesson, type FoodItem } from '../../src/apis/records/diet'
import { calculateCoverage, calculateEnergySplit, diary, eatenBy, sumNutrient, worksOf, type Portion } from './diary'
import {
  categories,
  foodOf,
  foods,
  NUTRIENTS,
  STANDARD_AMOUNT,
  TRAFFIC_LIGHTS,
  type Food,
  type Nutrient,
} from './foods'
import { findForbiddenWords, requireWriter } from '../database/circle/conduct'
import { FORUM } from '../database/circle/forums'
import { publishPost } from '../database/circle/posts'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { getOrCreate, paginate } from '../core/lists'
import { html, createPageHandler } from '../core/webPage'
import { findColumn } from '../database/lessons/columns'
import { getCatalogueLessons } from '../database/lessons/lessons'
import { parseDay, getMarkedDates, getToday } from '../database/plans/days'

/** The category of lessons about nutrition. */
const NUTRITION_CATEGORY = 2
const MAX_FOODS = 99
const MAX_WEIGHT = 2000
/**
 * The rejection text in `publishWorks` spells this limit out, so both must change together.
 */
const MAX_PICTURES = 9

/**
 * Callers use the result without a check, so they rely on `rejectRequest` not returning.
 */
const findFood = (id: string) => foodOf(id) ?? rejectRequest('食物不存在')

/**
 * The catalogue passes `isFavourite`, which becomes 1 or 0 in `collect`. Diary rows leave it out,
 * and `collect` stays undefined.
 */
function toFoodItem(portion: Portion, isFavourite?: boolean): Complete<FoodItem> {
  const { food, weight } = portion
  // Cuts off after one decimal, like the app's cart. Without the small addition, 2.1 could become 2.0.
  const getAmount = (nutrient: Nutrient) => Math.floor(sumNutrient([portion], nutrient) * 10 + 1e-6) / 10
  return {
    foodId: food.id,
    foodName: food.name,
    foodImage: food.image,
    cal: getAmount('cal'),
    carbohydrate: getAmount('carbohydrate'),
    unitNum: weight,
    unit: food.unit,
    foodTrafficLightId: food.trafficLightId,
    collect: isFavourite === undefined ? undefined : Number(isFavourite),
  }
}

const getRequestedDay = ({ db, fields, user }: Call) => parseDay(db, fields.flagDate, user?.userId)
const getPortionsOfDay = (call: Call) =>
  eatenBy(call.db, call.user?.userId).filter(({ day }) => day === getRequestedDay(call))

/** Combines all portions of the same food into one row. */
function combinePortions(portions: Portion[]): Portion[] {
  // A map keeps the order of insertion, so a food stays where it was first eaten.
  const rows = new Map<number, Portion>()
  for (const { food, weight } of portions) {
    // The row is a new object that starts at 0, so adding weights doesn't change the diary's own
    // entries. Portions of 200 and 250 of one food become a row of 450.
    const row = getOrCreate(rows, food.id, () => ({ food, weight: 0 }))
    row.weight += weight
  }
  return [...rows.values()]
}

/** Returns the day to which the user adds something. It can't be in the future. */
function getEntryDay({ db, fields, requireUser }: Call) {
  const day = parseDay(db, fields.addTime, requireUser().userId)
  // In a time zone further east, it may already be tomorrow.
  const latestDay = getToday(db, requireUser().userId) + 1
  // If today is day 100, then 101 is accepted and 102 is rejected.
  return day > latestDay ? rejectRequest('不能记录未来的饮食') : day
}

/**
 * Returns at most three courses followed by at most two audios. Only courses get a `teacherId`,
 * looked up through their column, and it is undefined if there is no such column.
 */
function getRecommendedLessons(): Complete<DietLesson>[] {
  const getLessons = (kind: 'audio' | 'course') =>
    getCatalogueLessons(kind).filter(({ categoryId }) => categoryId === NUTRITION_CATEGORY)
  const courses = getLessons('course').slice(0, 3)
  const audios = getLessons('audio').slice(0, 2)
  return [
    ...courses.map(({ id, title, columnId }) => ({
      id,
      name: title,
      type: 2,
      teacherId: findColumn(columnId)?.writerId,
    })),
    ...audios.map(({ id, title }) => ({ id, name: title, type: 1, teacherId: undefined })),
  ]
}

const GUIDELINES = [
  ['食物多样', '每天吃12种以上食物，谷类为主，粗细搭配。'],
  ['多吃蔬果和奶豆', '餐餐有蔬菜，天天有水果，每天300毫升奶。'],
  ['鱼禽蛋肉要适量', '优先选鱼和禽，少吃肥肉和腌制肉。'],
  ['少盐少油少糖', '每天盐不超过5克，用白开水代替甜饮料。'],
  ['规律进餐，天天运动', '好好吃早餐，每天走六千步。'],
]

export default defineEndpoints({
  foodHomePage: (call) => {
    const portions = getPortionsOfDay(call)
    const works = worksOf(call.db, call.user?.userId, getRequestedDay(call))
    const hasEaten = portions.length > 0
    // `map` creates a new array, so `reverse` doesn't reorder the one from `worksOf`.
    return {
      worksVOList: works.map(({ postId, images }) => ({ id: postId, image: images[0] })).reverse(),
      dietaryPatternVO: hasEaten ? calculateEnergySplit(portions) : undefined,
      nutrientElementVO: hasEaten ? calculateCoverage(portions) : undefined,
      relevanceContentVOList: hasEaten ? getRecommendedLessons() : undefined,
    }
  },

  foodHomePageList: (call) => {
    const rows = combinePortions(getPortionsOfDay(call))
    // Paging comes after combining, so a food can't appear on two pages. The arrow function keeps
    // the index that `map` passes along out of `isFavourite`.
    return paginate(rows, call.fields.currentPage, call.fields.pageSize).map((portion) => toFoodItem(portion))
  },

  getFoodDataFlag: (call) => {
    const days = eatenBy(call.db, call.user?.userId).map(({ day }) => day)
    return { flagDateList: getMarkedDates(days, getRequestedDay(call), call.fields.type) }
  },

  getFoodDataType: () => categories,

  getFoodList: ({ db, fields, user }) => {
    // A guest or a user without favourites gets an empty set, which isn't stored.
    const favourites = diary(db).favourites.get(user?.userId ?? 0) ?? new Set()
    const isInList = ({ id, name, categoryId }: Food) => {
      if (Number(fields.type) === FOOD_LIST.FAVOURITES) return favourites.has(id)
      if (Number(fields.type) === FOOD_LIST.CATEGORY) return categoryId === Number(fields.typeId)
      // Any other type searches the whole catalogue. Without a name the search text is empty,
      // which every name includes.
      return name.includes(fields.foodName ?? '')
    }
    const page = paginate(foods.filter(isInList), fields.currentPage, fields.pageSize)
    return page.map((food) => toFoodItem({ food, weight: STANDARD_AMOUNT }, favourites.has(food.id)))
  },

  getFoodCollect: ({ db, fields, requireUser }) => {
    // Unlike the lookup in `getFoodList`, this stores a new set, so that the change below is kept.
    const favourites = getOrCreate(diary(db).favourites, requireUser().userId, () => new Set<number>())
    const food = findFood(fields.id)
    // Every type except '1' removes the food. Repeating a request changes nothing, because a set
    // ignores duplicates and missing ids.
    if (fields.type === '1') favourites.add(food.id)
    else favourites.delete(food.id)
  },

  getFoodInfo: ({ fields }) => {
    const { name, image, unit, trafficLightId, values } = findFood(fields.id)
    // This `unit` belongs to the nutrient and hides the food's unit inside the callback.
    const nutrients = NUTRIENTS.map(({ key, label, unit }) => {
      const amount = values[key] === 0 ? '0' : `${values[key]}${unit}`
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

  selectFood: (call) => {
    const { foodIds = '', foodWeight = '' } = call.fields
    const { userId } = call.requireUser()
    const day = getEntryDay(call)
    const weights = foodWeight.split(',').map(Number)
    const portions = foodIds.split(',').map((id, i) => ({ food: findFood(id), weight: weights[i] }))
    if (portions.length > MAX_FOODS) rejectRequest('单次添加已达上限')
    // A missing weight is undefined and text becomes NaN. Both fail the comparisons, as does an
    // empty weight, which becomes 0.
    if (!portions.every(({ weight }) => weight > 0 && weight <= MAX_WEIGHT)) rejectRequest('食物重量有误')
    // The app sends the food that was added last first.
    const portionsInOrder = portions.reverse()
    diary(call.db).eaten.push(...portionsInOrder.map((portion) => ({ ...portion, userId, day })))
  },

  publishWorks: (call) => {
    const { content = '', imgList = '' } = call.fields
    const { userId } = requireWriter(call)
    const day = getEntryDay(call)
    // Splitting an empty string gives one empty item, which would otherwise count as an image.
    const images = imgList.split(',').filter(Boolean)
    if (!content.trim() || !images.length || images.length > MAX_PICTURES) rejectRequest('请填写心得，并上传1至9张图片')
    const sensitiveWord = findForbiddenWords(content)
    // Forbidden words are a regular answer that lists them, not a rejection, and nothing has been
    // published yet.
    if (sensitiveWord.length) return { state: false, sensitiveWord }
    const { postId } = publishPost(call.db, { userId, forumId: FORUM.DIET, content, images })
    // The day is stored under the id of the post, so the post has to be published first.
    diary(call.db).workDays.set(postId, day)
    return { state: true, sensitiveWord: undefined }
  },

  '/diet-guideline': createPageHandler(() => ({
    title: '膳食指南',
    body: html`<img src="/static/banner/food-2.png" alt="" />${GUIDELINES.map(
        ([title, text]) =>
          html`<section class="card">
            <h2>${title}</h2>
            <p>${text}</p>
          </section>`,
      )}`,
  })),
})
