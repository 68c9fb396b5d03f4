import { focusAndCancelUser } from '@/apis/circle'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { USER_PAGE } from '@/services/posts/post'

export const openUserPage = (id: number | undefined) => push(USER_PAGE, { id })

/** Makes the current user follow somebody, or stop following them. */
export const setFollowing = (userId: number | string, isFollowing: boolean) =>
  focusAndCancelUser({ attentionUserId: userId, type: isFollowing ? 1 : 2 })

/** Returns whether the action may go on. If the user is muted, a toast says so. */
export function requireNotMuted(isMuted: unknown): boolean {
  if (isMuted) toast('您已被禁言')
  return !isMuted
}
