import { focusAndCancelUser } from '@/apis/circle'
import type { Flag } from '@/apis/records/common'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { USER_PAGE } from '@/services/posts/post'

/** What the current user can do about other users, and whether they may write at all. */

export const openUserPage = (userId: number | undefined) => push(USER_PAGE, { id: userId })

const FOLLOW_ACTION = { FOLLOW: 1, UNFOLLOW: 2 }

/** Makes the current user follow another user, or stop following them. */
export const setFollowing = (userId: number, isFollowing: boolean) =>
  focusAndCancelUser({
    attentionUserId: userId,
    type: isFollowing ? FOLLOW_ACTION.FOLLOW : FOLLOW_ACTION.UNFOLLOW,
  })

/** Returns whether the current user may write. If a moderator has muted them, a toast says so. */
export function requireNotMuted(isMuted: Flag): boolean {
  if (isMuted) toast('您已被禁言')
  return !isMuted
}
