import { defineTable, type Database } from '../core/database'
import { getOrCreate } from '../core/lists'
import { getSeedUser } from '../core/users'
import { getSeedFood } from './foods'

const SEED_FAVORITES = ['鸡蛋', '纯牛奶', '西兰花']

const getFavoriteIdsByUser = defineTable((db) => {
  const seedIds = new Set(SEED_FAVORITES.map((name) => getSeedFood(name).id))
  return new Map([[getSeedUser(db, 'main').userId, seedIds]])
})

/** Returns the ids of the user's favorite foods. To change the favorites, change this set. */
export const getFavoriteIds = (db: Database, userId: number): Set<number> =>
  getOrCreate(getFavoriteIdsByUser(db), userId, () => new Set<number>())
