/** Opens and follows other users, and checks whether the current user may write. */

import { followUser } from '@/apis/circle'
import { OPERATION } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { USER_PAGE } from '@/services/posts/post'

export const openUserPage = (userId: number | undefined) => push(USER_PAGE, { id: userId })

/** Makes the current user follow another user, or stop following them. */
export const setFollowing = (userId: number, shouldFollow: boolean) =>
  followUser({ attentionUserId: userId, type: shouldFollow ? OPERATION.DO : OPERATION.UNDO })

/** Returns whether the current user may write. If a moderator has muted them, a toast says so. */
export function requireNotMuted(isMuted: Flag): boolean {
  if (isMuted) toast('您已被禁言')
  return !isMuted
}
