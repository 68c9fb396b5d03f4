import type { Call } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { getTipperIds } from '../database/circle/tips'

/** Returns the fields of a post or comment that say who has tipped for it. */
export function getTipFields({ db, user }: Call, targetKind: 'post' | 'comment', targetId: number) {
  const tipperIds = getTipperIds(db, targetKind, targetId)
  return {
    gratitudeVOList: tipperIds.map((userId) => ({ userId, userImg: getPerson(db, userId).headImgUrl })),
    alreadyGratitude: user !== undefined && tipperIds.includes(user.userId),
  }
}
