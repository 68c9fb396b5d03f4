import { RequestError } from '@/apis/http'
import { REPLY_TYPE } from '@/apis/records/circleComments'
import { createPostCommentTarget, type CommentTarget } from '@/components/writing/commentTargets'
import type { HomeworkCommentRow } from './comments'

/** What the user comments on. Both fields are missing for a comment on the homework itself. */
export interface CommentContext {
  /** The comment or reply that the user is replying to. */
  parentRow?: HomeworkCommentRow
  /** Only on the page of a single comment: the id of this comment. */
  rootCommentId?: number
}

interface CommentTargetOptions extends CommentContext {
  postId: number
  forumId: number
  /** Checks the user's rights. Rejects if the user may not write comments any more. */
  beforeSending(): Promise<void>
}

/**
 * Tells `useCommentSubmission` how to load the draft of a comment on homework, and how to send the comment. The server
 * stores homework as a post of the learning circle.
 */
export function createHomeworkCommentTarget(options: CommentTargetOptions): CommentTarget {
  const { postId, forumId, parentRow, rootCommentId, beforeSending } = options
  const replyParams = parentRow && toReplyParams(parentRow, rootCommentId)
  const postTarget = createPostCommentTarget({ postId, forumId, reply: replyParams }, { ignoreToast: true })
  return {
    ...postTarget,
    async send(...args) {
      await beforeSending()
      const response = await postTarget.send(...args)
      // The server confirms a reply with `true`. If it has rejected the reply, `postTarget.send` has thrown an error.
      // Any other response counts as lost, so that the app looks for the reply on the server.
      const isReplyUnconfirmed = replyParams !== undefined && response !== true
      if (isReplyUnconfirmed) throw new RequestError('', 'responseLost')
      return response
    },
  }
}

/**
 * A reply to comment 5 has `{ commentId: 5, replyId: 5 }`. A reply to reply 7 below that comment has
 * `{ commentId: 5, replyId: 7 }`.
 */
const toReplyParams = ({ kind, id, userId }: HomeworkCommentRow, rootCommentId?: number) => ({
  type: kind === 'reply' ? REPLY_TYPE.TO_REPLY : REPLY_TYPE.TO_COMMENT,
  commentId: rootCommentId ?? id, // On the page of the homework, users only reply to comments.
  replyId: id,
  toUserId: userId,
})
