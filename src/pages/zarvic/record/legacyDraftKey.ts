import type { CommentContext } from './commentTarget'

interface HomeworkIds {
  activityId: number
  myStudentId?: number | null
  recordId: number
}

/** Returns the key under which earlier versions of the app stored the draft of a comment or reply. */
export function getLegacyDraftKey(
  { activityId, myStudentId, recordId }: HomeworkIds,
  { parentRow, rootCommentId }: CommentContext,
): string {
  const prefix = `zv-homework-draft:${activityId}:${myStudentId}:${recordId}`
  if (rootCommentId) {
    const replyId = parentRow?.kind === 'reply' ? parentRow.id : 0
    return `${prefix}:reply:${rootCommentId}:${replyId}`
  }
  return parentRow ? `${prefix}:comment:${parentRow.id}` : `${prefix}:post`
}
