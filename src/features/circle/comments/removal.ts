import type { Flag } from '@/apis/records/common'
import { showModal } from '@/platform/feedback'
import { confirmShielding } from '@/services/posts/operations'

/**
 * Users delete what they have written themselves. Moderators shield what others have written, which hides it from everybody.
 */
export type Removal = 'delete' | 'shield'

/** The `type` of a removal in requests. */
export const REMOVAL_TYPE: Record<Removal, number> = { delete: 0, shield: 1 }

/** How the current user may remove a comment or reply. `undefined` if they may not. */
export function getRemoval(isOwn: Flag, isModerator: Flag): Removal | undefined {
  if (isOwn) return 'delete'
  return isModerator ? 'shield' : undefined
}

/** `question` is what the user is asked before they delete something. */
export const confirmRemoval = (removal: Removal, question: string) =>
  removal === 'shield' ? confirmShielding() : showModal({ title: '温馨提示', texts: question, confirmText: '确认' })
