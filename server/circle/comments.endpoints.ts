/** The page of a comment with its replies, and what users can do with comments and replies. */

import { REPLY_TYPE, type CircleCommentDetail } from '../../src/apis/records/circle'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { isModerator, isMuted, requireModerator, requireWriter } from '../database/circle/conduct'
import { getPerson } from '../database/circle/people'
import type { UserText } from '../database/circle/post'
import { addReply, getComment, getReply, publishComment, removeComment, removeReply } from '../database/circle/comments'
import { hasTextBesidesEmoji } from '../database/circle/emoji'
import { countLikes, getPost, setLike, type NewText } from '../database/circle/posts'
import { formatTimeAgo, isLikedByViewer } from '../database/circle/rows'
import { getRepliesNewestFirst, isWrittenByViewer, toReplyRow } from './commentRows'
import { checkTextAndUpdateDraft, getDraft, type DraftKey } from './drafts'

const MAX_LENGTH = 300
/** The `type` of a request in which a moderator removes somebody else's comment or reply. */
const REMOVED_BY_MODERATOR = '1'

const getRequestedComment = ({ db, fields }: Call) => getComment(db, fields.commentId, fields.postId)

// The user has a draft for each post or comment: see `drafts.ts`.
const getCommentDraftKey = ({ fields }: Call): DraftKey => `comment ${fields.postId}`
const getReplyDraftKey = ({ fields }: Call): DraftKey => `reply ${fields.commentId} ${fields.type} ${fields.replyId}`

/**
 * Passes the text that the user has sent to `publish`. If the text contains forbidden words, stores it as the user's
 * draft instead, and returns false.
 */
function checkAndPublishText(call: Call, draftKey: DraftKey, publish: (text: NewText) => void): boolean {
  const { userId } = requireWriter(call)
  const content = (call.fields.content ?? '').trim()
  if (!hasTextBesidesEmoji(content)) return rejectRequest('评论内容不能为空')
  if (content.length > MAX_LENGTH) return rejectRequest(`评论最多${MAX_LENGTH}字`)
  if (!checkTextAndUpdateDraft(call, draftKey, content)) return false
  publish({ userId, content })
  return true
}

/** Users can only remove what they have written themselves, unless they are moderators. */
function assertMayRemove(call: Call, text: UserText) {
  if (call.fields.type === REMOVED_BY_MODERATOR) requireModerator(call)
  else if (text.userId !== call.requireUser().userId) rejectRequest('只能删除自己的评论')
}

export default defineEndpoints({
  commentDetail: (call): Complete<CircleCommentDetail> => {
    const { db, fields } = call
    const { comment } = getRequestedComment(call)
    const author = getPerson(db, comment.userId)
    const replies = paginate(getRepliesNewestFirst(comment), fields.currentPage, fields.pageSize)
    return {
      userId: comment.userId,
      nickname: author.nickName,
      headImgUrl: author.headImgUrl,
      commentContent: comment.content,
      commentFromNow: formatTimeAgo(db, comment.writtenAt),
      isPraise: isLikedByViewer(call, comment),
      commentPraisedCount: countLikes(comment),
      isMyself: isWrittenByViewer(call, comment),
      isAdmin: isModerator(call),
      isMute: isMuted(call),
      list: replies.map((reply) => toReplyRow(call, reply)),
    }
  },

  getPostCommentDraft: (call) => getDraft(call, getCommentDraftKey(call)),
  getReplyCommentDraft: (call) => getDraft(call, getReplyDraftKey(call)),

  postComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    return checkAndPublishText(call, getCommentDraftKey(call), (text) => publishComment(call.db, post, text))
  },

  replyComment: (call) => {
    const { comment } = getRequestedComment(call)
    const isReplyToReply = Number(call.fields.type) === REPLY_TYPE.TO_REPLY
    const toUserId = isReplyToReply ? getReply([comment], call.fields.replyId).reply.userId : undefined
    return checkAndPublishText(call, getReplyDraftKey(call), (text) => {
      addReply(call.db, comment, { ...text, toUserId })
    })
  },

  /** Likes a comment, or takes the like back. With a `replyId`, this is about that reply instead. */
  commentLike: (call) => {
    const { db, requireUser, fields } = call
    const { comment } = getRequestedComment(call)
    const text = fields.replyId ? getReply([comment], fields.replyId).reply : comment
    const shouldLike = fields.state === 'true'
    setLike(db, text, requireUser().userId, shouldLike)
    return true
  },

  /** In spite of its name, this endpoint removes a comment, with all its replies. */
  deleteCircleReply: (call) => {
    const { post, comment } = getRequestedComment(call)
    assertMayRemove(call, comment)
    removeComment(post, comment)
    return true
  },

  /** Removes a reply, which the app's interface calls a second-level comment. */
  deleteSecondComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    const { comment, reply } = getReply(post.comments, call.fields.replyId)
    assertMayRemove(call, reply)
    removeReply(comment, reply)
    return true
  },
})
