import { defineTable, type Database } from '../core/database'
import { getOrCreate } from '../core/lists'
import { getSeedUser } from '../core/users'

const getFavoriteIdsByUser = defineTable((db) => new Map([[getSeedUser(db, 'main').userId, new Set([201, 301, 401])]]))

/** Returns the ids of the user's favorite foods. To change the favorites, change this set. */
export const getFavoriteIds = (db: Database, userId: number): Set<number> =>
  getOrCreate(getFavoriteIdsByUser(db), userId, () => new Set<number>())
