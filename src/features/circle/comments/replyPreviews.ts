import type { ReplyPreview } from '@/apis/records/circleComments'

/** The server also sends no more than three. */
const MAX_PREVIEWS = 3

/**
 * Adds a reply that the user has just sent to the previews below its comment. The first preview from the server stays
 * first. The replies that the app has added follow, starting with the newest.
 */
export function addReplyPreview(previews: ReplyPreview[], userName: string, comment: string): ReplyPreview[] {
  // The server's id isn't known yet. This one only distinguishes the rows on screen.
  const newPreview: ReplyPreview = { replyId: `id${previews.length}`, userName, comment }
  const remainingPreviews = previews.slice(0, MAX_PREVIEWS - 1)
  // Only replies from the server have a `replyType`.
  const isFirstFromServer = Boolean(remainingPreviews[0]?.replyType)
  const newIndex = isFirstFromServer ? 1 : 0
  return [...remainingPreviews.slice(0, newIndex), newPreview, ...remainingPreviews.slice(newIndex)]
}
