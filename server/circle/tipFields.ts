import type { Call } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { getTips } from '../database/circle/tips'

/** Returns the fields of a post or comment that say who has tipped for it. */
export function getTipFields({ db, user }: Call, targetKind: 'post' | 'comment', targetId: number) {
  const tips = getTips(db, targetKind, targetId)
  return {
    gratitudeVOList: tips.map(({ senderId }) => ({ userId: senderId, userImg: getPerson(db, senderId).headImgUrl })),
    alreadyGratitude: tips.some(({ senderId }) => senderId === user?.userId),
  }
}
