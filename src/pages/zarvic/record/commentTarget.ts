import { RequestError } from '@/apis/http'
import { createPostCommentTarget, type CommentTarget } from '@/components/writing/commentTargets'
import { REPLY_TO, type HomeworkCommentRow } from './comments'

/** Where a new comment or reply belongs. */
export interface CommentPlace {
  /** The comment or reply that the user answers. Missing for a comment on the homework. */
  answeredRow?: HomeworkCommentRow
  /** On the page of a single comment: the id of the comment. */
  rootId?: number
}

interface CommentTargetOptions extends CommentPlace {
  postId: number
  forumId: number
  /** Rejects if the user may not write comments any more. */
  beforeSending(): Promise<void>
  /** Runs before the draft that the server has stored is requested. */
  onServerDraftRequested(): void
}

/**
 * Connects the text field for comments with the post of the learning circle in which the server stores the homework.
 */
export function createHomeworkCommentTarget(options: CommentTargetOptions): CommentTarget {
  const { postId, forumId, answeredRow, rootId, beforeSending, onServerDraftRequested } = options
  const reply = answeredRow && toReplyParams(answeredRow, rootId)
  const postTarget = createPostCommentTarget({ postId, forumId, reply }, { ignoreToast: true })
  return {
    ...postTarget,
    loadServerDraft() {
      onServerDraftRequested()
      return postTarget.loadServerDraft()
    },
    async send(...args) {
      await beforeSending()
      const response = await postTarget.send(...args)
      // The response to a reply is a boolean. Any other response doesn't say whether the server has stored the reply.
      if (reply && typeof response !== 'boolean') throw new RequestError('', 'responseLost')
      return response
    },
  }
}

/** On the page of the homework there is no `rootId`, and the answered row is always a comment. */
const toReplyParams = ({ kind, id, userId }: HomeworkCommentRow, rootId?: number) => ({
  type: kind === 'reply' ? REPLY_TO.REPLY : REPLY_TO.COMMENT,
  commentId: rootId ?? id,
  replyId: id,
  toUserId: userId,
})

interface HomeworkIds {
  activityId: number
  /** The current user. */
  studentId?: number | null
  recordId: number
}

/** Returns the key under which earlier versions of the app have stored the draft. */
export function getLegacyDraftKey(
  { activityId, studentId, recordId }: HomeworkIds,
  { answeredRow, rootId }: CommentPlace,
): string {
  const prefix = `zv-homework-draft:${activityId}:${studentId}:${recordId}`
  if (rootId) {
    const replyId = answeredRow?.kind === 'reply' ? answeredRow.id : 0
    return `${prefix}:reply:${rootId}:${replyId}`
  }
  return answeredRow ? `${prefix}:comment:${answeredRow.id}` : `${prefix}:post`
}
