/**
 * The promoter of a link is the user who has shared it. Promoters are rewarded for what others order shortly after
 * opening the link. Unlike a promoter, a user's referrer stays the same: see `referrals.ts`.
 */

import { defineTable, type Database } from '../../core/database'
import { MINUTE } from '../../core/time'
import { findUser } from '../../core/users'
import { findReferral, getReferrals } from './referrals'

/** A promoter is rewarded for orders that a user places within this time after opening the link. */
const LINK_VALID_MS = 10 * MINUTE

interface OpenedLink {
  userId: number
  promoterId: number
  openedAt: number
}

/** All links that users have opened, the earliest first. */
const getOpenedLinks = defineTable((): OpenedLink[] => [])

/**
 * Records that a user has opened a shared link. The promoter also becomes the user's referrer, unless the user already
 * has one.
 */
export function openPromoterLink(db: Database, userId: number, promoterId: number) {
  if (!findUser(db, promoterId) || userId === promoterId) return
  const openedAt = db.now()
  getOpenedLinks(db).push({ userId, promoterId, openedAt })
  if (!findReferral(db, userId)) {
    getReferrals(db).push({ fanId: userId, referrerId: promoterId, createdAt: openedAt })
  }
}

/** Returns the id of the promoter who is rewarded for an order that the user has placed at the time `orderedAt`. */
export function findRecentPromoter(db: Database, userId: number, orderedAt: number): number | undefined {
  // The user may have opened another link between the order and its payment.
  const latestLink = getOpenedLinks(db).findLast((link) => link.userId === userId && link.openedAt <= orderedAt)
  const isLinkValid = latestLink && orderedAt < latestLink.openedAt + LINK_VALID_MS
  return isLinkValid ? latestLink.promoterId : undefined
}
