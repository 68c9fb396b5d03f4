import { defineTable, type Database } from '../../core/database'
import { DAY, MINUTE } from '../../core/time'
import { findUser, getSeedUser, type SeedUserKey } from '../../core/users'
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
  /** Fans can choose another referrer once. After that, the referral is locked. */
  isLocked?: boolean
}

const SEED_FANS: Array<{ fan: SeedUserKey; referrer: SeedUserKey; isLocked?: true }> = [
  { fan: 'teamLeader', referrer: 'main', isLocked: true },
  { fan: 4, referrer: 'main' },
  { fan: 'salesperson', referrer: 'main' },
  { fan: 'videoSharer', referrer: 'main' },
  { fan: 'unpaidExaminee', referrer: 'main' },
  { fan: 'certifiedExaminee', referrer: 'teamLeader' },
  { fan: 'main', referrer: 'teacher' },
]
/** The first user has this many more fans, so that the list of fans has a second page. */
const EXTRA_FAN_COUNT = 19
const DAYS_SINCE_LATEST_REFERRAL = 45
const DAYS_BETWEEN_REFERRALS = 3.3

export const getReferrals = defineTable((db): Referral[] => {
  const getUserId = (key: SeedUserKey) => getSeedUser(db, key).userId
  const seedFans = SEED_FANS.map(({ fan, referrer, isLocked }) => ({
    fanId: getUserId(fan),
    referrerId: getUserId(referrer),
    isLocked,
  }))
  const extraFans = readers
    .slice(0, EXTRA_FAN_COUNT)
    .map(({ userId }) => ({ fanId: userId, referrerId: getUserId('main') }))
  return [...seedFans, ...extraFans].map((referral, index) => ({
    ...referral,
    createdAt: db.now() - (DAYS_SINCE_LATEST_REFERRAL + index * DAYS_BETWEEN_REFERRALS) * DAY,
  }))
})

/** Returns the referral that tells who the user's referrer is. */
export const findReferral = (db: Database, fanId: number) =>
  getReferrals(db).find((referral) => referral.fanId === fanId)

/** Returns the referrals of all fans of a user, the latest first. */
export const getFanReferrals = (db: Database, referrerId: number) =>
  getReferrals(db)
    .filter((referral) => referral.referrerId === referrerId)
    .sort((a, b) => b.createdAt - a.createdAt)

// Shared links. The user who has shared a link is its promoter.

/** A promoter is rewarded for orders that a user places within this time after opening the link. */
const LINK_VALID_MS = 10 * MINUTE

/** The link that each user has opened last, by the user's id. */
const getLatestLinks = defineTable(() => new Map<number, { promoterId: number; openedAt: number }>())

/** Runs when a user opens a shared link. The promoter becomes the user's referrer, unless the user already has one. */
export function openPromoterLink(db: Database, userId: number, promoterId: number) {
  if (!findUser(db, promoterId) || userId === promoterId) return
  const openedAt = db.now()
  getLatestLinks(db).set(userId, { promoterId, openedAt })
  if (!findReferral(db, userId)) {
    getReferrals(db).push({ fanId: userId, referrerId: promoterId, createdAt: openedAt })
  }
}

/** Returns the promoter who is rewarded for an order that the user has placed at the time `orderedAt`. */
export function findRecentPromoter(db: Database, userId: number, orderedAt: number): number | undefined {
  const link = getLatestLinks(db).get(userId)
  const isLinkValid = link && link.openedAt <= orderedAt && orderedAt < link.openedAt + LINK_VALID_MS
  return isLinkValid ? link.promoterId : undefined
}
