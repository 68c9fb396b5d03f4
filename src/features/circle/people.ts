import { focusAndCancelUser } from '@/apis/circle'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { MEMBER_PAGE } from '@/services/posts/post'

export const openMember = (id: number | undefined) => push(MEMBER_PAGE, { id })

export const followMember = (attentionUserId: number | string, following: boolean) =>
  focusAndCancelUser({ attentionUserId, type: following ? 1 : 2 })

/** A muted member is told so. */
export function passMute(muted: unknown): boolean {
  if (muted) toast('您已被禁言')
  return !muted
}
