import { QR_CODE_STATUS } from '../../../src/apis/records/account'
import { getBusinessCard } from '../account/businessCards'
import { getPreferences } from '../account/preferences'
import { findUser } from '../../core/users'
import { type Database } from '../../core/database'
import { findBinding } from './fans'

/** Returns the user who has invited this user, and whether that can't be changed any more. */
export function findReferrer(db: Database, userId: number) {
  const binding = findBinding(db, userId)
  const referrer = findUser(db, binding?.promoterId)
  return referrer && { referrer, locked: Boolean(binding?.locked) }
}

/** The contact card of the referrer. It is missing if the referrer hasn't activated it, or if the user has hidden it. */
export function createReferrerCard(db: Database, userId: number) {
  const referral = findReferrer(db, userId)
  if (!referral || !getPreferences(db, userId).seesReferrerCard) return undefined
  const { referrer, locked } = referral
  const card = getBusinessCard(db, referrer.userId)
  if (!card.isActive) return undefined
  return {
    headPortrait: referrer.headImgUrl,
    nickName: referrer.nickName,
    telephone: card.telphone ?? referrer.telephone,
    lockStatus: Number(locked),
    qrCodeUrl: card.qrCodeStatus === QR_CODE_STATUS.APPROVED ? card.qrCodeUrl : undefined,
  }
}
