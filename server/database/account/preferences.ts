import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { getOrCreate } from '../../core/lists'
import { getSeedUser } from '../../core/users'

/** The codes that the profile page sends. Self-checks use other codes. */
export const SEX = { MALE: 0, FEMALE: 1 } as const

/** A user's settings, and what they have entered about themselves. */
export interface Preferences {
  sex?: CodeOf<typeof SEX>
  /** Midnight at the beginning of that day. */
  birthday?: number
  wantsCourseNotifications: boolean
  /**
   * Whether the user gets a notification for each new fan (a person whom they have referred), instead of one summary a
   * day.
   */
  wantsNotificationPerFan: boolean
  /** Whether the user sees the business card of their referrer. */
  seesReferrerCard: boolean
  sharesSelfChecksWithReferrer: boolean
  sharesPhoneWithReferrer: boolean
}

const DEFAULT_PREFERENCES: Preferences = {
  wantsCourseNotifications: true,
  wantsNotificationPerFan: true,
  seesReferrerCard: true,
  sharesSelfChecksWithReferrer: true,
  sharesPhoneWithReferrer: true,
}

const getAllPreferences = defineTable((db) => {
  const birthday = new Date(1988, 4, 16).getTime() // May 16
  return new Map<number, Preferences>([
    [getSeedUser(db, 'main').userId, { ...DEFAULT_PREFERENCES, sex: SEX.FEMALE, birthday }],
    [
      getSeedUser(db, 'videoSharer').userId,
      { ...DEFAULT_PREFERENCES, sharesSelfChecksWithReferrer: false, sharesPhoneWithReferrer: false },
    ],
  ])
})

/** Returns the preferences of a user. Changes to the returned object are stored. */
export const getPreferences = (db: Database, userId: number): Preferences =>
  getOrCreate(getAllPreferences(db), userId, () => ({ ...DEFAULT_PREFERENCES }))
