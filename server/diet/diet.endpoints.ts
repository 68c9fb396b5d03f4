import { FOOD_LIST, type DietLesson, type FoodItem } from '../../src/apis/records/diet'
import { amountIn, coverageOf, diary, eatenBy, splitOf, worksOf, type Portion } from './diary'
import { categories, foodOf, foods, LIGHTS, NUTRIENTS, STANDARD_AMOUNT, type Food, type Nutrient } from './foods'
import { refusedWordsIn, writer } from '../world/circle/conduct'
import { FORUM } from '../world/circle/forums'
import { publishPost } from '../world/circle/posts'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { keptIn } from '../core/rows'
import { html, webPage } from '../core/webPage'
import { columnOf, offered } from '../world/lessons/content'
import { dayOf, marksAmong, today } from '../world/plans/days'

const NUTRITION = 2 // among the lessons' categories
const MOST = { foods: 99, weight: 2000, pictures: 9 }

const named = (id: string) => foodOf(id) ?? refuse(1, '食物不存在')

function rowOf(portion: Portion, liked?: boolean): Said<FoodItem> {
  const { food, weight } = portion
  // Cut after one decimal, as the cart shows it; the crumb makes up for the binary fractions.
  const amount = (nutrient: Nutrient) => Math.floor(amountIn([portion], nutrient) * 10 + 1e-6) / 10
  return {
    foodId: food.id,
    foodName: food.name,
    foodImage: food.image,
    cal: amount('cal'),
    carbohydrate: amount('carbohydrate'),
    unitNum: weight,
    unit: food.unit,
    foodTrafficLightId: food.light,
    collect: liked === undefined ? undefined : Number(liked),
  }
}

const askedDay = ({ world, fields, member }: Call) => dayOf(world, fields.flagDate, member?.userId)
const portionsOf = (call: Call) => eatenBy(call.world, call.member?.userId).filter(({ day }) => day === askedDay(call))

/** One row a food, however often it was eaten. */
function helpings(portions: Portion[]): Portion[] {
  const rows = new Map<number, Portion>()
  for (const { food, weight } of portions) keptIn(rows, food.id, () => ({ food, weight: 0 })).weight += weight
  return [...rows.values()]
}

/** The day that something is added to. */
function openDay({ world, fields, me }: Call) {
  const day = dayOf(world, fields.addTime, me().userId)
  // A phone east of us may be a day ahead.
  return day > today(world, me().userId) + 1 ? refuse(1, '不能记录未来的饮食') : day
}

function lessons(): Said<DietLesson>[] {
  const about = (kind: 'audio' | 'course') => offered(kind).filter(({ category }) => category === NUTRITION)
  return [
    ...about('course')
      .slice(0, 3)
      .map(({ id, title, columnId }) => ({ id, name: title, type: 2, teacherId: columnOf(columnId)?.writerId })),
    ...about('audio')
      .slice(0, 2)
      .map(({ id, title }) => ({ id, name: title, type: 1, teacherId: undefined })),
  ]
}

const GUIDELINES = [
  ['食物多样', '每天吃12种以上食物，谷类为主，粗细搭配。'],
  ['多吃蔬果和奶豆', '餐餐有蔬菜，天天有水果，每天300毫升奶。'],
  ['鱼禽蛋肉要适量', '优先选鱼和禽，少吃肥肉和腌制肉。'],
  ['少盐少油少糖', '每天盐不超过5克，用白开水代替甜饮料。'],
  ['规律进餐，天天运动', '好好吃早餐，每天走六千步。'],
]

export default family({
  foodHomePage: (call) => {
    const portions = portionsOf(call)
    const works = worksOf(call.world, call.member?.userId, askedDay(call))
    const worksVOList = works.map(({ postId, images }) => ({ id: postId, image: images[0] })).reverse()
    const eaten = portions.length > 0
    return {
      worksVOList,
      dietaryPatternVO: eaten ? splitOf(portions) : undefined,
      nutrientElementVO: eaten ? coverageOf(portions) : undefined,
      relevanceContentVOList: eaten ? lessons() : undefined,
    }
  },

  foodHomePageList: (call) =>
    pageOf(helpings(portionsOf(call)), call.fields.currentPage, call.fields.pageSize).map((portion) => rowOf(portion)),

  getFoodDataFlag: (call) => {
    const days = eatenBy(call.world, call.member?.userId).map(({ day }) => day)
    return { flagDateList: marksAmong(days, askedDay(call), call.fields.type) }
  },

  getFoodDataType: () => categories,

  getFoodList: ({ world, fields, member }) => {
    const liked = diary(world).favourites.get(member?.userId ?? 0) ?? new Set()
    const fits = ({ id, name, categoryId }: Food) => {
      if (Number(fields.type) === FOOD_LIST.FAVOURITES) return liked.has(id)
      if (Number(fields.type) === FOOD_LIST.CATEGORY) return categoryId === Number(fields.typeId)
      return name.includes(fields.foodName ?? '')
    }
    return pageOf(foods.filter(fits), fields.currentPage, fields.pageSize).map((food) =>
      rowOf({ food, weight: STANDARD_AMOUNT }, liked.has(food.id)),
    )
  },

  getFoodCollect: ({ world, fields, me }) => {
    const { favourites } = diary(world)
    const liked = favourites.get(me().userId) ?? new Set<number>()
    if (fields.type === '1') liked.add(named(fields.id).id)
    else liked.delete(named(fields.id).id)
    favourites.set(me().userId, liked)
  },

  getFoodInfo: ({ fields }) => {
    const { name, image, unit, light, values } = named(fields.id)
    const table = NUTRIENTS.map(({ key, label, unit }) => [key, `${label},${values[key] && values[key] + unit}`])
    return {
      name,
      image,
      unit,
      unitNum: STANDARD_AMOUNT,
      foodTrafficLightId: light,
      ...LIGHTS[light],
      foodNutritionVO: Object.fromEntries(table),
    }
  },

  foodGramCalculate: () => ({ image: '/static/diet/portions.png' }),

  selectFood: (call) => {
    const { foodIds = '', foodWeight = '' } = call.fields
    const { userId } = call.me()
    const day = openDay(call)
    const weights = foodWeight.split(',').map(Number)
    const portions = foodIds.split(',').map((id, i) => ({ food: named(id), weight: weights[i] }))
    if (portions.length > MOST.foods) refuse(1, '单次添加已达上限')
    if (!portions.every(({ weight }) => weight > 0 && weight <= MOST.weight)) refuse(1, '食物重量有误')
    // The cart comes newest first.
    diary(call.world).eaten.push(...portions.reverse().map((portion) => ({ ...portion, userId, day })))
  },

  publishWorks: (call) => {
    const { content = '', imgList = '' } = call.fields
    const { userId } = writer(call)
    const day = openDay(call)
    const images = imgList.split(',').filter(Boolean)
    if (!content.trim() || !images.length || images.length > MOST.pictures) refuse(1, '请填写心得，并上传1至9张图片')
    const sensitiveWord = refusedWordsIn(content)
    if (sensitiveWord.length) return { state: false, sensitiveWord }
    const { postId } = publishPost(call.world, { userId, forumId: FORUM.DIET, content, images })
    diary(call.world).workDays.set(postId, day)
    return { state: true, sensitiveWord: undefined }
  },

  '/diet-guideline': webPage(() => ({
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
