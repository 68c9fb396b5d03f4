import { defineTable, type Database } from '../../core/database'
import { getUsers } from '../../core/users'
import { INITIAL_FAVORITE_LESSONS } from '../lessons/initialFavorites'
import { INITIAL_FAVORITE_VIDEOS } from '../videos/shortVideos'

/** A lesson or a short video that a user has added to the favorites. */
export interface Favorite {
  /** The `type` that the app sends, such as `course` or `excellentArticle`. */
  type: string
  id: number
}

/** The favorites of each user, the latest first. */
const getAllFavorites = defineTable((db) => {
  const [firstUser] = getUsers(db).all
  return new Map<number, Favorite[]>([[firstUser.userId, [...INITIAL_FAVORITE_LESSONS, ...INITIAL_FAVORITE_VIDEOS]]])
})

/** Returns the favorites of a user, the latest first. Guests have none. */
export function getFavorites(db: Database, userId: number | undefined): readonly Favorite[] {
  if (userId === undefined) return []
  return getAllFavorites(db).get(userId) ?? []
}

/** Puts the new favorites before the others. Favorites that the user has added before move to the front. */
export function addFavorites(db: Database, userId: number, newFavorites: Favorite[]) {
  const isNew = ({ type, id }: Favorite) => newFavorites.some((added) => added.type === type && added.id === id)
  const otherFavorites = getFavorites(db, userId).filter((favorite) => !isNew(favorite))
  getAllFavorites(db).set(userId, [...newFavorites, ...otherFavorites])
}

export function removeFavorite(db: Database, userId: number, removed: Favorite) {
  const otherFavorites = getFavorites(db, userId).filter((favorite) => !isSameItem(favorite, removed))
  getAllFavorites(db).set(userId, otherFavorites)
}

export const isFavorite = (db: Database, userId: number | undefined, item: Favorite) =>
  getFavorites(db, userId).some((favorite) => isSameItem(favorite, item))

export const countFavorites = (db: Database, item: Favorite) =>
  [...getAllFavorites(db).keys()].filter((userId) => isFavorite(db, userId, item)).length

/**
 * An article can be shown on two pages, which send different types for it. For the user, it is still the same favorite.
 */
const isSameItem = (a: Favorite, b: Favorite) => a.id === b.id && toItemType(a) === toItemType(b)
const toItemType = ({ type }: Favorite) => (type === 'excellentArticle' ? 'article' : type)
