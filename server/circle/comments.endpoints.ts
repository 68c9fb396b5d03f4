/**
 * The endpoints for the page of a comment with its replies, and for writing, liking and removing comments and replies.
 */

import { REPLY_TYPE, type CircleCommentDetail } from '../../src/apis/records/circleComments'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findForbiddenWords, isModerator, isMuted, requireModerator, requireWriter } from '../database/circle/conduct'
import { getPerson } from '../database/circle/people'
import type { Comment, UserText } from '../database/circle/post'
import { addReply, getComment, getReply, publishComment, removeComment, removeReply } from '../database/circle/comments'
import { hasTextBesidesEmoji } from '../database/circle/emoji'
import { countLikes, getPost, setLike, type NewText } from '../database/circle/posts'
import { formatTimeAgo, isLikedByViewer } from '../database/circle/sharedFields'
import { getRepliesNewestFirst, isWrittenByViewer, toReplyRow } from './commentRows'
import { deleteDraft, getDraft, saveDraft, type DraftKey } from './drafts'

const MAX_LENGTH = 300

/** The `type` of a request in which a moderator removes somebody else's comment or reply. */
const REMOVAL_BY_MODERATOR = '1'

const getRequestedPostAndComment = ({ db, fields }: Call) => getComment(db, fields.commentId, fields.postId)
const getRequestedReply = ({ fields }: Call, comment: Comment) => getReply([comment], fields.replyId).reply

/** Returns the key of the draft for a comment. Users have one for each post on which they comment. */
const getCommentDraftKey = ({ fields }: Call): DraftKey => `comment ${fields.postId}`

/** Returns the key of the draft for a reply. Users have one for each comment and each reply to which they reply. */
const getReplyDraftKey = ({ fields }: Call): DraftKey => `reply ${fields.commentId} ${fields.type} ${fields.replyId}`

/**
 * Returns the text that the user has sent, and deletes the draft for it. If the text contains forbidden words, saves it
 * as the draft instead, and returns `undefined`. The app then loads the draft, and marks the words.
 */
function takeTextOrSaveDraft(call: Call, draftKey: DraftKey): NewText | undefined {
  const { userId } = requireWriter(call)
  const content = (call.fields.content ?? '').trim()
  if (!hasTextBesidesEmoji(content)) return throwRejection('评论内容不能为空')
  if (content.length > MAX_LENGTH) return throwRejection(`评论最多${MAX_LENGTH}字`)
  if (findForbiddenWords(content).length) {
    saveDraft(call, draftKey, content)
    return undefined
  }
  deleteDraft(call, draftKey)
  return { userId, content }
}

/** Rejects the request if the user can't remove the text. Only moderators can remove what others have written. */
function assertCanRemove(call: Call, text: UserText) {
  if (call.fields.type === REMOVAL_BY_MODERATOR) requireModerator(call)
  else if (text.userId !== call.requireUser().userId) throwRejection('只能删除自己的评论')
}

export default defineEndpoints({
  /** A comment with its replies. */
  commentDetail: (call): Complete<CircleCommentDetail> => {
    const { db, fields } = call
    const { comment } = getRequestedPostAndComment(call)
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

  /** Returns whether the comment was published. */
  postComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    const text = takeTextOrSaveDraft(call, getCommentDraftKey(call))
    if (text) publishComment(call.db, post, text)
    return text !== undefined
  },

  /** Returns whether the reply was published. */
  replyComment: (call) => {
    const { comment } = getRequestedPostAndComment(call)
    const isReplyToReply = Number(call.fields.type) === REPLY_TYPE.TO_REPLY
    const toUserId = isReplyToReply ? getRequestedReply(call, comment).userId : undefined
    const text = takeTextOrSaveDraft(call, getReplyDraftKey(call))
    if (text) addReply(call.db, comment, { ...text, toUserId })
    return text !== undefined
  },

  /** Likes a comment, or takes the like back. With a `replyId`, this is about that reply instead. */
  commentLike: (call) => {
    const { db, requireUser, fields } = call
    const { comment } = getRequestedPostAndComment(call)
    const text = fields.replyId ? getRequestedReply(call, comment) : comment
    const shouldLike = fields.state === 'true'
    setLike(db, text, requireUser().userId, shouldLike)
    return true
  },

  /** In spite of its name, this endpoint removes a comment, with all its replies. */
  deleteCircleReply: (call) => {
    const { post, comment } = getRequestedPostAndComment(call)
    assertCanRemove(call, comment)
    removeComment(post, comment)
    return true
  },

  /** Removes a reply, which the app's interface calls a second-level comment. */
  deleteSecondComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    const { comment, reply } = getReply(post.comments, call.fields.replyId)
    assertCanRemove(call, reply)
    removeReply(comment, reply)
    return true
  },
})
