/** The food diary: what users have eaten on which day. */

import { defineTable, type Database } from '../core/database'
import { getSeedUser } from '../core/users'
import { getToday, type Day } from '../database/plans/days'
import { findFood, type Food } from './foods'

export interface Portion {
  food: Food
  /** In grams or milliliters. */
  weight: number
}
export interface DiaryEntry extends Portion {
  userId: number
  day: Day
}

/**
 * The main user has eaten one of these menus on each of the days below. Each menu has weights by the id of the food.
 */
const SEED_MENUS: Array<Record<number, number>> = [
  { 101: 200, 201: 60, 301: 250, 401: 150, 501: 180, 203: 80 },
  { 102: 80, 301: 250, 204: 120, 405: 200, 101: 250, 502: 120, 304: 20 },
  { 106: 300, 107: 220, 403: 150, 504: 100, 602: 30 },
]
const SEED_DAYS_AGO = [0, 1, 2, 4, 5, 7, 8, 11, 15, 16, 22, 29, 34]

/** The oldest entry of a day comes first. */
export const getAllDiaryEntries = defineTable((db): DiaryEntry[] => {
  const { userId } = getSeedUser(db, 'main')
  return SEED_DAYS_AGO.flatMap((daysAgo) => {
    const day = getToday(db) - daysAgo
    const menu = SEED_MENUS[daysAgo % SEED_MENUS.length]
    return Object.entries(menu).map(([foodId, weight]) => ({ userId, day, food: findFood(foodId)!, weight }))
  })
})

export const getDiaryEntries = (db: Database, userId: number | undefined) =>
  getAllDiaryEntries(db).filter((entry) => entry.userId === userId)

/** The ids of each user's favorite foods, by user id. */
export const getFavoriteFoods = defineTable(
  (db) => new Map([[getSeedUser(db, 'main').userId, new Set([201, 301, 401])]]),
)
