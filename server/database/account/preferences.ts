import { getSeedUser } from '../../core/users'
import { getOrCreate } from '../../core/lists'
import { defineTable, type Database } from '../../core/database'

/** What members have told of themselves, and their switches. */
export interface Preferences {
  /** 0 male, 1 female. */
  sex?: number
  birthday?: number
  coursePushes: boolean
  /** Else they hear only each day's total of new fans. */
  fanPushes: boolean
  seesReferrerCard: boolean
  /** To their referrer, as is the phone. */
  showsSelfChecks: boolean
  showsPhone: boolean
}

const AT_FIRST: Preferences = {
  coursePushes: true,
  fanPushes: true,
  seesReferrerCard: true,
  showsSelfChecks: true,
  showsPhone: true,
}

const preferences = defineTable(
  (db) =>
    new Map<number, Preferences>([
      [getSeedUser(db, 'main').userId, { ...AT_FIRST, sex: 1, birthday: new Date(1988, 4, 16).getTime() }],
      [getSeedUser(db, 'videoSharer').userId, { ...AT_FIRST, showsSelfChecks: false, showsPhone: false }],
    ]),
)

export function preferencesOf(db: Database, userId: number): Preferences {
  return getOrCreate(preferences(db), userId, () => ({ ...AT_FIRST }))
}
