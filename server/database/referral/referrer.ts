import { QR_CODE_STATUS } from '../../../src/apis/records/account'
import type { Database } from '../../core/database'
import { findUser } from '../../core/users'
import { getBusinessCard } from '../account/businessCards'
import { getPreferences } from '../account/preferences'
import { findReferral } from './referrals'

/**
 * Returns the user's referrer, and whether the user can't choose another one any more. Returns `undefined` if the user
 * has no referrer.
 */
export function findReferrer(db: Database, userId: number) {
  const referral = findReferral(db, userId)
  const referrer = findUser(db, referral?.referrerId)
  if (!referrer) return undefined
  return { referrer, isLocked: Boolean(referral?.isLocked) }
}

/**
 * Returns the contact card of the user's referrer, as the server sends it. It is missing if the referrer hasn't
 * activated it, or if the user has hidden it.
 */
export function createReferrerCard(db: Database, userId: number) {
  const { referrer, isLocked } = findReferrer(db, userId) ?? {}
  const isHiddenByUser = !getPreferences(db, userId).seesReferrerCard
  if (!referrer || isHiddenByUser) return undefined

  const card = getBusinessCard(db, referrer.userId)
  if (!card.isVisibleToOthers) return undefined
  return {
    headPortrait: referrer.headImgUrl,
    nickName: referrer.nickName,
    telephone: card.phone ?? referrer.telephone,
    lockStatus: Number(isLocked),
    qrCodeUrl: card.qrCodeStatus === QR_CODE_STATUS.APPROVED ? card.qrCodeUrl : undefined,
  }
}
