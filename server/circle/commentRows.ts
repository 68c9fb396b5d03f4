/** Converts the comments and replies of the circle to the rows that the server sends. */

import {
  REPLY_TYPE,
  type CircleComment,
  type CircleReply,
  type ReplyPreview,
} from '../../src/apis/records/circleComments'
import type { Call, Complete } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import type { Comment, Reply, UserText } from '../database/circle/post'
import { countLikes } from '../database/circle/posts'
import { formatTimeAgo, isLikedByViewer } from '../database/circle/sharedFields'
import { getTipFields } from './tipFields'

/** The app shows this many replies below a comment. The others are on the comment's own page. */
const MAX_PREVIEWED_REPLIES = 3

export const isWrittenByViewer = ({ user }: Call, { userId }: UserText) => userId === user?.userId

/** Returns the replies to a comment, which are stored from old to new, in the opposite order. */
export const getRepliesNewestFirst = ({ replies }: Comment) => [...replies].reverse()

export function toReplyRow(call: Call, reply: Reply): Complete<CircleReply> {
  const { nickName, headImgUrl } = getPerson(call.db, reply.userId)
  return {
    replyId: reply.replyId,
    fromUserId: reply.userId,
    fromNickname: nickName,
    replyHeadImgUrl: headImgUrl,
    toNickname: reply.toUserId ? getPerson(call.db, reply.toUserId).nickName : undefined,
    replyType: reply.toUserId ? REPLY_TYPE.TO_REPLY : REPLY_TYPE.TO_COMMENT,
    replyContent: reply.content,
    replyFromNow: formatTimeAgo(call.db, reply.writtenAt),
    isPraise: isLikedByViewer(call, reply),
    replyPraisedCount: countLikes(reply),
    isMyself: isWrittenByViewer(call, reply),
  }
}

function toReplyPreview(call: Call, reply: Reply): Complete<ReplyPreview> {
  const { replyId, replyType, fromNickname, toNickname, replyContent } = toReplyRow(call, reply)
  return { replyId, replyType, userName: fromNickname, replyName: toNickname, comment: replyContent }
}

export function toCommentRow(call: Call, comment: Comment): Complete<CircleComment> {
  const { nickName, headImgUrl } = getPerson(call.db, comment.userId)
  const previewedReplies = getRepliesNewestFirst(comment).slice(0, MAX_PREVIEWED_REPLIES)
  return {
    commentId: comment.commentId,
    commentUserId: comment.userId,
    userName: nickName,
    userHead: headImgUrl,
    postTime: formatTimeAgo(call.db, comment.writtenAt),
    comment: comment.content,
    isLike: isLikedByViewer(call, comment),
    likeNum: countLikes(comment),
    isMyself: isWrittenByViewer(call, comment),
    ...getTipFields(call, 'comment', comment.commentId),
    circleSecondCommentList: previewedReplies.map((reply) => toReplyPreview(call, reply)),
  }
}
