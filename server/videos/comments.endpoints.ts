/**
 * The endpoints for comments on short videos. Each is stored as a post, and the replies to it as comments on that post.
 */

import { REPLY_TYPE } from '../../src/apis/records/circleComments'
import { COMMENT_SORT, type ShortVideoComment, type ShortVideoReply } from '../../src/apis/records/videos'
import { getVideoComments } from '../database/videos/comments'
import { isBlacklisted, isModerator, isMuted } from '../database/circle/conduct'
import { getPerson } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { countLikes, getPost, getVisiblePosts } from '../database/circle/posts'
import { isLikedByViewer, formatTimeAgo } from '../database/circle/sharedFields'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'

/** How many replies the list of comments contains for each comment. The app requests the others separately. */
const FIRST_REPLY_COUNT = 2

/** The order of the comments for each `sortType` of a request. */
const COMPARATORS: Record<string, (a: Post, b: Post) => number> = {
  [COMMENT_SORT.MOST_LIKES]: (a, b) => countLikes(b) - countLikes(a) || b.writtenAt - a.writtenAt,
  [COMMENT_SORT.OLDEST_FIRST]: (a, b) => a.writtenAt - b.writtenAt,
  [COMMENT_SORT.NEWEST_FIRST]: (a, b) => b.writtenAt - a.writtenAt,
}

export default defineEndpoints({
  /** The comments on a video, each with its first replies. */
  shortVideoCommentList: (call) => {
    const { videoId, sortType, commentId, pageNumber, pageSize } = call.fields
    const compareComments = findByKey(COMPARATORS, sortType) ?? COMPARATORS[COMMENT_SORT.MOST_LIKES]
    const sortedComments = getVideoComments(call.db, Number(videoId)).toSorted(compareComments)
    // If the user comes from a notification, the app sends the id of its comment, which then comes first.
    const firstComment = sortedComments.find(({ postId }) => postId === Number(commentId))
    const otherComments = sortedComments.filter((comment) => comment !== firstComment)
    const comments = firstComment ? [firstComment, ...otherComments] : sortedComments
    return {
      banned: isMuted(call) || isBlacklisted(call),
      adminIdentity: isModerator(call),
      commentTotal: comments.length,
      shortVideoCommentList: paginate(comments, pageNumber, pageSize).map((comment) => toCommentRow(call, comment)),
    }
  },

  /** All replies to a comment. */
  newShortVideoReplyList: (call) => toReplyRows(call, getPost(call.db, call.fields.commentId)),

  /** Whether the comment and the reply to which a notification leads still exist. The comment's id is `homeworkId`. */
  messageValid: ({ db, fields }) => {
    const comment = getVisiblePosts(db).find(({ postId }) => postId === Number(fields.homeworkId))
    const replies = comment ? getReplies(comment) : []
    return {
      homeworkValid: comment !== undefined,
      replyValid: replies.some(({ commentId }) => commentId === Number(fields.replyId)),
    }
  },
})

/** Returns the replies to a comment, which are stored as the comments on a post. */
const getReplies = (comment: Post) => comment.comments

function toCommentRow(call: Call, comment: Post): Complete<ShortVideoComment> {
  const { nickName, headImgUrl } = getPerson(call.db, comment.userId)
  return {
    commentId: comment.postId,
    userId: comment.userId,
    nickname: nickName,
    headImgUrl,
    createTime: formatTimeAgo(call.db, comment.writtenAt),
    content: comment.content,
    specialIdentity: comment.isFeatured,
    praiseIdentity: isLikedByViewer(call, comment),
    praiseTotal: countLikes(comment),
    replyTotal: getReplies(comment).length,
    shortVideoReplyList: toReplyRows(call, comment).slice(0, FIRST_REPLY_COUNT),
  }
}

/**
 * Returns the replies to a comment as the app receives them. There, `replyId` is the reply's own id, and `commentId`
 * that of the comment.
 */
function toReplyRows({ db, user }: Call, comment: Post): Complete<ShortVideoReply>[] {
  return getReplies(comment).map((reply) => ({
    replyId: reply.commentId,
    commentId: comment.postId,
    replyType: REPLY_TYPE.TO_COMMENT, // The app can't send replies to other replies here.
    fromNickname: getPerson(db, reply.userId).nickName,
    toNickname: undefined,
    replyContent: reply.content,
    selfIdentity: reply.userId === user?.userId,
  }))
}
