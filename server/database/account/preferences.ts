import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getSeedUser } from '../../core/users'

/** A user's settings, and what they have entered about themselves. */
export interface Preferences {
  /** 0: male, 1: female. */
  sex?: number
  birthday?: number
  /** The user is notified of new courses. */
  notifiesOfCourses: boolean
  /** The user is notified of each new fan. Otherwise they get one summary a day. */
  notifiesOfEachFan: boolean
  /** The user sees the business card of their referrer. */
  seesReferrerCard: boolean
  /** The referrer sees the user's self-checks. */
  showsSelfChecks: boolean
  /** The referrer sees the user's phone number. */
  showsPhone: boolean
}

const DEFAULT_PREFERENCES: Preferences = {
  notifiesOfCourses: true,
  notifiesOfEachFan: true,
  seesReferrerCard: true,
  showsSelfChecks: true,
  showsPhone: true,
}

const getAllPreferences = defineTable((db) => {
  const birthday = new Date(1988, 4, 16).getTime()
  return new Map<number, Preferences>([
    [getSeedUser(db, 'main').userId, { ...DEFAULT_PREFERENCES, sex: 1, birthday }],
    [getSeedUser(db, 'videoSharer').userId, { ...DEFAULT_PREFERENCES, showsSelfChecks: false, showsPhone: false }],
  ])
})

/** Returns the preferences of a user. Changes to the returned object are stored. */
export const getPreferences = (db: Database, userId: number): Preferences =>
  getOrCreate(getAllPreferences(db), userId, () => ({ ...DEFAULT_PREFERENCES }))
