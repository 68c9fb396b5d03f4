import type { Flag } from '@/apis/records/common'
import { showModal } from '@/platform/feedback'
import { confirmShielding } from '@/services/posts/moderation'

/**
 * How a comment or reply is removed. Users delete what they have written themselves. Moderators shield what others have
 * written, which hides it from everybody.
 */
export type Removal = 'delete' | 'shield'

/** The `type` in requests that remove a comment or reply. */
export const REMOVAL_TYPE: Record<Removal, number> = { delete: 0, shield: 1 }

/** Returns how the current user may remove a comment or reply, or `undefined` if they may not. */
export function getAllowedRemoval(isOwn: Flag, isModerator: Flag): Removal | undefined {
  if (isOwn) return 'delete'
  return isModerator ? 'shield' : undefined
}

/** What the user reads before deleting something on the page of a post, or on the page of a comment. */
export const DELETE_WARNING = {
  postPage: '帖子/评论删除后将无法恢复',
  commentPage: '评论删除后将无法恢复',
}

/** Asks the user for a confirmation. `deleteWarning` is one of `DELETE_WARNING`. */
export function confirmRemoval(removal: Removal, deleteWarning: string): Promise<boolean> {
  if (removal === 'shield') return confirmShielding()
  return showModal({ title: '温馨提示', texts: deleteWarning, confirmText: '确认' })
}
