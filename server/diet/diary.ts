/** The food diary: what users have eaten on which day. */

import { defineTable, type Database } from '../core/database'
import { getSeedUser } from '../core/users'
import { getToday, type Day } from '../database/plans/days'
import { getSeedFood, type Food } from './foods'

export interface Portion {
  food: Food
  /** In grams, or in milliliters for drinks. */
  weight: number
}
export interface DiaryEntry extends Portion {
  userId: number
  day: Day
}

/** What the main user eats in a day: the weight of each food. */
const SEED_MENUS: Array<Record<string, number>> = [
  { 米饭: 200, 鸡蛋: 60, 瘦牛肉: 80, 纯牛奶: 250, 西兰花: 150, 苹果: 180 },
  { 米饭: 250, 全麦面包: 80, 鲈鱼: 120, 纯牛奶: 250, 花生仁: 20, 小白菜: 200, 香蕉: 120 },
  { 小米粥: 300, 猪肉饺子: 220, 番茄: 150, 草莓: 100, 曲奇饼干: 30 },
]

/** The days on which the main user has eaten one of the menus. The menus take turns. */
const SEED_DAYS_AGO = [0, 1, 2, 4, 5, 7, 8, 11, 15, 16, 22, 29, 34]

/** The entries of all users. New ones are added at the end, so the oldest entry of a day comes first. */
export const getAllDiaryEntries = defineTable((db): DiaryEntry[] => {
  const { userId } = getSeedUser(db, 'main')
  return SEED_DAYS_AGO.flatMap((daysAgo) => {
    const day = getToday(db) - daysAgo
    const menu = SEED_MENUS[daysAgo % SEED_MENUS.length]
    return Object.entries(menu).map(([foodName, weight]) => ({ userId, day, food: getSeedFood(foodName), weight }))
  })
})

/** Returns the entries of a user. Guests have no `userId`, and no entries. */
export const getDiaryEntries = (db: Database, userId: number | undefined) =>
  getAllDiaryEntries(db).filter((entry) => entry.userId === userId)
