/** Opens and follows other users, and checks whether the current user may write. */

import { focusAndCancelUser } from '@/apis/circle'
import type { Flag } from '@/apis/records/common'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { USER_PAGE } from '@/services/posts/post'

export const openUserPage = (userId: number | undefined) => push(USER_PAGE, { id: userId })

/** The `type` in the request to follow or unfollow a user. */
const FOLLOW_ACTION = { FOLLOW: 1, UNFOLLOW: 2 }

/** Makes the current user follow another user, or stop following them. */
export const setFollowing = (userId: number, shouldFollow: boolean) =>
  focusAndCancelUser({
    attentionUserId: userId,
    type: shouldFollow ? FOLLOW_ACTION.FOLLOW : FOLLOW_ACTION.UNFOLLOW,
  })

/** Returns whether the current user may write. If a moderator has muted them, a toast says so. */
export function requireNotMuted(isMuted: Flag): boolean {
  if (isMuted) toast('您已被禁言')
  return !isMuted
}
