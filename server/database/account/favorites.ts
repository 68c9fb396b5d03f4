import { defineTable, type Database } from '../../core/database'
import { getSeedUser } from '../../core/users'
import { INITIAL_FAVORITE_LESSONS } from '../lessons/initialFavorites'
import { INITIAL_FAVORITE_VIDEOS } from '../videos/shortVideos'

/** A lesson, an article or a short video, which users can add to their favorites. */
export interface FavoriteItem {
  /** The `type` that the app sends: one of `FAVORITE_TYPES` in `lessons/favorites.endpoints.ts`. */
  type: string
  id: number
}

/** The favorites of each user, the latest first. */
const getFavoritesByUser = defineTable((db) => {
  const initialFavorites: FavoriteItem[] = [...INITIAL_FAVORITE_LESSONS, ...INITIAL_FAVORITE_VIDEOS]
  return new Map([[getSeedUser(db, 'main').userId, initialFavorites]])
})

/** Returns the favorites of a user, the latest first. Guests have none. */
export function getFavorites(db: Database, userId: number | undefined): readonly FavoriteItem[] {
  if (userId === undefined) return []
  return getFavoritesByUser(db).get(userId) ?? []
}

/** Adds items at the front. Items that are favorites already move there. */
export function addFavorites(db: Database, userId: number, newItems: FavoriteItem[]) {
  const isNewItem = (item: FavoriteItem) => newItems.some((newItem) => isSameItem(newItem, item))
  const olderItems = getFavorites(db, userId).filter((item) => !isNewItem(item))
  getFavoritesByUser(db).set(userId, [...newItems, ...olderItems])
}

export function removeFavorite(db: Database, userId: number, item: FavoriteItem) {
  const otherItems = getFavorites(db, userId).filter((favorite) => !isSameItem(favorite, item))
  getFavoritesByUser(db).set(userId, otherItems)
}

export const isFavorite = (db: Database, userId: number | undefined, item: FavoriteItem) =>
  getFavorites(db, userId).some((favorite) => isSameItem(favorite, item))

export const countUsersWithFavorite = (db: Database, item: FavoriteItem) =>
  [...getFavoritesByUser(db).keys()].filter((userId) => isFavorite(db, userId, item)).length

const isSameItem = (a: FavoriteItem, b: FavoriteItem) => a.id === b.id && normalizeType(a) === normalizeType(b)

/**
 * Returns one type for all articles. Two pages can show the same article: one of them sends the type `article`, and the
 * other `excellentArticle`.
 */
const normalizeType = ({ type }: FavoriteItem) => (type === 'excellentArticle' ? 'article' : type)
