import type { ReplyPreview } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { showModal } from '@/platform/feedback'
import { confirmShielding } from '@/services/posts/operations'

/** The `type` of a reply. */
export const REPLY_TO = { COMMENT: 1, REPLY: 2 } as const
/** The `type` of a removal. */
export const REMOVAL = { delete: 0, shield: 1 } as const
export type Removal = keyof typeof REMOVAL

/** Writers delete their own words; moderators shield those of others. */
export const removalOf = (mine: Flag, moderates: Flag): Removal | undefined =>
  mine ? 'delete' : moderates ? 'shield' : undefined

export const confirmRemoval = (how: Removal, texts: string) =>
  how === 'shield' ? confirmShielding() : showModal({ title: '温馨提示', texts, confirmText: '确认' })

const PREVIEWS = 3

/** The previews with a reply that was just sent: behind the first of the server's, in front of the member's own. */
export function withReply(previews: ReplyPreview[], userName: string, comment: string): ReplyPreview[] {
  const kept = previews.slice(0, PREVIEWS - 1)
  const at = kept[0]?.replyType ? 1 : 0
  return [...kept.slice(0, at), { replyId: `id${previews.length}`, userName, comment }, ...kept.slice(at)]
}
