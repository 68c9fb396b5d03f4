/** Converts the server's comments and replies, whose fields have different names, to rows of the same kind. */

import {
  REPLY_TYPE,
  type CircleComment,
  type CircleCommentDetail,
  type CircleReply,
  type ReplyPreview,
} from '@/apis/records/circleComments'
import { toList } from '@/utils/lists'
import { isFlagSet, toCount } from './serverValues'

export interface LikeState {
  /** Whether the current user likes it. */
  liked: boolean
  /** The number of likes. */
  likes: number
}

export interface HomeworkCommentRow extends LikeState {
  /** A comment on the homework, the comment at the top of its own page (`root`), or a reply on that page. */
  kind: 'comment' | 'root' | 'reply'
  id: number
  userId: number
  name?: string
  avatar?: string
  time?: string
  text: string
  /** Only for a reply to another reply: the name of that reply's author. */
  toName?: string
  /** Whether the current user has written it. */
  own: boolean
  /** The first replies to a comment, which are shown below it. Empty for `root` and `reply`. */
  replies: ReplyPreview[]
}

export const toCommentRow = (comment: CircleComment): HomeworkCommentRow => ({
  kind: 'comment',
  id: comment.commentId,
  userId: comment.commentUserId,
  name: comment.userName,
  avatar: comment.userHead,
  time: comment.postTime,
  text: comment.comment ?? '',
  liked: isFlagSet(comment.isLike),
  likes: toCount(comment.likeNum),
  own: isFlagSet(comment.isMyself),
  replies: toList(comment.circleSecondCommentList),
})

/** The response doesn't contain the id of the comment, so the caller passes it. */
export const toRootRow = (id: number, comment: CircleCommentDetail): HomeworkCommentRow => ({
  kind: 'root',
  id,
  userId: comment.userId,
  name: comment.nickname,
  avatar: comment.headImgUrl,
  time: comment.commentFromNow,
  text: comment.commentContent ?? '',
  liked: isFlagSet(comment.isPraise),
  likes: toCount(comment.commentPraisedCount),
  own: isFlagSet(comment.isMyself),
  replies: [],
})

export const toReplyRow = (reply: CircleReply): HomeworkCommentRow => ({
  kind: 'reply',
  id: reply.replyId,
  userId: reply.fromUserId,
  name: reply.fromNickname,
  avatar: reply.replyHeadImgUrl,
  time: reply.replyFromNow,
  text: reply.replyContent ?? '',
  toName: reply.replyType === REPLY_TYPE.TO_REPLY ? reply.toNickname : undefined,
  liked: isFlagSet(reply.isPraise),
  likes: toCount(reply.replyPraisedCount),
  own: isFlagSet(reply.isMyself),
  replies: [],
})
