/** The food diary: what users have eaten on which day. */

import { defineTable, type Database } from '../core/database'
import { getSeedUser } from '../core/users'
import { getToday, type Day } from '../database/plans/days'
import { findFood, type Food } from './foods'

export interface Portion {
  food: Food
  /** In grams, or in milliliters for drinks. */
  weight: number
}
export interface DiaryEntry extends Portion {
  userId: number
  day: Day
}

/**
 * What the main user has eaten: the weight of each food, by its id. An id consists of the food's category and its
 * position there: 203 is the third food of the second category in `FOOD_SEEDS`.
 */
const SEED_MENUS: Array<Record<number, number>> = [
  { 101: 200, 201: 60, 203: 80, 301: 250, 401: 150, 501: 180 },
  { 101: 250, 102: 80, 204: 120, 301: 250, 304: 20, 405: 200, 502: 120 },
  { 106: 300, 107: 220, 403: 150, 504: 100, 602: 30 },
]
/** The main user has eaten one of the menus on each of these days. */
const SEED_DAYS_AGO = [0, 1, 2, 4, 5, 7, 8, 11, 15, 16, 22, 29, 34]

/** The entries of all users. New ones are added at the end, so the oldest entry of a day comes first. */
export const getAllDiaryEntries = defineTable((db): DiaryEntry[] => {
  const { userId } = getSeedUser(db, 'main')
  return SEED_DAYS_AGO.flatMap((daysAgo) => {
    const day = getToday(db) - daysAgo
    const menu = SEED_MENUS[daysAgo % SEED_MENUS.length]
    return Object.entries(menu).map(([foodId, weight]) => ({ userId, day, food: findFood(foodId)!, weight }))
  })
})

/** Guests have no `userId`, and no entries. */
export const getDiaryEntries = (db: Database, userId: number | undefined) =>
  getAllDiaryEntries(db).filter((entry) => entry.userId === userId)
