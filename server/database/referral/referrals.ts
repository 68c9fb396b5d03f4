import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { readers } from '../circle/people'

/**
 * A user who came to the app through somebody else. That person is the user's referrer (推荐人), and the user is one of
 * the referrer's fans (粉丝). Every user has at most one referrer.
 */
export interface Referral {
  fanId: number
  referrerId: number
  /** When the user became a fan of this referrer. */
  createdAt: number
  /** Whether the fan has already chosen another referrer. Fans can do that only once. */
  isLocked?: boolean
}

/** The latest first. */
const SEED_REFERRALS: Array<{ fan: SeedUserKey; referrer: SeedUserKey; isLocked?: true }> = [
  { fan: 'teamLeader', referrer: 'main', isLocked: true },
  { fan: 4, referrer: 'main' }, // A user without a special role.
  { fan: 'salesperson', referrer: 'main' },
  { fan: 'videoSharer', referrer: 'main' },
  { fan: 'unpaidExaminee', referrer: 'main' },
  { fan: 'certifiedExaminee', referrer: 'teamLeader' },
  { fan: 'main', referrer: 'teacher' },
]

/** The user `main` has this many more fans, so that the list of their fans has a second page. */
const EXTRA_FAN_COUNT = 19
const DAYS_SINCE_LATEST_REFERRAL = 45
const DAYS_BETWEEN_REFERRALS = 3.3 // Not a whole number, so that the referrals are from different times of day.

/** The referrals of all users. To add one, push it to this list. */
export const getReferrals = defineTable((db): Referral[] => {
  const getUserId = (key: SeedUserKey) => getSeedUser(db, key).userId
  const seedReferrals = SEED_REFERRALS.map(({ fan, referrer, isLocked }) => ({
    fanId: getUserId(fan),
    referrerId: getUserId(referrer),
    isLocked,
  }))
  const extraReferrals = readers
    .slice(0, EXTRA_FAN_COUNT)
    .map(({ userId }) => ({ fanId: userId, referrerId: getUserId('main') }))
  return [...seedReferrals, ...extraReferrals].map((referral, index) => ({
    ...referral,
    createdAt: db.now() - (DAYS_SINCE_LATEST_REFERRAL + index * DAYS_BETWEEN_REFERRALS) * DAY,
  }))
})

/** Returns the referral that made this user a fan, or `undefined` if the user has no referrer. */
export const findReferral = (db: Database, fanId: number) =>
  getReferrals(db).find((referral) => referral.fanId === fanId)

/** Returns the referrals of all fans of a user, the latest first. */
export const getFanReferrals = (db: Database, referrerId: number) =>
  getReferrals(db)
    .filter((referral) => referral.referrerId === referrerId)
    .sort((a, b) => b.createdAt - a.createdAt)
