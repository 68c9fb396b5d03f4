import { REPLY_TYPE, type CircleCommentDetail } from '../../src/apis/records/circle'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { isModerator, isMuted, requireModerator, requireWriter } from '../database/circle/conduct'
import { getPerson } from '../database/circle/people'
import type { UserText } from '../database/circle/post'
import {
  addReply,
  countLikes,
  getComment,
  getPost,
  getReply,
  publishComment,
  removeComment,
  removeReply,
  setLike,
} from '../database/circle/posts'
import { formatTimeAgo, isLikedByViewer } from '../database/circle/rows'
import { getNewestReplies, isWrittenByViewer, toReplyRow } from './commentRows'
import { acceptText, getDraft } from './drafts'

/** The page of a comment with its replies, and what users can do with comments and replies. */

const MAX_LENGTH = 300
/** The `type` in the request to delete a text: a moderator hides the text of somebody else. */
const REMOVED_BY_MODERATOR = '1'

const getRequestedComment = ({ db, fields }: Call) => getComment(db, fields.commentId, fields.postId)

/** The names of drafts, see `drafts.ts`. */
const getCommentTarget = ({ fields }: Call) => `comment ${fields.postId}`
const getReplyTarget = ({ fields }: Call) => `reply ${fields.commentId} ${fields.type} ${fields.replyId}`

/** Calls `publish` with the text that the user has sent. Returns false if the text contains forbidden words. */
function publishText(
  call: Call,
  draftTarget: string,
  publish: (text: { userId: number; content: string }) => unknown,
): boolean {
  const { userId } = requireWriter(call)
  const content = call.fields.content?.trim()
  if (!content) return rejectRequest('评论内容不能为空')
  if (content.length > MAX_LENGTH) rejectRequest('评论最多300字')
  if (!acceptText(call, draftTarget, content)) return false
  publish({ userId, content })
  return true
}

function assertMayRemove(call: Call, text: UserText) {
  if (call.fields.type === REMOVED_BY_MODERATOR) requireModerator(call)
  else if (text.userId !== call.requireUser().userId) rejectRequest('只能删除自己的评论')
}

export default defineEndpoints({
  commentDetail: (call): Complete<CircleCommentDetail> => {
    const { db, fields } = call
    const { comment } = getRequestedComment(call)
    const author = getPerson(db, comment.userId)
    const replies = paginate(getNewestReplies(comment), fields.currentPage, fields.pageSize)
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

  getPostCommentDraft: (call) => getDraft(call, getCommentTarget(call)),
  getReplyCommentDraft: (call) => getDraft(call, getReplyTarget(call)),

  postComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    return publishText(call, getCommentTarget(call), (text) => publishComment(call.db, post, text))
  },

  replyComment: (call) => {
    const { comment } = getRequestedComment(call)
    const isReplyToReply = Number(call.fields.type) === REPLY_TYPE.TO_REPLY
    const toUserId = isReplyToReply ? getReply([comment], call.fields.replyId).userId : undefined
    return publishText(call, getReplyTarget(call), (text) => addReply(call.db, comment, { ...text, toUserId }))
  },

  // With a `replyId`, the user likes that reply instead of the comment.
  commentLike: (call) => {
    const { db, requireUser, fields } = call
    const { comment } = getRequestedComment(call)
    const text = fields.replyId ? getReply([comment], fields.replyId) : comment
    setLike(db, text, requireUser().userId, fields.state === 'true')
    return true
  },

  // The server's names are misleading: this endpoint removes a comment, and the next endpoint removes a reply.
  deleteCircleReply: (call) => {
    const { post, comment } = getRequestedComment(call)
    assertMayRemove(call, comment)
    removeComment(post, comment)
    return true
  },

  deleteSecondComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    const reply = getReply(post.comments, call.fields.replyId)
    assertMayRemove(call, reply)
    removeReply(post, reply)
    return true
  },
})
