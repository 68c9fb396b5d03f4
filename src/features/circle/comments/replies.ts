import type { ReplyPreview } from '@/apis/records/circle'

/** The `type` of a reply: what it replies to. */
export const REPLY_TYPE = { TO_COMMENT: 1, TO_REPLY: 2 } as const

const MAX_PREVIEWS = 3

/**
 * Adds a reply that the user has just sent to the previews below a comment. It comes after the server's first preview, but
 * before earlier replies that were added here, which have no `replyType`.
 */
export function addReplyPreview(previews: ReplyPreview[], userName: string, comment: string): ReplyPreview[] {
  const newPreview: ReplyPreview = { replyId: `id${previews.length}`, userName, comment }
  const kept = previews.slice(0, MAX_PREVIEWS - 1)
  const newIndex = kept[0]?.replyType ? 1 : 0
  return [...kept.slice(0, newIndex), newPreview, ...kept.slice(newIndex)]
}
