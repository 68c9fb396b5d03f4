import { defineTable, type Database } from '../../core/database'
import { getSeedUser } from '../../core/users'
import { INITIAL_FAVORITE_LESSONS } from '../lessons/initialFavorites'
import { INITIAL_FAVORITE_VIDEOS } from '../videos/shortVideos'

/** A lesson, an article or a short video that a user has added to the favorites. */
export interface Favorite {
  /** The `type` that the app sends, such as `course` or `excellentArticle`. */
  type: string
  id: number
}

/** The favorites of each user, the latest first. */
const getFavoritesByUser = defineTable((db) => {
  const initialFavorites: Favorite[] = [...INITIAL_FAVORITE_LESSONS, ...INITIAL_FAVORITE_VIDEOS]
  return new Map([[getSeedUser(db, 'main').userId, initialFavorites]])
})

/** Returns the favorites of a user, the latest first. Guests have none. */
export function getFavorites(db: Database, userId: number | undefined): readonly Favorite[] {
  if (userId === undefined) return []
  return getFavoritesByUser(db).get(userId) ?? []
}

/** Puts the new favorites before the others. Favorites that the user has added before move to the front. */
export function addFavorites(db: Database, userId: number, newFavorites: Favorite[]) {
  const isAddedAgain = (favorite: Favorite) => newFavorites.some((added) => isSameItem(added, favorite))
  const otherFavorites = getFavorites(db, userId).filter((favorite) => !isAddedAgain(favorite))
  getFavoritesByUser(db).set(userId, [...newFavorites, ...otherFavorites])
}

export function removeFavorite(db: Database, userId: number, removed: Favorite) {
  const otherFavorites = getFavorites(db, userId).filter((favorite) => !isSameItem(favorite, removed))
  getFavoritesByUser(db).set(userId, otherFavorites)
}

export const isFavorite = (db: Database, userId: number | undefined, item: Favorite) =>
  getFavorites(db, userId).some((favorite) => isSameItem(favorite, item))

export const countUsersWithFavorite = (db: Database, item: Favorite) =>
  [...getFavoritesByUser(db).keys()].filter((userId) => isFavorite(db, userId, item)).length

const isSameItem = (a: Favorite, b: Favorite) => a.id === b.id && toItemType(a) === toItemType(b)
/** Two pages can show the same article. One of them sends the type `article`, the other `excellentArticle`. */
const toItemType = ({ type }: Favorite) => (type === 'excellentArticle' ? 'article' : type)
