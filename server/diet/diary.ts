import { sumOf } from '../core/rows'
import { foodOf, STANDARD_AMOUNT, type Food, type Nutrient } from './foods'
import { FORUM } from '../world/circle/forums'
import { shownPosts } from '../world/circle/posts'
import { seeded } from '../core/members'
import { slice, type World } from '../core/world'
import { dayAt, today, type Day } from '../world/plans/days'

/** What members ate, and what follows from it. */

export interface Portion {
  food: Food
  weight: number
}
interface Eaten extends Portion {
  userId: number
  day: Day
}

/** Weights by food: the first member's days take turns among these. */
const MENUS: Array<Record<number, number>> = [
  { 101: 200, 201: 60, 301: 250, 401: 150, 501: 180, 203: 80 },
  { 102: 80, 301: 250, 204: 120, 405: 200, 101: 250, 502: 120, 304: 20 },
  { 106: 300, 107: 220, 403: 150, 504: 100, 602: 30 },
]
const DAYS_AGO = [0, 1, 2, 4, 5, 7, 8, 11, 15, 16, 22, 29, 34]

export const diary = slice((world) => {
  const { userId } = seeded(world, 0)
  const eaten = DAYS_AGO.flatMap((ago) =>
    Object.entries(MENUS[ago % MENUS.length]).map(([id, weight]): Eaten => ({
      userId,
      day: today(world) - ago,
      food: foodOf(id)!,
      weight,
    })),
  )
  return {
    eaten,
    favourites: new Map([[userId, new Set([201, 301, 401])]]),
    /** The day for which a work was posted, by its post. */
    workDays: new Map<number, Day>(),
  }
})

export const eatenBy = (world: World, userId?: number) => diary(world).eaten.filter((one) => one.userId === userId)

/** Works are posts of the diet forum; one that names no day belongs to the day it was written. */
export const worksOf = (world: World, userId: number | undefined, day: Day) =>
  shownPosts(world).filter(
    (post) =>
      post.forumId === FORUM.DIET &&
      post.userId === userId &&
      post.images.length > 0 &&
      (diary(world).workDays.get(post.postId) ?? dayAt(world, post.written, userId)) === day,
  )

export const amountIn = (portions: Portion[], nutrient: Nutrient) =>
  sumOf(portions, ({ food, weight }) => (food.values[nutrient] * weight) / STANDARD_AMOUNT)

const DAILY_NEED = {
  protein: 60,
  carbohydrate: 250,
  fat: 60,
  fibre: 25,
  calcium: 800,
  iron: 15,
  vitaminC: 100,
  vitaminA: 700,
}
const rounded = (share: number) => Math.round(share * 10_000) / 10_000

export function coverageOf(portions: Portion[]) {
  const met = (...nutrients: Array<keyof typeof DAILY_NEED>) =>
    rounded(sumOf(nutrients, (one) => amountIn(portions, one) / DAILY_NEED[one]) / nutrients.length)
  return {
    protein: met('protein'),
    carbohydrate: met('carbohydrate'),
    fat: met('fat'),
    mineralSubstance: met('calcium', 'iron'),
    vitamin: met('vitaminC', 'vitaminA'),
    dietaryFiber: met('fibre'),
  }
}

/** By energy: a gram of fat brings 9 kilocalories, one of the others 4. */
export function splitOf(portions: Portion[]) {
  const protein = amountIn(portions, 'protein') * 4
  const carbohydrate = amountIn(portions, 'carbohydrate') * 4
  const fat = amountIn(portions, 'fat') * 9
  const all = protein + carbohydrate + fat
  return { protein: rounded(protein / all), carbohydrate: rounded(carbohydrate / all), fat: rounded(fat / all) }
}
