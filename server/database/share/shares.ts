import { defineTable, type Database } from '../../core/database'

/** Something that a user has shared, such as a lesson. */
interface Share {
  /** The server's number for the kind of content. */
  type: string
  id: string
}

/** What each user has shared, by user id. */
const getSharesByUser = defineTable(() => new Map<number, Share[]>())

export const getShares = (db: Database, userId: number) => getSharesByUser(db).get(userId) ?? []

/** Records that a user has shared something. Some shares, such as that of the whole app, have no type and no id. */
export function recordShare(db: Database, userId: number, type = '', id = '') {
  getSharesByUser(db).set(userId, [...getShares(db, userId), { type, id }])
}
