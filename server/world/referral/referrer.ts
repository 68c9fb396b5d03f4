import { cardOf, REVIEW } from '../account/cards'
import { preferencesOf } from '../account/preferences'
import { memberById } from '../../core/members'
import { type World } from '../../core/world'
import { bindingOf } from './fans'

/** Who brought a member along, and whether that can still be changed. */
export function referrerOf(world: World, userId: number) {
  const binding = bindingOf(world, userId)
  const referrer = memberById(world, binding?.promoterId)
  return referrer && { referrer, locked: Boolean(binding?.locked) }
}

/** Both have a say: the referrer activates the card, and the member may switch it off. */
export function referrerCard(world: World, userId: number) {
  const brought = referrerOf(world, userId)
  if (!brought || !preferencesOf(world, userId).seesReferrerCard) return undefined
  const { referrer, locked } = brought
  const card = cardOf(world, referrer.userId)
  if (!card.active) return undefined
  return {
    headPortrait: referrer.headImgUrl,
    nickName: referrer.nickName,
    telephone: card.telphone ?? referrer.telephone,
    lockStatus: Number(locked),
    qrCodeUrl: card.review === REVIEW.APPROVED ? card.codePicture : undefined,
  }
}
