import type { CircleComment, CirclePostDetail, CircleReply } from '@/apis/records/circle'
import { defineEndpoints, throwError, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { isModerator, isMuted, requireModerator, requireWriter } from '../database/circle/conduct'
import { FORUM, findForum } from '../database/circle/forums'
import { getPerson } from '../database/circle/people'
import type { Comment, Post, Reply, UserText } from '../database/circle/post'
import {
  writeComment,
  addReply,
  getCommentsAndReplies,
  getComment,
  countLikes,
  getPost,
  removeComment,
  removeReply,
  getReply,
  setLike,
} from '../database/circle/posts'
import { DEFAULT_SHARE_PICTURE, isLiked, createShareTitle, formatTimeAgo } from '../database/circle/rows'
import { getTips } from '../database/circle/tips'
import { pieceOf } from '../database/lessons/content'
import { checkWords, getDraft } from './drafts'
import { findFollow } from './follows'

/** The page of a post, with its comments and replies. The oldest comments come first, but the newest replies. */

const MAX_PREVIEWS = 3
const MAX_LENGTH = 300
const COURSE_TYPE = 1
const REPLY_TO_REPLY = '2'

const isOwn = ({ user }: Call, { userId }: UserText) => userId === user?.userId
const getNewestReplies = ({ replies }: Comment) => [...replies].reverse()

// Responses

function getTipFields({ db, user }: Call, kind: string, id: number) {
  const tips = getTips(db, kind, id)
  return {
    gratitudeVOList: tips.map(({ userId }) => ({ userId, userImg: getPerson(db, userId).headImgUrl })),
    alreadyGratitude: tips.some(({ userId }) => userId === user?.userId),
  }
}

function toReplyRow(call: Call, reply: Reply): Complete<CircleReply> {
  const { db } = call
  const { nickName, headImgUrl } = getPerson(db, reply.userId)
  return {
    replyId: reply.replyId,
    fromUserId: reply.userId,
    fromNickname: nickName,
    replyHeadImgUrl: headImgUrl,
    toNickname: reply.toUserId ? getPerson(db, reply.toUserId).nickName : undefined,
    replyType: reply.toUserId ? 2 : 1,
    replyContent: reply.content,
    replyFromNow: formatTimeAgo(db, reply.writtenAt),
    isPraise: isLiked(call, reply),
    replyPraisedCount: countLikes(reply),
    isMyself: isOwn(call, reply),
  }
}

function toCommentRow(call: Call, comment: Comment): Complete<CircleComment> {
  const { nickName, headImgUrl } = getPerson(call.db, comment.userId)
  const previews = getNewestReplies(comment).slice(0, MAX_PREVIEWS)
  return {
    commentId: comment.commentId,
    commentUserId: comment.userId,
    userName: nickName,
    userHead: headImgUrl,
    postTime: formatTimeAgo(call.db, comment.writtenAt),
    comment: comment.content,
    isLike: isLiked(call, comment),
    likeNum: countLikes(comment),
    isMyself: isOwn(call, comment),
    ...getTipFields(call, 'comment', comment.commentId),
    circleSecondCommentList: previews.map((reply) => {
      const { replyId, replyType, fromNickname, toNickname } = toReplyRow(call, reply)
      return { replyId, replyType, userName: fromNickname, replyName: toNickname, comment: reply.content }
    }),
  }
}

/** The fields that say what a post is about. */
type ResourceFields = Pick<
  Complete<CirclePostDetail>,
  'goalId' | 'learningPlanCateVO' | 'resourceId' | 'resourceType' | 'resourcePojo'
>
const NO_RESOURCE: ResourceFields = {
  goalId: undefined,
  learningPlanCateVO: undefined,
  resourceId: undefined,
  resourceType: undefined,
  resourcePojo: undefined,
}

function getResourceFields({ about, forumId }: Post): ResourceFields {
  if (!about) return NO_RESOURCE
  const { id, type, name, picture, learners, trainingId, subtype = 1 } = about
  if (forumId === FORUM.SMALL_TARGET) {
    return { ...NO_RESOURCE, goalId: id, learningPlanCateVO: { name, lightImg: picture } }
  }
  if (forumId !== FORUM.HOMEWORK) return NO_RESOURCE
  const course = type === COURSE_TYPE ? pieceOf('course', id) : undefined
  return {
    ...NO_RESOURCE,
    resourceId: id,
    resourceType: type,
    resourcePojo: {
      id,
      trainingId,
      curriculumName: name,
      columnName: course?.columnName || 'Velmora课堂',
      columnShareImg: picture,
      resourceNum: learners,
      subtypeOfResource: subtype,
    },
  }
}

/** See `attentionType` in `CirclePostDetail`. */
function getAuthorRelation(call: Call, post: Post): number {
  if (isOwn(call, post)) return 0
  return findFollow(call.db, call.user?.userId, post.userId) ? 1 : 2
}

function getPostDetails(call: Call): Complete<CirclePostDetail> {
  const { db, fields } = call
  const post = getPost(db, fields.postId)
  const { nickName, headImgUrl } = getPerson(db, post.userId)
  const forum = findForum(post.forumId)
  const comments = paginate(post.comments, fields.currentPage, fields.pageSize)
  const canBeTipped = post.forumId !== FORUM.SMALL_TARGET
  return {
    theForum: forum?.forumName,
    backgroundColor: forum?.backgroundColor,
    forumId: post.forumId,
    forHelp: forum?.forHelp ?? 0,
    title: createShareTitle(nickName),
    describe: post.content,
    postImage: post.images[0] ?? DEFAULT_SHARE_PICTURE,
    postUserId: post.userId,
    authorName: nickName,
    authorHead: headImgUrl,
    postTime: formatTimeAgo(db, post.writtenAt),
    postContent: post.content,
    imageList: post.images,
    attentionType: getAuthorRelation(call, post),
    isCaretaker: isModerator(call),
    isKeepSilence: isMuted(call),
    isLike: isLiked(call, post),
    praiseCount: countLikes(post),
    replyCount: getCommentsAndReplies(post).length,
    picked: post.picked,
    postStatus: post.state,
    gratitudeStatus: canBeTipped ? 1 : 0,
    attentionUseId: post.userId,
    ...getTipFields(call, 'post', post.postId),
    ...getResourceFields(post),
    circleCommentList: comments.map((comment) => toCommentRow(call, comment)),
  }
}

// Requests

const getRequestedComment = ({ db, fields }: Call) => getComment(db, fields.commentId, fields.postId)

// The names of drafts, see `drafts.ts`.
const getCommentTarget = ({ fields }: Call) => `comment ${fields.postId}`
const getReplyTarget = ({ fields }: Call) => `reply ${fields.commentId} ${fields.type} ${fields.replyId}`

/**
 * Publishes a comment or reply. Returns false if some of its words aren't allowed: then the text becomes the user's draft for
 * `target`.
 */
function publishText(
  call: Call,
  target: string,
  publish: (text: { userId: number; content: string }) => unknown,
): boolean {
  const { userId } = requireWriter(call)
  const content = call.fields.content?.trim() || throwError(1, '评论内容不能为空')
  if (content.length > MAX_LENGTH) throwError(1, '评论最多300字')
  if (!checkWords(call, target, content)) return false
  publish({ userId, content })
  return true
}

/** Users may delete their own texts. Moderators may shield all others. */
function assertMayRemove(call: Call, text: UserText) {
  const isShielding = call.fields.type === '1'
  if (isShielding) requireModerator(call)
  else if (text.userId !== call.requireUser().userId) throwError(1, '只能删除自己的评论')
}

export default defineEndpoints({
  postDetails: getPostDetails,

  commentDetail: (call) => {
    const { comment } = getRequestedComment(call)
    const { nickName, headImgUrl } = getPerson(call.db, comment.userId)
    const replies = paginate(getNewestReplies(comment), call.fields.currentPage, call.fields.pageSize)
    return {
      userId: comment.userId,
      nickname: nickName,
      headImgUrl,
      commentContent: comment.content,
      commentFromNow: formatTimeAgo(call.db, comment.writtenAt),
      isPraise: isLiked(call, comment),
      commentPraisedCount: countLikes(comment),
      isMyself: isOwn(call, comment),
      isAdmin: isModerator(call),
      isMute: isMuted(call),
      list: replies.map((reply) => toReplyRow(call, reply)),
    }
  },

  getPostCommentDraft: (call) => getDraft(call, getCommentTarget(call)),
  getReplyCommentDraft: (call) => getDraft(call, getReplyTarget(call)),

  postComment: (call) => {
    const post = getPost(call.db, call.fields.postId)
    return publishText(call, getCommentTarget(call), (text) => writeComment(call.db, post, text))
  },

  replyComment: (call) => {
    const { comment } = getRequestedComment(call)
    const isReplyToReply = call.fields.type === REPLY_TO_REPLY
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
