import { sumBy } from '../core/lists'
import { foodOf, STANDARD_AMOUNT, type Food, type Nutrient } from './foods'
import { FORUM } from '../database/circle/forums'
import { getVisiblePosts } from '../database/circle/posts'
import { getSeedUser } from '../core/users'
import { defineTable, type Database } from '../core/database'
import { getDayAt, getToday, type Day } from '../database/plans/days'

/** What users have eaten, and how the app's charts are calculated from it. */

export interface Portion {
  food: Food
  weight: number
}
interface EatenPortion extends Portion {
  userId: number
  day: Day
}

/** The first user has eaten one of these menus on each of the days below. Each menu has weights by the id of the food. */
const SEEDED_MENUS: Array<Record<number, number>> = [
  { 101: 200, 201: 60, 301: 250, 401: 150, 501: 180, 203: 80 },
  { 102: 80, 301: 250, 204: 120, 405: 200, 101: 250, 502: 120, 304: 20 },
  { 106: 300, 107: 220, 403: 150, 504: 100, 602: 30 },
]
const SEEDED_DAYS_AGO = [0, 1, 2, 4, 5, 7, 8, 11, 15, 16, 22, 29, 34]

export const diary = defineTable((db) => {
  const { userId } = getSeedUser(db, 'main')
  const eaten = SEEDED_DAYS_AGO.flatMap((daysAgo) => {
    const menu = SEEDED_MENUS[daysAgo % SEEDED_MENUS.length]
    return Object.entries(menu).map(([foodId, weight]): EatenPortion => ({
      userId,
      day: getToday(db) - daysAgo,
      food: foodOf(foodId)!,
      weight,
    }))
  })
  return {
    eaten,
    /** The ids of the favourite foods, by user. */
    favourites: new Map([[userId, new Set([201, 301, 401])]]),
    /** The day for which a user has published a dish, by the id of the post. */
    workDays: new Map<number, Day>(),
  }
})

export const eatenBy = (db: Database, userId?: number) => diary(db).eaten.filter((portion) => portion.userId === userId)

/** The dishes that a user has published for a day. They are posts in the diet forum. */
export const worksOf = (db: Database, userId: number | undefined, day: Day) =>
  getVisiblePosts(db).filter((post) => {
    const isWork = post.forumId === FORUM.DIET && post.userId === userId && post.images.length > 0
    if (!isWork) return false
    // A post that was written in the forum itself counts for the day on which it was written.
    const workDay = diary(db).workDays.get(post.postId) ?? getDayAt(db, post.writtenAt, userId)
    return workDay === day
  })

export const sumNutrient = (portions: Portion[], nutrient: Nutrient) =>
  sumBy(portions, ({ food, weight }) => (food.values[nutrient] * weight) / STANDARD_AMOUNT)

/** In the unit of each nutrient, see `NUTRIENTS`. */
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

/** Returns which share of the daily need is covered. 1 means all of it. */
export function calculateCoverage(portions: Portion[]) {
  const averageCoverage = (...nutrients: Array<keyof typeof DAILY_NEED>) => {
    const coverages = nutrients.map((nutrient) => sumNutrient(portions, nutrient) / DAILY_NEED[nutrient])
    return roundShare(sumBy(coverages, (coverage) => coverage) / nutrients.length)
  }
  return {
    protein: averageCoverage('protein'),
    carbohydrate: averageCoverage('carbohydrate'),
    fat: averageCoverage('fat'),
    mineralSubstance: averageCoverage('calcium', 'iron'),
    vitamin: averageCoverage('vitaminC', 'vitaminA'),
    dietaryFiber: averageCoverage('fibre'),
  }
}

/**
 * Returns which share of the energy comes from which nutrient. A gram of fat has 9 kilocalories, and one of the others 4.
 */
export function calculateEnergySplit(portions: Portion[]) {
  const protein = sumNutrient(portions, 'protein') * 4
  const carbohydrate = sumNutrient(portions, 'carbohydrate') * 4
  const fat = sumNutrient(portions, 'fat') * 9
  const total = protein + carbohydrate + fat
  return {
    protein: roundShare(protein / total),
    carbohydrate: roundShare(carbohydrate / total),
    fat: roundShare(fat / total),
  }
}

const roundShare = (share: number) => Math.round(share * 10_000) / 10_000
