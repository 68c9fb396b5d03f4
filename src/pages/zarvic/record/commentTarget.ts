import { RequestError } from '@/apis/http'
import { createPostCommentTarget, type CommentTarget } from '@/components/writing/commentTargets'
import { REPLY_TO, type HomeworkCommentRow } from './comments'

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
  /** Rejects if the user may not write comments any more. */
  beforeSending(): Promise<void>
  /** Runs before the draft that the server has stored is requested. */
  onServerDraftRequested(): void
}

/**
 * Tells `useCommentSubmission` how to load the draft of a comment on homework, and how to send the comment. The server
 * stores homework as a post of the learning circle.
 */
export function createHomeworkCommentTarget(options: CommentTargetOptions): CommentTarget {
  const { postId, forumId, parentRow, rootCommentId, beforeSending, onServerDraftRequested } = options
  const replyParams = parentRow && toReplyParams(parentRow, rootCommentId)
  const postTarget = createPostCommentTarget({ postId, forumId, reply: replyParams }, { ignoreToast: true })
  return {
    ...postTarget,
    loadServerDraft() {
      onServerDraftRequested()
      return postTarget.loadServerDraft()
    },
    async send(...args) {
      await beforeSending()
      const response = await postTarget.send(...args)
      // Only a boolean says whether the server has stored a reply. Any other response counts as lost, so that the app
      // looks for the reply on the server.
      const isReplyUnconfirmed = replyParams !== undefined && typeof response !== 'boolean'
      if (isReplyUnconfirmed) throw new RequestError('', 'responseLost')
      return response
    },
  }
}

const toReplyParams = ({ kind, id, userId }: HomeworkCommentRow, rootCommentId?: number) => ({
  type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
  // On the page of the homework, users only reply to comments, so the row is the comment.
  commentId: rootCommentId ?? id,
  // For a reply to the comment itself, the server expects the id of the comment here as well.
  replyId: id,
  toUserId: userId,
})
